#include "ui/addons/CustomVisibilityStateAddon.h"

DESCRIBE(CustomVisibilityStateAddon) {
    using Addon = CustomVisibilityStateAddon;
    type.Base<AbstractStateAddon<NComponent>>()
        .PrivateField("component", &Addon::component)
        .PrivateField("normalStateVisibility", &Addon::normalStateVisibility)
        .PrivateField("overStateVisibility", &Addon::overStateVisibility)
        .PrivateField("downStateVisibility", &Addon::downStateVisibility)
        .PrivateField("disabledStateVisibility", &Addon::disabledStateVisibility)
        .PrivateField("draggedStateVisibility", &Addon::draggedStateVisibility)
        .PrivateField("draggedOverStateVisibility", &Addon::draggedOverStateVisibility);
}

void CustomVisibilityStateAddon::UpdateState(UIState state) {
    if (!component)
        return;
    const bool visibilities[] = {normalStateVisibility,   overStateVisibility,    downStateVisibility,
                                 disabledStateVisibility, draggedStateVisibility, draggedOverStateVisibility};
    component->SetVisible(visibilities[int(state)]);
}
