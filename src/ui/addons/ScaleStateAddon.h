#pragma once

#include "ui/components/AbstractAnimatedStateAddon.h"

#include <vector>

class UIWidget;

// Scales a component by state, its own unless it gets another: a pressed button shrinks a little.
class AbstractScaleStateAddon : public AbstractAnimatedStateAddon<NComponent> {
public:
    Ref<NComponent> Target() const override { return target; }
    // It scales from the next change of state on.
    void SetTarget(const Ref<NComponent>& value) override { target = value; }
    // Its centre stays where it is.
    bool ScaleFromCenter() const { return scaleFromCenter; }
    void SetScaleFromCenter(bool value) { scaleFromCenter = value; }

    const Vector3& NormalScale() const { return normalScale; }
    void SetNormalScale(const Vector3& value) { ChangeValue(normalScale, value, UIState::Normal); }
    const Vector3& OverScale() const { return overScale; }
    void SetOverScale(const Vector3& value) { ChangeValue(overScale, value, UIState::Over); }
    const Vector3& DownScale() const { return downScale; }
    void SetDownScale(const Vector3& value) { ChangeValue(downScale, value, UIState::Down); }
    const Vector3& DisabledScale() const { return disabledScale; }
    void SetDisabledScale(const Vector3& value) { ChangeValue(disabledScale, value, UIState::Disabled); }
    const Vector3& DraggedScale() const { return draggedScale; }
    void SetDraggedScale(const Vector3& value) { ChangeValue(draggedScale, value, UIState::Dragged); }
    const Vector3& DraggedOverScale() const { return draggedOverScale; }
    void SetDraggedOverScale(const Vector3& value) { ChangeValue(draggedOverScale, value, UIState::DraggedOver); }

    // Where it is at its normal scale. Who moves it at another one, as a layout does, moves this place; these two say that
    // it is where it stands now, or at the next change.
    void UpdateOrigianlPosition();
    void InvalidatePosition() { setOriginalPosition = false; }

protected:
    void OnAwake() override;
    void UpdateState(UIState state) override;

private:
    void ApplyScale(const Vector3& scale);

    bool scaleFromCenter = true;
    Vector3 normalScale = Vector3::One;
    Vector3 overScale = Vector3::One;
    Vector3 downScale{0.96f, 0.96f, 0.96f};
    Vector3 disabledScale = Vector3::One;
    Vector3 draggedScale = Vector3::One;
    Vector3 draggedOverScale = Vector3::One;
    Ref<NComponent> target;
    bool setOriginalPosition = false;
    Vector2 originalPosition;
    Vector2 lastPosition; // where this put it

    REFLECTED(AbstractScaleStateAddon);
};

class CustomScaleStateAddon final : public AbstractScaleStateAddon {
    REFLECTED(CustomScaleStateAddon);
};

// Takes the colours away, too, as much as the state says: from all widgets of its object and below, unless it gets a list.
class CustomScaleAndGrayoutAddon final : public AbstractScaleStateAddon {
public:
    float DownGrayout() const { return downGrayout; }
    void SetDownGrayout(float value) { ChangeValue(downGrayout, value, UIState::Down); }
    float DisabledGrayout() const { return disabledGrayout; }
    void SetDisabledGrayout(float value) { ChangeValue(disabledGrayout, value, UIState::Disabled); }
    float NormalGrayout() const { return normalGrayout; }
    void SetNormalGrayout(float value) { ChangeValue(normalGrayout, value, UIState::Normal); }

protected:
    void OnAwake() override;
    void UpdateState(UIState state) override;

private:
    float downGrayout = 0;
    float disabledGrayout = 1;
    float normalGrayout = 0;
    std::vector<Ref<UIWidget>> targetWidgets;

    REFLECTED(CustomScaleAndGrayoutAddon);
};
