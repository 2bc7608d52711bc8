#pragma once

#include "platform/base/Ref.h"
#include "platform/math/Vector2.h"

class NComponent;
class NLayoutSettings;
class Type;

// Which settings a child needs under which layout.
namespace LayoutSettingsUtil {

// In place of those that it has. None, and nothing changed, where no layout places it.
Ref<NLayoutSettings> AddAppropriateLayoutSettings(NComponent& component);
// Throws for a class that is no layout with settings.
const Type& GetAppropriateLayoutSettings(const Type& layoutClass);

} // namespace LayoutSettingsUtil

namespace FreeLayoutUtil {

// Lays a component along a line, whose y goes upwards; with toBottom below it. With resize it gets the line's length.
void AlignComponent(NComponent& component, const Vector2& startPoint, const Vector2& endPoint, bool toBottom, bool resize);

} // namespace FreeLayoutUtil
