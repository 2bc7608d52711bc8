#include "ui/addons/CustomVisibilityStateAddon.h"

DESCRIBE(CustomVisibilityStateAddon) {
    using Addon = CustomVisibilityStateAddon;
    type.Base<AbstractStateAddon<NComponent>>()
        PRIVATE_FIELDS(Addon, component, normalStateVisibility, overStateVisibility, downStateVisibility,
                       disabledStateVisibility, draggedStateVisibility, draggedOverStateVisibility);
}

void CustomVisibilityStateAddon::UpdateState(UIState state) {
    if (!component)
        return;
    const bool visibilities[] = {normalStateVisibility,   overStateVisibility,    downStateVisibility,
                                 disabledStateVisibility, draggedStateVisibility, draggedOverStateVisibility};
    component->SetVisible(visibilities[int(state)]);
}
