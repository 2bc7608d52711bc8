/*
 * Builds a check box from a holder with sign and ground plus a label, and turns clicks into
 * changes of its mark. A click goes through SetIsChecked, which shows or hides the sign and tells
 * listeners. The click mode decides which of the three components are clickable, while one handler
 * on the check box does the toggling.
 */
#include "ui/controls/NCheckBox.h"

#include "ui/components/GuiUtil.h"
#include "ui/controls/NLabel.h"
#include "ui/input/MouseEvents.h"
#include "ui/layout/NAbsoluteLayout.h"
#include "ui/layout/NHorizontalLayout.h"
#include "ui/layout/NLayoutSettings.h"
#include "ui/render/core/GuiTools.h"
#include "ui/render/images/UISprite.h"

DESCRIBE(NCheckBox) {
    type.Base<NGroup>()
        PRIVATE_FIELDS(NCheckBox, checkmarkHolder, checkmarkSign, label, isChecked, clickMode);
}

static void SetOffsets(const Ref<NComponent>& component, float share) {
    const Ref<NLayoutSettings> settings = component->AddSettings<NLayoutSettings>();
    // Zero means flush with the parent on all four sides; a positive share such as 0.1 is set as
    // relative.
    for (NLayoutSize* offset : {&settings->TopOffset, &settings->BottomOffset, &settings->LeftOffset, &settings->RightOffset})
        share > 0 ? offset->SetRelative(share) : offset->SetAbsolute(0);
}

void NCheckBox::CreateContent() {
    NGroup::CreateContent();
    checkmarkHolder = GuiUtil::InstantiateNComponent<NGroup>(Ref<NGroup>(this), "CheckmarkHolder");
    checkmarkHolder->SetLayout<NAbsoluteLayout>();
    checkmarkHolder->AddSettings<NRelativeSettings>();
    checkmarkSign = GuiUtil::InstantiateNComponent<NComponent>(checkmarkHolder, "CheckmarkSign");
    const Ref<UISprite> sign = checkmarkSign->SetWidget<UISprite>();
    sign->SetSpriteName("X");
    sign->SetDepth(GuiTools::CalculateNextHighestDepth(*this));
    SetOffsets(checkmarkSign, 0.1f);
    const Ref<NComponent> ground = GuiUtil::InstantiateNComponent<NComponent>(checkmarkHolder, "CheckmarkBackground");
    const Ref<UISprite> box = ground->SetWidget<UISprite>();
    box->SetSpriteName("Dark");
    box->SetSpriteType(UIImageWidget::Type::Sliced);
    SetOffsets(ground, 0);
    checkmarkHolder->NBaseComponent::Resize(30, 30);

    const Ref<NLabel> words = GuiUtil::InstantiateNComponent<NLabel>(Ref<NGroup>(this), "Label");
    words->NBaseComponent::Resize(150, 32);
    words->Label()->SetText(" Checkbox");
    words->AddSettings<NRelativeSettings>()->Width.SetRelative(1);
    // Has to be stored before SetClickMode below, which reaches the words through this field.
    label = words;
    SetLayout<NHorizontalLayout>()->SetVerticalAlignOfChildren(NLayout::VerticalAlignType::Center);
    // The field starts as false, so this call isn't dropped as unchanged, and the sign is there to
    // be shown.
    SetIsChecked(true);
    SetClickMode(CheckBoxClickMode::EntireComponent);
    NBaseComponent::Resize(150, 30);
}

void NCheckBox::OnAwake() {
    NGroup::OnAwake();
    Subscribe(MouseEvents::OnClick, Bind<&NCheckBox::OnClick>(this));
    // Custom leaves the clickable flags as they were set up elsewhere.
    if (clickMode != CheckBoxClickMode::Custom)
        ApplyClickMode();
    // Brings the sign in line with isChecked without an event, as SetIsChecked would return early
    // for an equal value.
    if (checkmarkSign)
        checkmarkSign->SetVisibleAndEnabled(isChecked);
}

void NCheckBox::OnClick() {
    // A disabled box ignores clicks, but code can still set its mark.
    if (GlobalIsEnabled())
        SetIsChecked(!isChecked);
}

void NCheckBox::SetIsChecked(bool value) {
    if (value == isChecked)
        return;
    isChecked = value;
    if (checkmarkSign)
        checkmarkSign->SetVisibleAndEnabled(value);
    // The new value is in place before listeners hear of it, so they may ask IsChecked as well.
    StateChangedArgs args(Ref<IEventDispatcher>(this), value);
    Dispatch(StateChanged, args);
}

void NCheckBox::SetClickMode(CheckBoxClickMode value) {
    if (std::exchange(clickMode, value) != value)
        ApplyClickMode();
}

// Sets all three flags, so that a former mode leaves nothing clickable behind: going from
// SignAndLabel to EntireComponent switches off holder and words.
void NCheckBox::ApplyClickMode() {
    SetClickable(clickMode == CheckBoxClickMode::EntireComponent);
    if (checkmarkHolder)
        checkmarkHolder->SetClickable(clickMode == CheckBoxClickMode::SignOnly || clickMode == CheckBoxClickMode::SignAndLabel);
    if (label)
        label->SetClickable(clickMode == CheckBoxClickMode::SignAndLabel);
}
