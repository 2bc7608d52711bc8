/*
 * Colours a widget according to its component's state. UpdateState takes the colour from ColorOf
 * and hands it to ChangeTo together with the widget's present one. The derived classes differ in
 * where Target() comes from: two search their own component through FindWidget, one is given its
 * widget.
 */
#include "ui/addons/WidgetColorStateAddon.h"

#include "ui/components/NGroup.h"
#include "ui/controls/NLabel.h"
#include "ui/render/text/UILabel.h"

DESCRIBE(AbstractWidgetColorStateAddon) { type.Base<ColorsByState<AbstractAnimatedStateAddon<UIWidget>>>(); }
DESCRIBE(GroupColorStateAddon) { type.Base<AbstractWidgetColorStateAddon>(); }
DESCRIBE(LabelColorStateAddon) { type.Base<GroupColorStateAddon>(); }
DESCRIBE(SpriteColorStateAddon) { type.Base<GroupColorStateAddon>(); }
DESCRIBE(CustomWidgetColorStateAddon) {
    type.Base<AbstractWidgetColorStateAddon>().PrivateField("widget", &CustomWidgetColorStateAddon::widget);
}

AbstractWidgetColorStateAddon::AbstractWidgetColorStateAddon() {
    normalColor = draggedOverColor = Color::White;
    overColor = Color::Green;
    downColor = Color::Red;
    disabledColor = Color::Gray;
    // A yellow. Its alpha of 1 doesn't reach the widget, as the setter in UpdateState preserves
    // the widget's own.
    draggedColor = {1, 0.9215686f, 0.01568628f, 1};
}

void AbstractWidgetColorStateAddon::UpdateState(UIState state) {
    if (const Ref<UIWidget> target = Target())
        ChangeTo<const Color&>(Bind<&UIWidget::SetColorAndPreserveAlpha>(target), target->GetColor(), ColorOf(state));
}

Ref<UIWidget> GroupColorStateAddon::Target() const {
    // The widget is kept once found, so a label or background exchanged later isn't noticed.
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
    // Also the answer when there is a background but it has no widget.
    return widget ? widget : MyComponent()->Widget();
}
