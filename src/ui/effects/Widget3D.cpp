/*
 * Works out a model's scale, mirrored by a negative x.
 */
#include "ui/effects/Widget3D.h"

DESCRIBE(Widget3D) {
    type.Base<BehaviourProxy>()
        PRIVATE_FIELDS(Widget3D, templateSize, keepAspectRatio, aspectRatio, flip);
}

Vector3 Widget3D::TemplateScale(float width, float height) const {
    // Size 2, ratio 0.5 and height 10 give 10, whatever the width.
    const float x = templateSize * (keepAspectRatio ? height * aspectRatio : width);
    return {flip ? -x : x, templateSize * height, templateSize * height};
}
