#include "ui/addons/AlphaStateAddon.h"

DESCRIBE(AbstractAlphaStateAddon) {
    type.Base<AbstractAnimatedStateAddon<NComponent>>()
        PRIVATE_FIELDS(AbstractAlphaStateAddon, normalAlpha, overAlpha, downAlpha, disabledAlpha);
}
DESCRIBE(AlphaStateAddon) { type.Base<AbstractAlphaStateAddon>(); }
DESCRIBE(CustomAlphaStateAddon) {
    type.Base<AbstractAlphaStateAddon>().PrivateField("component", &CustomAlphaStateAddon::component);
}

void AbstractAlphaStateAddon::UpdateState(UIState state) {
    const Ref<NComponent> target = Target();
    if (!target || state == UIState::Dragged || state == UIState::DraggedOver)
        return;
    const float alpha = state == UIState::Over       ? overAlpha
                        : state == UIState::Down     ? downAlpha
                        : state == UIState::Disabled ? disabledAlpha
                                                     : normalAlpha;
    ChangeTo<float>(Bind<&NComponent::SetAlpha>(target), target->Alpha(), alpha);
}

void AlphaStateAddon::SetTarget(const Ref<NComponent>&) {
    throw Exception("Cannot set component explicitly on ComponentAlphaStateAddon");
}
