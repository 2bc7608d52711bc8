#pragma once

#include "engine/singletons/GenericSingleton.h"
#include "platform/base/Ref.h"
#include "platform/math/Vector3.h"

#include <map>
#include <vector>

class NGroup;
class NRoot;

// Groups above every screen and popup, each in a panel of its own: for toasts, dragged copies, hints and what catches
// clicks.
class TopLayersManager : public Kavrin::Util::Singleton::GenericSingleton<TopLayersManager> {
public:
    virtual ~TopLayersManager() = default;

    // Covers the screen. Made again after it was destroyed.
    static Ref<NGroup> GetLayerHolder(int panelDepth);
    static std::vector<Ref<NGroup>> AllLayers();
    static Ref<NRoot> Holder();

    // To pixels of the screen, y downwards.
    static Vector3 ConvertWorldToScreenCoordinates(const Vector3& worldPosition);

protected:
    virtual bool DontDestroyHolderOnSceneChange() const { return true; }

private:
    Ref<NRoot> CreateHolder() const;

    std::map<int, Ref<NGroup>> layers;
    Ref<NRoot> holder;
};

// The game's top layers go with their scene.
class TopLayersManagerZU final : public TopLayersManager {
public:
    static TopLayersManagerZU& Instance() { return dynamic_cast<TopLayersManagerZU&>(TopLayersManager::Instance()); }

protected:
    bool DontDestroyHolderOnSceneChange() const override { return false; }
};
