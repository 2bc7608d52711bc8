/*
 * Cancels the enlargement by a scaler above for one group, at start.
 */
#include "ui/components/ReverseUIScalerV2.h"

#include "ui/components/NGroup.h"
#include "ui/layout/NLayout.h"
#include "ui/layout/UIScalerV2.h"

DESCRIBE(ReverseUIScalerV2) {
    type.Base<BehaviourExtender>()
        FIELDS(ReverseUIScalerV2, reversScaleGroup, uiScaler);
}

void ReverseUIScalerV2::HandleStart() {
    if (!reversScaleGroup)
        return;
    if (!uiScaler)
        uiScaler = GetSceneObject().GetComponentInParent<UIScalerV2>()->MyComponent().As<NGroup>();
    const float scale = uiScaler->Layout()->LayoutScale();
    // A scale of 2 gives 1 / 2, so both multiply to 1. Scales up to 1 enlarge nothing and are
    // left.
    if (scale > 1)
        reversScaleGroup->Layout()->SetLayoutScale(1 / scale);
}
