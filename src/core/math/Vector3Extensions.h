/*
 * Small helpers for Vector3 and a comparison of quaternions. The setters return a changed copy and
 * leave their argument alone. Vectors are compared with the fixed tolerance of MathUtil.
 */
#pragma once

#include "core/math/MathUtil.h"

namespace Kavrin::Util::BaseLib::Vector3Extensions {

inline bool Approximately(const Vector3& a, const Vector3& b) { return MathUtil::Approximately(a, b); }
// Compares the angle between the two rotations with 0, not their components.
inline bool Approximately(const Quaternion& a, const Quaternion& b) { return ::Approximately(Angle(a, b), 0); }

inline Vector3 Floor(const Vector3& v) { return {std::floor(v.x), std::floor(v.y), std::floor(v.z)}; }
constexpr Vector2 ToVector2(const Vector3& vector3) { return {vector3.x, vector3.y}; }

constexpr Vector3 SetX(const Vector3& vector, float value) { return {value, vector.y, vector.z}; }
constexpr Vector3 SetY(const Vector3& vector, float value) { return {vector.x, value, vector.z}; }
constexpr Vector3 SetZ(const Vector3& vector, float value) { return {vector.x, vector.y, value}; }
constexpr Vector3 SetXandY(const Vector3& vector, float x, float y) { return {x, y, vector.z}; }

constexpr float SquaredDistance(const Vector3& point1, const Vector3& point2) {
    return ::SquaredDistance(point1, point2);
}
constexpr Vector3 Multiply(const Vector3& a, const Vector3& b) { return Scale(a, b); }

// Whether b points into the angle between a and c, its sides included. Seen along z.
constexpr bool IsBetween(const Vector3& b, const Vector3& a, const Vector3& c) {
    // For each side, b must lie on the same side of it as the other one. With a = (1,0) and c =
    // (0,1), b = (1,1) passes both tests, while (-1,1) fails the second with -1 * 1.
    return Cross(b, a).z * Cross(c, a).z >= 0 && Cross(b, c).z * Cross(a, c).z >= 0;
}

} // namespace Kavrin::Util::BaseLib::Vector3Extensions
