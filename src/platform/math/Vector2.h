/*
 * Provides two-component float vectors as plain values, with free functions for arithmetic,
 * lengths, interpolation and angles. Lengths come from Dot, distances from the length of a
 * difference, and the limited interpolation from the unlimited one. Equality is tolerant by
 * VectorEpsilon, which is also the length up to which Normalized yields zero.
 */
#pragma once

#include "platform/math/Scalar.h"

// Declared only, so that DescribeType can be named without pulling in the reflection header.
template <class T>
class TypeBuilder;

struct Vector2 {
    float x = 0;
    float y = 0;

    // The type is still incomplete here, so the constants get their values below the struct.
    static const Vector2 Zero;
    static const Vector2 One;
    static const Vector2 Up;
    static const Vector2 Down;
    static const Vector2 Left;
    static const Vector2 Right;

    // There is no range check: any index but 0 means y.
    constexpr float& operator[](int index) { return index == 0 ? x : y; }
    constexpr float operator[](int index) const { return index == 0 ? x : y; }

    constexpr Vector2& operator+=(const Vector2& other) { return *this = {x + other.x, y + other.y}; }
    constexpr Vector2& operator-=(const Vector2& other) { return *this = {x - other.x, y - other.y}; }
    constexpr Vector2& operator*=(float factor) { return *this = {x * factor, y * factor}; }
    constexpr Vector2& operator/=(float divisor) { return *this = {x / divisor, y / divisor}; }
};

inline constexpr Vector2 Vector2::Zero{0, 0};
inline constexpr Vector2 Vector2::One{1, 1};
inline constexpr Vector2 Vector2::Up{0, 1};
inline constexpr Vector2 Vector2::Down{0, -1};
inline constexpr Vector2 Vector2::Left{-1, 0};
inline constexpr Vector2 Vector2::Right{1, 0};

constexpr Vector2 operator+(const Vector2& a, const Vector2& b) { return {a.x + b.x, a.y + b.y}; }
constexpr Vector2 operator-(const Vector2& a, const Vector2& b) { return {a.x - b.x, a.y - b.y}; }
constexpr Vector2 operator-(const Vector2& v) { return {-v.x, -v.y}; }
constexpr Vector2 operator*(const Vector2& v, float factor) { return {v.x * factor, v.y * factor}; }
constexpr Vector2 operator*(float factor, const Vector2& v) { return v * factor; }
constexpr Vector2 operator/(const Vector2& v, float divisor) { return {v.x / divisor, v.y / divisor}; }

constexpr float Dot(const Vector2& a, const Vector2& b) { return a.x * b.x + a.y * b.y; }
constexpr float SquaredLength(const Vector2& v) { return Dot(v, v); }
inline float Length(const Vector2& v) { return std::sqrt(SquaredLength(v)); }
constexpr float SquaredDistance(const Vector2& a, const Vector2& b) { return SquaredLength(a - b); }
inline float Distance(const Vector2& a, const Vector2& b) { return Length(a - b); }

// Equal when they are less than VectorEpsilon apart.
constexpr bool operator==(const Vector2& a, const Vector2& b) {
    // Squares are compared to save the root. Equality doesn't carry over: with x at 0, 0.000008
    // and 0.000016 the neighbours are equal, but the ends are not. A vector with NaN doesn't even
    // equal itself.
    return SquaredDistance(a, b) < VectorEpsilon * VectorEpsilon;
}

// Zero when the vector has no direction.
inline Vector2 Normalized(const Vector2& v) {
    const float length = Length(v);
    // {3, 4} has length 5 and becomes {0.6, 0.8}. The threshold also keeps a zero length out of
    // the division.
    return length > VectorEpsilon ? v / length : Vector2{};
}

// Component by component.
constexpr Vector2 Scale(const Vector2& a, const Vector2& b) { return {a.x * b.x, a.y * b.y}; }
// The result can be neither of the two: {1, 5} and {3, 2} give {1, 2}.
constexpr Vector2 Min(const Vector2& a, const Vector2& b) { return {std::min(a.x, b.x), std::min(a.y, b.y)}; }
constexpr Vector2 Max(const Vector2& a, const Vector2& b) { return {std::max(a.x, b.x), std::max(a.y, b.y)}; }

// Beyond 0 to 1 it extrapolates: 2 ends as far past b as b is from a.
constexpr Vector2 LerpUnclamped(const Vector2& a, const Vector2& b, float t) { return a + (b - a) * t; }
constexpr Vector2 Lerp(const Vector2& a, const Vector2& b, float t) { return LerpUnclamped(a, b, Clamp01(t)); }

inline Vector2 MoveTowards(const Vector2& current, const Vector2& target, float maxStep) {
    const Vector2 way = target - current;
    const float length = Length(way);
    // From {0, 0} to {3, 4} a step of 2 leads to {1.2, 1.6}. The test for 0 matters when maxStep
    // is negative, as the division would otherwise give NaN.
    return length <= maxStep || length == 0 ? target : current + way / length * maxStep;
}

// Unsigned, 0 to 180 degrees.
inline float Angle(const Vector2& from, const Vector2& to) {
    // Multiplied as doubles: two squared lengths of 1e20 would overflow a float.
    const double lengths = std::sqrt(double(SquaredLength(from)) * double(SquaredLength(to)));
    if (lengths < 1e-15)
        return 0;
    // Rounding can push the quotient slightly past 1, where acos gives NaN.
    return float(std::acos(Clamp(double(Dot(from, to)) / lengths, -1.0, 1.0))) * RadiansToDegrees;
}

// Above zero when the way from one to the other is counter-clockwise, with y up.
inline float SignedAngle(const Vector2& from, const Vector2& to) {
    // From Right to Up the cross term is 1, hence +90. For opposite vectors it is 0 and Sign gives
    // +1, hence +180.
    return Angle(from, to) * Sign(from.x * to.y - from.y * to.x);
}

void DescribeType(TypeBuilder<Vector2>& type);
