/*
 * Declares an addon that keeps one size per state and applies the one that fits. Setters go
 * through ChangeSize, which ignores nearly equal values and otherwise updates at once; a change of
 * state arrives in UpdateState, and both end in ApplySize. Target is virtual, so the derived class
 * can resize another component while the state is still read from its own.
 */
#pragma once

#include "ui/components/AbstractAnimatedStateAddon.h"
#include "ui/components/DimensionVector2.h"

// Gives its component another size in each state, in pixels.
class SizeStateAddon : public AbstractAnimatedStateAddon<NComponent> {
public:
    SizeStateAddon();

    Ref<NComponent> Target() const override { return MyComponent(); }
    // Throws, since the target here is fixed to the own component; only the derived class accepts
    // another.
    void SetTarget(const Ref<NComponent>& value) override;

    Vector2 NormalSize() const { return normalSize; }
    void SetNormalSize(const Vector2& value) { ChangeSize(normalSize, value); }
    Vector2 OverSize() const { return overSize; }
    void SetOverSize(const Vector2& value) { ChangeSize(overSize, value); }
    Vector2 DownSize() const { return downSize; }
    void SetDownSize(const Vector2& value) { ChangeSize(downSize, value); }
    Vector2 DisabledSize() const { return disabledSize; }
    void SetDisabledSize(const Vector2& value) { ChangeSize(disabledSize, value); }
    Vector2 DraggedSize() const { return draggedSize; }
    void SetDraggedSize(const Vector2& value) { ChangeSize(draggedSize, value); }
    Vector2 DraggedOverSize() const { return draggedOverSize; }
    void SetDraggedOverSize(const Vector2& value) { ChangeSize(draggedOverSize, value); }

    // The group around it makes room.
    bool ResizeParentAfterSizeChanged() const { return resizeParentAfterSizeChanged; }
    // Takes effect with the next size applied; the parent isn't resized by the switch itself.
    void SetResizeParentAfterSizeChanged(bool value) { resizeParentAfterSizeChanged = value; }

protected:
    void UpdateState(UIState state) override;

private:
    void ChangeSize(DimensionVector2& size, const Vector2& value);
    // Uses x and y only; z is there because the change runs on a Vector3.
    void ApplySize(const Vector3& size);

    DimensionVector2 normalSize;
    DimensionVector2 overSize;
    DimensionVector2 downSize;
    DimensionVector2 disabledSize;
    DimensionVector2 draggedSize;
    DimensionVector2 draggedOverSize;
    bool resizeParentAfterSizeChanged = true;
    Vector2 currentSize{1, 1}; // the last one that it gave

    REFLECTED(SizeStateAddon);
};

// Another component, by the state of its own.
class CustomSizeStateAddon final : public SizeStateAddon {
public:
    // Can be empty, and then state changes do nothing.
    Ref<NComponent> Target() const override { return target; }
    void SetTarget(const Ref<NComponent>& value) override { ChangeTarget(target, value); }

private:
    Ref<NComponent> target;

    REFLECTED(CustomSizeStateAddon);
};
