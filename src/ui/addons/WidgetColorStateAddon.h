#pragma once

#include "ui/addons/ColorsByState.h"
#include "ui/render/core/UIWidget.h"

// Colours a widget by state. Its alpha stays.
class AbstractWidgetColorStateAddon : public ColorsByState<AbstractAnimatedStateAddon<UIWidget>> {
public:
    AbstractWidgetColorStateAddon();

protected:
    void UpdateState(UIState state) override;

private:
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
