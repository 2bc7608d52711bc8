/*
 * Small helpers for Vector2: comparison, division, rounding, conversion and rotation. Rotate turns
 * degrees into radians and leaves the work to RotateInRadian.
 */
#pragma once

#include "core/math/MathUtil.h"

namespace Kavrin::Util::BaseLib::Vector2Extensions {

// Relative.
inline bool Approximately(const Vector2& a, const Vector2& b) {
    // The leading :: is needed, as the plain name would find this function, which takes vectors,
    // and not the one for floats.
    return ::Approximately(a.x, b.x) && ::Approximately(a.y, b.y);
}

// Divides in place. A component whose scale is 0 stays as it is.
inline void InverseScale(Vector2& vector, const Vector2& scale) {
    if (scale.x != 0)
        vector.x /= scale.x;
    if (scale.y != 0)
        vector.y /= scale.y;
}

// Rounds down, not towards zero: -0.5 becomes -1.
inline Vector2 Floor(const Vector2& vector) { return {std::floor(vector.x), std::floor(vector.y)}; }
constexpr Vector3 ToVector3(const Vector2& vector2, float z = 0) { return {vector2.x, vector2.y, z}; }

// Counter-clockwise.
inline Vector2 RotateInRadian(const Vector2& v, float radian) {
    const float sin = std::sin(radian);
    const float cos = std::cos(radian);
    return {v.x * cos - v.y * sin, v.x * sin + v.y * cos};
}
inline Vector2 Rotate(const Vector2& v, float degrees) {
    return RotateInRadian(v, degrees * MathUtil::AnglesToRadians);
}

} // namespace Kavrin::Util::BaseLib::Vector2Extensions
