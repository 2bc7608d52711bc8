#pragma once

#include "core/containers/OrderedList.h"
#include "ui/components/NGroup.h"

// The top of a tree of components: covers the screen, so that a unit below it is a pixel of the screen, and follows it
// when it changes.
class NRoot : public NGroup {
public:
    // In pixels.
    virtual float CalculatedWidth() const;
    virtual float CalculatedHeight() const;

    void UpdateLocalScale();
    void Reposition();
    // Takes over the screen's size.
    void ForceScreenChange();
    void OnScreenSizeChange() { ForceScreenChange(); }
    void OnLayoutScaleChanged() override;

    bool DontDestroyOnSceneChange() const { return dontDestroyOnSceneChange; }
    void SetDontDestroyOnSceneChange(bool value);

    // Those that are switched on, the one in the highest panel first.
    static const Kavrin::Util::BaseLib::OrderedList<Ref<NGroup>>& AllInstances() { return Instances(); }

    // A root has none.
    Ref<NGroup> Parent() const override { return nullptr; }
    void SetParent(const Ref<NGroup>& value) override;

protected:
    void CreateContent() override;
    void OnAwake() override;
    void OnStart() override;
    void HandleEnable() override;
    void HandleDisable() override;
    void HandleUpdate() override;

    bool IsTop() const override { return true; }

private:
    static Kavrin::Util::BaseLib::OrderedList<Ref<NGroup>>& Instances();
    void KeepOrLetGo();

    bool dontDestroyOnSceneChange = false;

    static const NLogger Logger;

    REFLECTED(NRoot);
};

namespace NRootCreator {

// On a scene object of its own.
Ref<NRoot> CreateNRoot(int layer, const std::string& name);

} // namespace NRootCreator
