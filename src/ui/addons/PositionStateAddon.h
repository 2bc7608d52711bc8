#pragma once

#include "ui/components/AbstractAnimatedStateAddon.h"
#include "ui/components/DimensionVector2.h"

// Moves its component a little by state: a pressed button sinks. It only ever adds to the place where the component is,
// so others may move it, too. Offsets are in pixels, y downwards.
class PositionStateAddon : public AbstractAnimatedStateAddon<NComponent> {
public:
    Ref<NComponent> Target() const override { return MyComponent(); }
    void SetTarget(const Ref<NComponent>& value) override;

    Vector2 OverOffset() const { return overOffset; }
    void SetOverOffset(const Vector2& value) { ChangeOffset(overOffset, value, UIState::Over); }
    Vector2 DownOffset() const { return downOffset; }
    void SetDownOffset(const Vector2& value) { ChangeOffset(downOffset, value, UIState::Down); }
    Vector2 DisabledOffset() const { return disabledOffset; }
    void SetDisabledOffset(const Vector2& value) { ChangeOffset(disabledOffset, value, UIState::Disabled); }
    Vector2 DraggedOffset() const { return draggedOffset; }
    void SetDraggedOffset(const Vector2& value) { ChangeOffset(draggedOffset, value, UIState::Dragged); }
    Vector2 DraggedOverOffset() const { return draggedOverOffset; }
    void SetDraggedOverOffset(const Vector2& value) { ChangeOffset(draggedOverOffset, value, UIState::DraggedOver); }

    // What it has added to the component's place. Setting it moves nothing.
    Vector2 CurrentOffset() const { return currentOffset; }
    void SetCurrentOffset(const Vector2& value) { currentOffset.SetValue(value); }

protected:
    void UpdateState(UIState state) override;

private:
    void ChangeOffset(DimensionVector2& offset, const Vector2& value, UIState state);
    void ApplyOffset(const Vector3& offset);

    DimensionVector2 overOffset;
    DimensionVector2 downOffset;
    DimensionVector2 disabledOffset;
    DimensionVector2 draggedOffset;
    DimensionVector2 draggedOverOffset;
    DimensionVector2 currentOffset;

    REFLECTED(PositionStateAddon);
};

// Another component, by the state of its own.
class CustomPositionStateAddon final : public PositionStateAddon {
public:
    Ref<NComponent> Target() const override { return target; }
    void SetTarget(const Ref<NComponent>& value) override { ChangeTarget(target, value); }

private:
    Ref<NComponent> target;

    REFLECTED(CustomPositionStateAddon);
};
