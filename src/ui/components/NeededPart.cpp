/*
 * Reports a missing part by an exception with the control's full scene path and the field's name.
 */
#include "ui/components/NeededPart.h"

#include "engine/tools/NTools.h"
#include "platform/base/Exception.h"

void ThrowMissingPart(std::string_view field, const NComponent& control) {
    const std::string path = Kavrin::Util::EngineLib::NTools::GetSceneObjectFullPath(control.GetSceneObject());
    throw InvalidOperationException(path + " lacks its part \"" + std::string(field) + "\".");
}
