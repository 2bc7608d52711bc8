#pragma once

#include "platform/math/Rect.h"

namespace Kavrin::Util::BaseLib::RectExtensions {

// Whether the way from one point to the other meets the rectangle.
bool InteresectsWithLine(const Rect& rect, const Vector2& firstPoint, const Vector2& secondPoint);

} // namespace Kavrin::Util::BaseLib::RectExtensions
