/*
 * Tests a line segment against a rectangle, first by their bounding boxes, then by the line's
 * height at the rectangle's left and right edges.
 */
#include "core/math/RectExtensions.h"

#include "core/math/MathUtil.h"

namespace Kavrin::Util::BaseLib::RectExtensions {

bool InteresectsWithLine(const Rect& rect, const Vector2& firstPoint, const Vector2& secondPoint) {
    const Vector2 min = Min(firstPoint, secondPoint);
    const Vector2 max = Max(firstPoint, secondPoint);
    if (rect.XMin() > max.x || rect.XMax() < min.x || rect.YMin() > max.y || rect.YMax() < min.y)
        return false;
    // A vertical line has no single height at an x, and with the boxes meeting it must touch.
    if (min.x == max.x)
        return true;

    // The boxes meet. The line misses only where it passes wholly above or below.
    const float left = MathUtil::ValueOnLine(firstPoint, secondPoint, rect.XMin()).y;
    const float right = MathUtil::ValueOnLine(firstPoint, secondPoint, rect.XMax()).y;
    return !(left < rect.YMin() && right < rect.YMin()) && !(left > rect.YMax() && right > rect.YMax());
}

} // namespace Kavrin::Util::BaseLib::RectExtensions
