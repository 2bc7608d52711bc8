/*
 * Puts a short text over a group, moves it while it fades, and destroys its object at the end.
 * Begin fills the addon's fields right after adding it, and HandleStart builds the animation from
 * them, so they must be set before the start runs. Show turns each progress value into alpha and
 * vertical offset.
 */
#include "ui/effects/DingLabelAddon.h"

#include "core/easing/EasingFunctions.h"
#include "platform/base/Text.h"
#include "settings/gui/SkinSettings.h"
#include "ui/layout/LayoutSettingsUtil.h"
#include "ui/layout/NLayoutSettings.h"

using Kavrin::Util::EngineLib::NAnimator;

DESCRIBE(DingLabelAddon) {
    type.Base<Addon<NComponent>>();
}

const DingLabelParameters& DingLabelAddon::DefaultParameters() {
    return SkinSettings::Instance().DefaultDingLabelParameters;
}

std::string DingLabelAddon::NameFor(const std::string& text) {
    constexpr int LongText = 9;
    // Fewer than nine UTF-16 units stay whole; "Not enough gold" gives "DingLabel Not e...".
    return "DingLabel " + (Utf16Length(text) < LongText ? text : Substring(text, 0, 5) + "...");
}

void DingLabelAddon::PlaceOver(const Ref<NGroup>& parent, NComponent& child) {
    const Ref<NLayoutSettings> settings = LayoutSettingsUtil::AddAppropriateLayoutSettings(child);
    // Without layout settings the label isn't placed, but Ding still goes on to Begin.
    if (!settings) {
        NLog::Logger().Error("DingLabel has to be instantiated in parent with layout.", "DingLabelAddon", &child);
        return;
    }
    // Wider than the group, however long the text is.
    settings->SetShouldLayoutLikeBackground(true);
    settings->LeftOffset.SetAbsolute(-1000);
    settings->RightOffset.SetAbsolute(-1000);
    settings->CenterVerticalOffset.SetAbsolute(0);
    parent->ForceResize();
}

Ref<DingLabelAddon> DingLabelAddon::Begin(NComponent& child, const Ref<UILabel>& label, const std::string& text,
                                          const DingLabelParameters& parameters) {
    label->SetText(text);
    label->SetColor(ToColor(parameters.Color));
    label->SetOriginalFontSize(parameters.FontSize);
    const Ref<DingLabelAddon> addon = child.GetSceneObject().AddComponent<DingLabelAddon>();
    addon->label = label;
    addon->animationDuration = parameters.AnimationDuration;
    addon->animationOffset = parameters.AnimationOffset;
    return addon;
}

void DingLabelAddon::HandleStart() {
    // The end callback destroys the whole scene object, and so the label and this addon with it.
    nAnimation = NAnimator::AddAnimation(Callback<void(float)>(Bind<&DingLabelAddon::Show>(this)),
                                         Kavrin::Util::Easing::EasingFunctions::EaseOutSine, 0.0f, 1.0f,
                                         animationDuration, animationDuration, 0.0f, NAnimator::AnimationType::Once,
                                         Bind(this, [this] { Destroy(&GetSceneObject()); }));
}

void DingLabelAddon::HandleDestroy() {
    Addon::HandleDestroy();
    // The animation calls into this addon, so it mustn't outlast it when the object goes early.
    NAnimator::StopAndClearAnimation(nAnimation, true);
}

void DingLabelAddon::Show(float progress) {
    const Ref<NComponent> component = MyComponent();
    component->SetAlpha(1 - progress);
    if (const Ref<NLayoutSettings> settings = component->LayoutSettings()) {
        // With an offset of 80, a progress of 0.25 gives -20 here and an alpha of 0.75. The parent
        // has to be laid out again for the new offset to show.
        settings->CenterVerticalOffset.SetAbsolute(-animationOffset.ActualValue() * progress);
        component->Parent()->ForceResize();
    }
}
