#include "ui/components/NeededPart.h"

#include "platform/base/Exception.h"

void ThrowMissingPart(std::string_view field, const NComponent& control) {
    std::string path;
    for (const Transform* place = &control.GetTransform(); place; place = place->Parent())
        path = "/" + place->GetSceneObject().Name() + path;
    throw InvalidOperationException(path + " lacks its part \"" + std::string(field) + "\".");
}
