#include "ui/addons/ColorOverAndAlphaStateAddon.h"

#include "ui/render/core/UIWidget.h"

DESCRIBE(AbstractColorOverAndAlphaStateAddon) { type.Base<ColorsByState<AbstractAlphaStateAddon>>(); }
DESCRIBE(ColorOverAndAlphaStateAddon) { type.Base<AbstractColorOverAndAlphaStateAddon>(); }
DESCRIBE(CustomWidgetColorOverAndAlphaStateAddon) {
    type.Base<AbstractColorOverAndAlphaStateAddon>().PrivateField("target",
                                                                  &CustomWidgetColorOverAndAlphaStateAddon::target);
}

AbstractColorOverAndAlphaStateAddon::AbstractColorOverAndAlphaStateAddon() {
    normalColor = disabledColor = draggedColor = draggedOverColor = {1, 1, 1, 0};
    overColor = {1, 1, 1, 26 / 255.0f};
    downColor = {0, 0, 0, 26 / 255.0f};
}

void AbstractColorOverAndAlphaStateAddon::UpdateState(UIState state) {
    const Ref<NComponent> target = Target();
    if (!target)
        return;
    const float alpha = state == UIState::Normal     ? normalAlpha
                        : state == UIState::Over     ? overAlpha
                        : state == UIState::Down     ? downAlpha
                        : state == UIState::Disabled ? disabledAlpha
                                                     : target->Alpha();
    ChangeToColorAndAlpha(ColorOf(state), alpha);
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
