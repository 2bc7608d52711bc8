#include "ui/addons/ColorOverAndAlphaStateAddon.h"

#include "ui/render/core/UIWidget.h"

DESCRIBE(AbstractColorOverAndAlphaStateAddon) {
    using Addon = AbstractColorOverAndAlphaStateAddon;
    type.Base<AbstractAnimatedStateAddon<NComponent>>()
        .PrivateField("normalColor", &Addon::normalColor)
        .PrivateField("overColor", &Addon::overColor)
        .PrivateField("downColor", &Addon::downColor)
        .PrivateField("disabledColor", &Addon::disabledColor)
        .PrivateField("draggedColor", &Addon::draggedColor)
        .PrivateField("draggedOverColor", &Addon::draggedOverColor)
        .PrivateField("normalAlpha", &Addon::normalAlpha)
        .PrivateField("overAlpha", &Addon::overAlpha)
        .PrivateField("downAlpha", &Addon::downAlpha)
        .PrivateField("disabledAlpha", &Addon::disabledAlpha);
}
DESCRIBE(ColorOverAndAlphaStateAddon) { type.Base<AbstractColorOverAndAlphaStateAddon>(); }
DESCRIBE(CustomWidgetColorOverAndAlphaStateAddon) {
    type.Base<AbstractColorOverAndAlphaStateAddon>().PrivateField("target",
                                                                  &CustomWidgetColorOverAndAlphaStateAddon::target);
}

void AbstractColorOverAndAlphaStateAddon::UpdateState(UIState state) {
    const Ref<NComponent> target = Target();
    if (!target)
        return;
    switch (state) {
    case UIState::Normal: return ChangeToColorAndAlpha(normalColor, normalAlpha);
    case UIState::Over: return ChangeToColorAndAlpha(overColor, overAlpha);
    case UIState::Down: return ChangeToColorAndAlpha(downColor, downAlpha);
    case UIState::Disabled: return ChangeToColorAndAlpha(disabledColor, disabledAlpha);
    case UIState::Dragged: return ChangeToColorAndAlpha(draggedColor, target->Alpha());
    case UIState::DraggedOver: return ChangeToColorAndAlpha(draggedOverColor, target->Alpha());
    }
}

void AbstractColorOverAndAlphaStateAddon::ChangeToColorAndAlpha(const Color& color, float alpha) {
    StopAnimation();
    const Ref<NComponent> target = Target();
    const Ref<UIWidget> widget = target->Widget();
    if (!widget)
        return;
    const auto show = [=, startColor = ToColor(widget->ColorOver()), startAlpha = target->Alpha()](float progress) {
        if (!target || !widget)
            return;
        target->SetAlpha(Lerp(startAlpha, alpha, progress));
        widget->SetColorOver(ToColor32(LerpUnclamped(startColor, color, progress)));
    };
    ChangeTo<float>(Bind(this, show), 0, 1);
}

void ColorOverAndAlphaStateAddon::SetTarget(const Ref<NComponent>&) {
    throw Exception("Cannot set component explicitly on ComponentAlphaStateAddon. Use "
                    "CustomWidgetColorOverAndAlphaStateAddon if you need this functionality");
}
