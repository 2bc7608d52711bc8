/*
 * Keeps a mark that is on or off and tells listeners when it changes, whether by click or by code.
 * Parts can be built by CreateContent or handed in through setters.
 */
#pragma once

#include "ui/components/NGroup.h"

// A box with a mark, and words that belong to it.
class NCheckBox : public NGroup {
public:
    // What takes the click.
    enum class CheckBoxClickMode { EntireComponent = 0, SignOnly = 1, SignAndLabel = 2, Custom = 3 };

    // Carries the value after the change.
    struct StateChangedArgs : EventArgs {
        StateChangedArgs(Ref<IEventDispatcher> target, bool isChecked) : EventArgs(std::move(target)), IsChecked(isChecked) {}

        bool IsChecked;
    };
    inline static const EventType StateChanged =
        Kavrin::Util::EventManagement::EventManager::CreateEventType("Checkbox State Change");

    bool IsChecked() const { return isChecked; }
    // An equal value sends no event, so a listener may set the same value back without a loop.
    void SetIsChecked(bool value);
    CheckBoxClickMode ClickMode() const { return clickMode; }
    void SetClickMode(CheckBoxClickMode value);
    const Ref<NGroup>& CheckmarkHolder() const { return checkmarkHolder; }
    // Stores the reference alone; the click mode isn't applied to the new holder here.
    void SetCheckmarkHolder(const Ref<NGroup>& value) { checkmarkHolder = value; }
    const Ref<NComponent>& CheckmarkSign() const { return checkmarkSign; }
    void SetCheckmarkSign(const Ref<NComponent>& value) { checkmarkSign = value; }

protected:
    void CreateContent() override;
    void OnAwake() override;

private:
    void OnClick();
    void ApplyClickMode();

    Ref<NGroup> checkmarkHolder;
    Ref<NComponent> checkmarkSign;
    Ref<NComponent> label;
    bool isChecked = false;
    // Custom as the start makes the first call of SetClickMode with another mode take effect.
    CheckBoxClickMode clickMode = CheckBoxClickMode::Custom;

    REFLECT_NESTED_ENUM(CheckBoxClickMode, EntireComponent, SignOnly, SignAndLabel, Custom);
    REFLECTED(NCheckBox);
};
