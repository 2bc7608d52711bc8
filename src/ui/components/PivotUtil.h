#pragma once

#include "platform/math/Vector2.h"
#include "platform/math/Vector3.h"
#include "ui/render/core/Pivot.h"

class NComponent;

// Where a text stands in its box.
enum class TextAnchor {
    UpperLeft = 0,
    UpperCenter = 1,
    UpperRight = 2,
    MiddleLeft = 3,
    MiddleCenter = 4,
    MiddleRight = 5,
    LowerLeft = 6,
    LowerCenter = 7,
    LowerRight = 8
};

// Anchor points as fractions, places and edges. The first three throw for a value that is no pivot.
namespace PivotUtil {

// From the left and the upper edge.
Vector2 ToVector2(Pivot pivot);
// Where the component's upper left corner must be so that its pivot lies on the position.
Vector3 GetPosition(const NComponent& component, float x, float y, float z, Pivot pivot);
void MoveComponent(NComponent& component, const Vector3& position, Pivot pivot);

constexpr bool IsLeft(Pivot pivot) {
    return pivot == Pivot::TopLeft || pivot == Pivot::Left || pivot == Pivot::BottomLeft;
}
constexpr bool IsRight(Pivot pivot) {
    return pivot == Pivot::TopRight || pivot == Pivot::Right || pivot == Pivot::BottomRight;
}
constexpr bool IsTop(Pivot pivot) {
    return pivot == Pivot::TopLeft || pivot == Pivot::Top || pivot == Pivot::TopRight;
}
constexpr bool IsBottom(Pivot pivot) {
    return pivot == Pivot::BottomLeft || pivot == Pivot::Bottom || pivot == Pivot::BottomRight;
}

// Left, right or centre; top, bottom or centre.
constexpr Pivot GetHorizontal(Pivot pivot) {
    return IsLeft(pivot) ? Pivot::Left : IsRight(pivot) ? Pivot::Right : Pivot::Center;
}
constexpr Pivot GetVertical(Pivot pivot) {
    return IsTop(pivot) ? Pivot::Top : IsBottom(pivot) ? Pivot::Bottom : Pivot::Center;
}
constexpr Pivot Combine(Pivot horizontal, Pivot vertical) {
    if (horizontal == Pivot::Right)
        return vertical == Pivot::Top ? Pivot::TopRight : vertical == Pivot::Bottom ? Pivot::BottomRight : Pivot::Right;
    if (horizontal == Pivot::Left)
        return vertical == Pivot::Top ? Pivot::TopLeft : vertical == Pivot::Bottom ? Pivot::BottomLeft : Pivot::Left;
    return vertical;
}

// At the same place; the upper left one for what is no pivot.
constexpr TextAnchor ToTextAnchor(Pivot pivot) {
    return pivot >= Pivot::TopLeft && pivot <= Pivot::BottomRight ? TextAnchor(pivot) : TextAnchor::UpperLeft;
}

} // namespace PivotUtil
