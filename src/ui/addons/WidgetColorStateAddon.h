#pragma once

#include "platform/math/Color.h"
#include "ui/components/AbstractAnimatedStateAddon.h"
#include "ui/render/core/UIWidget.h"

// Colours a widget by state. Its alpha stays.
class AbstractWidgetColorStateAddon : public AbstractAnimatedStateAddon<UIWidget> {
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

protected:
    void UpdateState(UIState state) override;

private:
    Color normalColor = Color::White;
    Color overColor = Color::Green;
    Color downColor = Color::Red;
    Color disabledColor = Color::Gray;
    Color draggedColor{1, 0.9215686f, 0.01568628f, 1};
    Color draggedOverColor = Color::White;

    REFLECTED(AbstractWidgetColorStateAddon);
};

// A widget that belongs to its own component. It is looked for once.
class GroupColorStateAddon : public AbstractWidgetColorStateAddon {
public:
    Ref<UIWidget> Target() const override;
    void SetTarget(const Ref<UIWidget>& value) override;

protected:
    virtual Ref<UIWidget> FindWidget() const = 0;

private:
    mutable Kavrin::Util::BaseLib::NLazy<Ref<UIWidget>> widget;

    REFLECTED(GroupColorStateAddon);
};

// The group's main label, or the component itself when it is a label.
class LabelColorStateAddon final : public GroupColorStateAddon {
protected:
    Ref<UIWidget> FindWidget() const override;

    REFLECTED(LabelColorStateAddon);
};

// The group's background, or the component itself.
class SpriteColorStateAddon final : public GroupColorStateAddon {
protected:
    Ref<UIWidget> FindWidget() const override;

    REFLECTED(SpriteColorStateAddon);
};

class CustomWidgetColorStateAddon final : public AbstractWidgetColorStateAddon {
public:
    Ref<UIWidget> Target() const override { return widget; }
    void SetTarget(const Ref<UIWidget>& value) override { ChangeTarget(widget, value); }

private:
    Ref<UIWidget> widget;

    REFLECTED(CustomWidgetColorStateAddon);
};
