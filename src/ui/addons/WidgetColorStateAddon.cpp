#include "ui/addons/WidgetColorStateAddon.h"

#include "ui/components/NGroup.h"
#include "ui/controls/NLabel.h"
#include "ui/render/text/UILabel.h"

DESCRIBE(AbstractWidgetColorStateAddon) {
    using Addon = AbstractWidgetColorStateAddon;
    type.Base<AbstractAnimatedStateAddon<UIWidget>>()
        .PrivateField("normalColor", &Addon::normalColor)
        .PrivateField("overColor", &Addon::overColor)
        .PrivateField("downColor", &Addon::downColor)
        .PrivateField("disabledColor", &Addon::disabledColor)
        .PrivateField("draggedColor", &Addon::draggedColor)
        .PrivateField("draggedOverColor", &Addon::draggedOverColor);
}
DESCRIBE(GroupColorStateAddon) { type.Base<AbstractWidgetColorStateAddon>(); }
DESCRIBE(LabelColorStateAddon) { type.Base<GroupColorStateAddon>(); }
DESCRIBE(SpriteColorStateAddon) { type.Base<GroupColorStateAddon>(); }
DESCRIBE(CustomWidgetColorStateAddon) {
    type.Base<AbstractWidgetColorStateAddon>().PrivateField("widget", &CustomWidgetColorStateAddon::widget);
}

void AbstractWidgetColorStateAddon::UpdateState(UIState state) {
    const Ref<UIWidget> target = Target();
    if (!target)
        return;
    const Color* const colors[] = {&normalColor,   &overColor,    &downColor,
                                   &disabledColor, &draggedColor, &draggedOverColor};
    ChangeTo<const Color&>(Bind<&UIWidget::SetColorAndPreserveAlpha>(target), target->GetColor(), *colors[int(state)]);
}

Ref<UIWidget> GroupColorStateAddon::Target() const {
    if (!widget.IsAssigned())
        widget = FindWidget();
    return widget.Value();
}

void GroupColorStateAddon::SetTarget(const Ref<UIWidget>&) {
    throw Exception("Cannot set UIWidget for GroupColorStateAddon");
}

Ref<UIWidget> LabelColorStateAddon::FindWidget() const {
    const Ref<NGroup> group = MyComponent().As<NGroup>();
    const Ref<NLabel> mainLabel = group ? group->MainLabel() : nullptr;
    const Ref<NLabel> label = mainLabel ? mainLabel : group.As<NLabel>();
    return label ? label->Label() : nullptr;
}

Ref<UIWidget> SpriteColorStateAddon::FindWidget() const {
    const Ref<NGroup> group = MyComponent().As<NGroup>();
    const Ref<NComponent> background = group ? group->Background() : nullptr;
    const Ref<UIWidget> widget = background ? background->Widget() : nullptr;
    return widget ? widget : MyComponent()->Widget();
}
