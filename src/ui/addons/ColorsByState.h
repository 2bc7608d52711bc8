#pragma once

#include "platform/math/Color.h"
#include "ui/components/AbstractAnimatedStateAddon.h"

// Gives an add-on a colour for each state.
template <class T>
class ColorsByState : public T {
public:
    using UIState = NComponent::UIState;

    const Color& NormalColor() const { return normalColor; }
    void SetNormalColor(const Color& value) { this->ChangeValue(normalColor, value, UIState::Normal); }
    const Color& OverColor() const { return overColor; }
    void SetOverColor(const Color& value) { this->ChangeValue(overColor, value, UIState::Over); }
    const Color& DownColor() const { return downColor; }
    void SetDownColor(const Color& value) { this->ChangeValue(downColor, value, UIState::Down); }
    const Color& DisabledColor() const { return disabledColor; }
    void SetDisabledColor(const Color& value) { this->ChangeValue(disabledColor, value, UIState::Disabled); }
    const Color& DraggedColor() const { return draggedColor; }
    void SetDraggedColor(const Color& value) { this->ChangeValue(draggedColor, value, UIState::Dragged); }
    const Color& DraggedOverColor() const { return draggedOverColor; }
    void SetDraggedOverColor(const Color& value) { this->ChangeValue(draggedOverColor, value, UIState::DraggedOver); }

protected:
    const Color& ColorOf(UIState state) const {
        const Color* const colors[] = {&normalColor, &overColor, &downColor, &disabledColor, &draggedColor, &draggedOverColor};
        return *colors[int(state)];
    }

    Color normalColor;
    Color overColor;
    Color downColor;
    Color disabledColor;
    Color draggedColor;
    Color draggedOverColor;

public:
    static void DescribeOwnType(TypeBuilder<ColorsByState>& type) {
        type.template Base<T>()
            .PrivateField("normalColor", &ColorsByState::normalColor)
            .PrivateField("overColor", &ColorsByState::overColor)
            .PrivateField("downColor", &ColorsByState::downColor)
            .PrivateField("disabledColor", &ColorsByState::disabledColor)
            .PrivateField("draggedColor", &ColorsByState::draggedColor)
            .PrivateField("draggedOverColor", &ColorsByState::draggedOverColor);
    }
};
