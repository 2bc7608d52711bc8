#pragma once

#include "ui/components/AbstractStateAddon.h"

// Shows or hides another component by the state of its own: a glow that shows while a button is pressed.
class CustomVisibilityStateAddon final : public AbstractStateAddon<NComponent> {
public:
    Ref<NComponent> Target() const override { return component; }
    void SetTarget(const Ref<NComponent>& value) override { ChangeTarget(component, value); }

    bool NormalStateVisibility() const { return normalStateVisibility; }
    void SetNormalStateVisibility(bool value) { ChangeValue(normalStateVisibility, value, UIState::Normal); }
    bool OverStateVisibility() const { return overStateVisibility; }
    void SetOverStateVisibility(bool value) { ChangeValue(overStateVisibility, value, UIState::Over); }
    bool DownStateVisibility() const { return downStateVisibility; }
    void SetDownStateVisibility(bool value) { ChangeValue(downStateVisibility, value, UIState::Down); }
    bool DisabledStateVisibility() const { return disabledStateVisibility; }
    void SetDisabledStateVisibility(bool value) { ChangeValue(disabledStateVisibility, value, UIState::Disabled); }
    bool DraggedStateVisibility() const { return draggedStateVisibility; }
    void SetDraggedStateVisibility(bool value) { ChangeValue(draggedStateVisibility, value, UIState::Dragged); }
    bool DraggedOverStateVisibility() const { return draggedOverStateVisibility; }
    void SetDraggedOverStateVisibility(bool value) {
        ChangeValue(draggedOverStateVisibility, value, UIState::DraggedOver);
    }

protected:
    void UpdateState(UIState state) override;

private:
    Ref<NComponent> component;
    bool normalStateVisibility = true;
    bool overStateVisibility = true;
    bool downStateVisibility = true;
    bool disabledStateVisibility = true;
    bool draggedStateVisibility = true;
    bool draggedOverStateVisibility = true;

    REFLECTED(CustomVisibilityStateAddon);
};
