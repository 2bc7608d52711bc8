/*
 * Carries four floats as one value, with arithmetic, dot product, length and interpolation. All
 * four components are treated alike; w has no special role as a homogeneous coordinate. Apart from
 * the writable index and the fields, operations return new values.
 */
#pragma once

#include "platform/math/Vector3.h"

struct Vector4 {
    float x = 0;
    float y = 0;
    float z = 0;
    float w = 0;

    static const Vector4 Zero;
    static const Vector4 One;

    // There is no range check: any index but 0, 1 and 2 means w.
    constexpr float& operator[](int index) { return index == 0 ? x : index == 1 ? y : index == 2 ? z : w; }
    constexpr float operator[](int index) const { return index == 0 ? x : index == 1 ? y : index == 2 ? z : w; }
};

inline constexpr Vector4 Vector4::Zero{0, 0, 0, 0};
inline constexpr Vector4 Vector4::One{1, 1, 1, 1};

constexpr Vector4 operator+(const Vector4& a, const Vector4& b) { return {a.x + b.x, a.y + b.y, a.z + b.z, a.w + b.w}; }
constexpr Vector4 operator-(const Vector4& a, const Vector4& b) { return {a.x - b.x, a.y - b.y, a.z - b.z, a.w - b.w}; }
constexpr Vector4 operator-(const Vector4& v) { return {-v.x, -v.y, -v.z, -v.w}; }
constexpr Vector4 operator*(const Vector4& v, float factor) {
    return {v.x * factor, v.y * factor, v.z * factor, v.w * factor};
}
constexpr Vector4 operator*(float factor, const Vector4& v) { return v * factor; }
// Divides w, too. A zero divisor isn't caught and gives infinities or NaN.
constexpr Vector4 operator/(const Vector4& v, float divisor) {
    return {v.x / divisor, v.y / divisor, v.z / divisor, v.w / divisor};
}

// Since w counts in full, {0, 3, 4, 12} has length 13.
constexpr float Dot(const Vector4& a, const Vector4& b) { return a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w; }
constexpr float SquaredLength(const Vector4& v) { return Dot(v, v); }
inline float Length(const Vector4& v) { return std::sqrt(SquaredLength(v)); }

// Equal when they are less than VectorEpsilon apart.
constexpr bool operator==(const Vector4& a, const Vector4& b) {
    // A difference in w alone is enough to make two vectors unequal.
    return SquaredLength(a - b) < VectorEpsilon * VectorEpsilon;
}

constexpr Vector4 LerpUnclamped(const Vector4& a, const Vector4& b, float t) { return a + (b - a) * t; }
// Limits t first, so the result stays between a and b, unlike LerpUnclamped.
constexpr Vector4 Lerp(const Vector4& a, const Vector4& b, float t) { return LerpUnclamped(a, b, Clamp01(t)); }

void DescribeType(TypeBuilder<Vector4>& type);
