/*
 * Declares a two-state switch whose look is set by reflected fields: a text key, a knob sprite, a
 * track sprite and a text colour for either state. SetButtonTurnOn and ManualButtonToggle end in
 * the same look and differ in who hears of it.
 */
#pragma once

#include "platform/math/Color.h"
#include "ui/components/NGroup.h"

class NLocalizedLabel;

// A switch: its knob stands at the right end when it is on.
class ToggleButton : public NGroup {
public:
    inline static const EventType ToggleButtonStateChanged =
        Kavrin::Util::EventManagement::EventManager::CreateEventType("ToggleButtonStateChanged");

    bool ButtonTurnOn() const { return buttonTurnOn; }
    // Tells it, and is heard.
    void SetButtonTurnOn(bool value);
    // In silence.
    void ManualButtonToggle(bool isTurnOn);
    // From the next change on.
    void Initialize(const Color& labelTurnOnColor, const Color& labelTurnOffColor);
    void OnToggleButtonClick();

protected:
    void OnStart() override;
    void SizeChanged() override;

private:
    void ApplyLook();
    void PlaceText();

    Ref<NLocalizedLabel> toggleText;
    // Needed once there is a toggleGroup: both must have NRelativeSettings, or ApplyLook throws.
    Ref<NGroup> leftSeparator;
    Ref<NGroup> rightSeparator;
    Ref<NComponent> toggleImage;
    // May be null. Then no click is subscribed to and PlaceText has no track to work on.
    Ref<NGroup> toggleGroup;
    std::string turnOnTextKey = "toggle_button_turn_on_text";
    std::string turnOnButtonSprite = "ui_settings_on_button";
    std::string turnOnButtonBG;
    std::string turnOffTextKey = "toggle_button_turn_off_text";
    std::string turnOffButtonSprite = "ui_settings_off_button";
    std::string turnOffButtonBG;
    bool buttonTurnOn = false;
    Color toggleTextOn = Color::White;
    Color toggleTextOff = Color::White;

    REFLECTED(ToggleButton);
};
