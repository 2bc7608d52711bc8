/*
 * Keeps an on/off state and makes text, knob, track and separators follow it. A click goes through
 * SetButtonTurnOn, which leaves the state and the look to ManualButtonToggle and then sends the
 * event and the sound. ApplyLook redraws everything from buttonTurnOn, so the state has to be set
 * before it runs. PlaceText comes last, since it reads what the layout has worked out.
 */
#include "ui/controls/ToggleButton.h"

#include "engine/audio/AudioSystem.h"
#include "ui/components/NeededPart.h"
#include "ui/controls/NLabel.h"
#include "ui/input/MouseEvents.h"
#include "ui/layout/NLayoutSettings.h"
#include "ui/render/images/UISprite.h"

DESCRIBE(ToggleButton) {
    type.Base<NGroup>()
        PRIVATE_FIELDS(ToggleButton, toggleText, leftSeparator, rightSeparator, toggleImage, toggleGroup, turnOnTextKey,
                       turnOnButtonSprite, turnOnButtonBG, turnOffTextKey, turnOffButtonSprite, turnOffButtonBG,
                       buttonTurnOn, toggleTextOn, toggleTextOff);
}

void ToggleButton::OnStart() {
    NGroup::OnStart();
    if (toggleGroup) {
        NeededPart(leftSeparator, "leftSeparator", *this);
        NeededPart(rightSeparator, "rightSeparator", *this);
        SafeSubscribe(toggleGroup, MouseEvents::OnClick, Bind<&ToggleButton::OnToggleButtonClick>(this));
    }
    ApplyLook();
}

void ToggleButton::SizeChanged() {
    NGroup::SizeChanged();
    PlaceText();
}

void ToggleButton::Initialize(const Color& labelTurnOnColor, const Color& labelTurnOffColor) {
    toggleTextOn = labelTurnOnColor;
    toggleTextOff = labelTurnOffColor;
}

void ToggleButton::OnToggleButtonClick() {
    if (GlobalIsEnabled())
        SetButtonTurnOn(!buttonTurnOn);
}

void ToggleButton::ManualButtonToggle(bool isTurnOn) {
    buttonTurnOn = isTurnOn;
    ApplyLook();
}

void ToggleButton::SetButtonTurnOn(bool value) {
    // An unchanged value ends here, with neither event nor sound.
    if (value == buttonTurnOn)
        return;
    // Comes before the event, so that a listener asking ButtonTurnOn gets the new state.
    ManualButtonToggle(value);
    EventArgs args{Ref<IEventDispatcher>(this)};
    Dispatch(ToggleButtonStateChanged, args);
    Kavrin::Audio::AudioSystem::PostEvent(value ? "UI_NAV_BUTTON_TOGGLE_RIGHT" : "UI_NAV_BUTTON_TOGGLE_LEFT");
}

void ToggleButton::ApplyLook() {
    if (toggleText) {
        toggleText->SetKeyTemplate(buttonTurnOn ? turnOnTextKey : turnOffTextKey);
        toggleText->Label()->SetColorAndPreserveAlpha(buttonTurnOn ? toggleTextOn : toggleTextOff);
    }
    if (const Ref<UISprite> knob = toggleImage ? toggleImage->Sprite() : nullptr)
        knob->SetSpriteName(buttonTurnOn ? turnOnButtonSprite : turnOffButtonSprite);
    // Without a toggleGroup the text and the knob are all that changes.
    if (!toggleGroup)
        return;
    // The group's own background goes first. The button's is used when that one is missing or has
    // no UISprite.
    for (const Ref<NComponent>& ground : {toggleGroup->Background(), Background()})
        if (const Ref<UISprite> track = ground ? ground->Sprite() : nullptr) {
            track->SetSpriteName(buttonTurnOn ? turnOnButtonBG : turnOffButtonBG);
            break;
        }
    const auto setShare = [](const Ref<NGroup>& separator, float share) {
        const Ref<NRelativeSettings> settings = separator ? separator->LayoutSettings().As<NRelativeSettings>() : nullptr;
        // A missing separator ends here too, as it has no settings.
        if (!settings)
            throw Exception("The separators of a ToggleButton need NRelativeSettings");
        settings->Width.SetRelative(share);
    };
    // The separators take the free width in turn: when on, the left gets 1 and the right 0, which
    // pushes the knob to the right.
    setShare(leftSeparator, buttonTurnOn ? 1 : 0);
    setShare(rightSeparator, buttonTurnOn ? 0 : 1);
    // Gives the separators their new widths and places, which PlaceText reads next.
    toggleGroup->ForceResize();
    PlaceText();
}

// Beside the knob, when it lies on the track.
void ToggleButton::PlaceText() {
    if (!toggleText || !leftSeparator || !rightSeparator || toggleText->Parent() != toggleGroup)
        return;
    // The separator that has the width is the free part of the track.
    const Ref<NGroup>& room = buttonTurnOn ? leftSeparator : rightSeparator;
    toggleText->SetIncludeInLayout(false);
    toggleText->MoveTo(room->X(), 0);
    toggleText->NBaseComponent::Resize(room->Width(), toggleGroup->Height());
}
