#include "ui/effects/Widget3D.h"

DESCRIBE(Widget3D) {
    type.Base<BehaviourProxy>()
        .PrivateField("templateSize", &Widget3D::templateSize)
        .PrivateField("keepAspectRatio", &Widget3D::keepAspectRatio)
        .PrivateField("aspectRatio", &Widget3D::aspectRatio)
        .PrivateField("flip", &Widget3D::flip);
}

Vector3 Widget3D::TemplateScale(float width, float height) const {
    const float x = templateSize * (keepAspectRatio ? height * aspectRatio : width);
    return {flip ? -x : x, templateSize * height, templateSize * height};
}
