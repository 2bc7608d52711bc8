#include "ui/components/EditorScalingParams.h"

DESCRIBE(EditorScalingParams) {
    type.Base<BehaviourProxy>()
        PRIVATE_FIELDS(EditorScalingParams, baseWidth, baseHeight, baseScale);
}

Vector3 EditorScalingParams::TemplateScale(float width, float height) const {
    const float wider = baseWidth > 0 ? width / baseWidth : 1;
    const float higher = baseHeight > 0 ? height / baseHeight : 1;
    return {baseScale.x * wider, baseScale.y * higher, baseScale.z * higher};
}
