#include "ui/controls/NSpinnerHolder.h"

#include "platform/scene/Destruction.h"
#include "settings/gui/SkinSettings.h"
#include "ui/addons/PanelAddon.h"
#include "ui/addons/SpriteNameAnimation.h"
#include "ui/components/GuiUtil.h"
#include "ui/effects/FadeAnimator.h"
#include "ui/layout/LayoutSettingsUtil.h"
#include "ui/layout/NFillAllLayout.h"
#include "ui/render/images/UISprite.h"

using namespace Kavrin::Util::EngineLib;

DESCRIBE(NSpinnerHolder) {
    type.Base<NGroup>()
        PRIVATE_FIELDS(NSpinnerHolder, customSpinnerTemplatePath, addPanelAddonWhileSpinning, depth,
                       fadeAnimationDuration, spinnerInstance);
}

DESCRIBE(DummyUtilSpinner) { type.Base<NComponent>(); }

std::string NSpinnerHolder::SpinnerTemplatePath() const {
    return customSpinnerTemplatePath.empty() ? SkinSettings::Instance().DefaultSpinnerPath : customSpinnerTemplatePath;
}

void NSpinnerHolder::CreateContent() {
    NGroup::CreateContent();
    SetLayout<NFillAllLayout>();
}

void NSpinnerHolder::ShowSpinner() {
    if (spinnerInstance) {
        if (FadeAnimator::IsFadingOut(spinnerInstance)) // it is needed again
            FadeAnimator::FadeIn(spinnerInstance, fadeAnimationDuration);
        return;
    }
    spinnerInstance = GuiUtil::InstantiateNComponent(Ref<NGroup>(this), SpinnerTemplatePath());
    if (!spinnerInstance)
        return;
    RaiseAboveContent();
    ForceResize();
    if (fadeAnimationDuration > 0) {
        spinnerInstance->SetAlpha(0);
        FadeAnimator::FadeIn(spinnerInstance, fadeAnimationDuration);
    }
}

void NSpinnerHolder::RaiseAboveContent() {
    const Ref<NGroup> group = spinnerInstance.As<NGroup>();
    if (group && addPanelAddonWhileSpinning != AddPanelAddonStrategy::DontAddPanelAddon) {
        const Ref<PanelAddon> panelBelow = PanelThatDrawsMe();
        const bool isAboveContent = addPanelAddonWhileSpinning == AddPanelAddonStrategy::AddPanelAddon;
        GuiUtil::SetPanel(group, isAboveContent && panelBelow ? panelBelow->Depth() + 1 : depth, false);
        return;
    }
    for (const Ref<UIWidget>& widget : spinnerInstance->GetSceneObject().GetComponentsInChildren<UIWidget>(true))
        widget->SetDepth(widget->Depth() + depth);
}

void NSpinnerHolder::HideSpinner() {
    if (!spinnerInstance)
        return;
    if (fadeAnimationDuration <= 0 || !FadeAnimator::FadeOut(spinnerInstance, fadeAnimationDuration, 0,
                                                             Bind<&NSpinnerHolder::DestroySpinner>(this)))
        DestroySpinner();
}

void NSpinnerHolder::DestroySpinner() {
    if (!spinnerInstance)
        return;
    DestroyImmediate(&spinnerInstance->GetSceneObject());
    spinnerInstance = nullptr;
}

Ref<NSpinnerHolder> NSpinnerHolder::AddSpinner(const Ref<NGroup>& parent) {
    if (!parent)
        return nullptr;
    const Ref<NSpinnerHolder> holder =
        SceneObjectExtensions::AddChild<NSpinnerHolder>(&parent->GetSceneObject(), "zz_Spinner");
    if (const Ref<NLayoutSettings> settings = LayoutSettingsUtil::AddAppropriateLayoutSettings(*holder))
        settings->SetShouldLayoutLikeBackground(true);
    parent->ForceResize();
    return holder;
}

void DummyUtilSpinner::OnStart() {
    NComponent::OnStart();
    const Ref<UISprite> sprite = Sprite();
    const Ptr<SpriteNameAnimation> animation =
        MakePtr<SpriteNameAnimation>(sprite, std::vector<std::string>{"Beveled Outline", "Flat Outline"});
    animation->SetFrameRate(5);
    sprite->SetSpriteNameAnimation(animation);
    animation->StartAnimation();
}
