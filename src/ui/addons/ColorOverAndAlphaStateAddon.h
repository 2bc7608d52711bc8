#pragma once

#include "platform/math/Color.h"
#include "ui/components/AbstractAnimatedStateAddon.h"

// Paints a colour over a component's widget by state, as much of it as the colour's alpha says, and makes the component
// more or less transparent.
class AbstractColorOverAndAlphaStateAddon : public AbstractAnimatedStateAddon<NComponent> {
public:
    const Color& NormalColor() const { return normalColor; }
    void SetNormalColor(const Color& value) { ChangeValue(normalColor, value, UIState::Normal); }
    const Color& OverColor() const { return overColor; }
    void SetOverColor(const Color& value) { ChangeValue(overColor, value, UIState::Over); }
    const Color& DownColor() const { return downColor; }
    void SetDownColor(const Color& value) { ChangeValue(downColor, value, UIState::Down); }
    const Color& DisabledColor() const { return disabledColor; }
    void SetDisabledColor(const Color& value) { ChangeValue(disabledColor, value, UIState::Disabled); }
    const Color& DraggedColor() const { return draggedColor; }
    void SetDraggedColor(const Color& value) { ChangeValue(draggedColor, value, UIState::Dragged); }
    const Color& DraggedOverColor() const { return draggedOverColor; }
    void SetDraggedOverColor(const Color& value) { ChangeValue(draggedOverColor, value, UIState::DraggedOver); }

    float NormalAlpha() const { return normalAlpha; }
    void SetNormalAlpha(float value) { ChangeValue(normalAlpha, value, UIState::Normal); }
    float OverAlpha() const { return overAlpha; }
    void SetOverAlpha(float value) { ChangeValue(overAlpha, value, UIState::Over); }
    float DownAlpha() const { return downAlpha; }
    void SetDownAlpha(float value) { ChangeValue(downAlpha, value, UIState::Down); }
    float DisabledAlpha() const { return disabledAlpha; }
    void SetDisabledAlpha(float value) { ChangeValue(disabledAlpha, value, UIState::Disabled); }

protected:
    void UpdateState(UIState state) override;

private:
    void ChangeToColorAndAlpha(const Color& color, float alpha);

    Color normalColor{1, 1, 1, 0};
    Color overColor{1, 1, 1, 26 / 255.0f};
    Color downColor{0, 0, 0, 26 / 255.0f};
    Color disabledColor{1, 1, 1, 0};
    Color draggedColor{1, 1, 1, 0};
    Color draggedOverColor{1, 1, 1, 0};
    float normalAlpha = 1;
    float overAlpha = 1;
    float downAlpha = 1;
    float disabledAlpha = 0.4f;

    REFLECTED(AbstractColorOverAndAlphaStateAddon);
};

// Its own component.
class ColorOverAndAlphaStateAddon final : public AbstractColorOverAndAlphaStateAddon {
public:
    Ref<NComponent> Target() const override { return MyComponent(); }
    void SetTarget(const Ref<NComponent>& value) override;

    REFLECTED(ColorOverAndAlphaStateAddon);
};

// Another one, by the state of its own.
class CustomWidgetColorOverAndAlphaStateAddon final : public AbstractColorOverAndAlphaStateAddon {
public:
    Ref<NComponent> Target() const override { return target; }
    void SetTarget(const Ref<NComponent>& value) override { ChangeTarget(target, value); }

private:
    Ref<NComponent> target;

    REFLECTED(CustomWidgetColorOverAndAlphaStateAddon);
};
