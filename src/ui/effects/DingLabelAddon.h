#pragma once

#include "ui/addons/DingLabelParameters.h"
#include "ui/components/Addon.h"
#include "ui/components/GuiUtil.h"
#include "ui/render/text/UILabel.h"

// A short text that rises over a group, fades and is gone: "+50".
//
//     DingLabelAddon::Ding("+50", button);
class DingLabelAddon final : public Addon<NComponent> {
public:
    // T is the kind of label that shows it. Without parameters it looks as SkinSettings say.
    template <class T = UILabel>
    static Ref<DingLabelAddon> Ding(const std::string& text, const Ref<NGroup>& parent,
                                    const DingLabelParameters& parameters = DefaultParameters()) {
        const Ref<NComponent> child = GuiUtil::InstantiateNComponent<NComponent>(parent, NameFor(text));
        PlaceOver(parent, *child);
        return Begin(*child, child->SetWidget<T>(), text, parameters);
    }

    const Ref<UILabel>& Label() const { return label; }

protected:
    void HandleStart() override;
    void HandleDestroy() override;

private:
    static const DingLabelParameters& DefaultParameters();
    static std::string NameFor(const std::string& text);
    static void PlaceOver(const Ref<NGroup>& parent, NComponent& child);
    static Ref<DingLabelAddon> Begin(NComponent& child, const Ref<UILabel>& label, const std::string& text,
                                     const DingLabelParameters& parameters);
    void Show(float progress);

    Ref<UILabel> label;
    Ptr<Kavrin::Util::EngineLib::NAnimation> nAnimation;
    float animationDuration = 0;
    Dimension animationOffset;

    REFLECTED(DingLabelAddon);
};
