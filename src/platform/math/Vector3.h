/*
 * Does for three components what Vector2.h does for two, and adds what space needs: cross product,
 * projection, reflection and a signed angle about an axis. The functions take vectors by reference
 * and return new values; only the compound assignments and the writable index change a vector in
 * place. Scalar helpers and VectorEpsilon arrive through Vector2.h, so both types share one
 * tolerance.
 */
#pragma once

#include "platform/math/Vector2.h"

// Left-handed, y up, metres.
struct Vector3 {
    float x = 0;
    float y = 0;
    float z = 0;

    static const Vector3 Zero;
    static const Vector3 One;
    static const Vector3 Up;
    static const Vector3 Down;
    static const Vector3 Left;
    static const Vector3 Right;
    static const Vector3 Forward;
    static const Vector3 Back;

    // There is no range check: any index but 0 and 1 means z.
    constexpr float& operator[](int index) { return index == 0 ? x : index == 1 ? y : z; }
    constexpr float operator[](int index) const { return index == 0 ? x : index == 1 ? y : z; }

    constexpr Vector3& operator+=(const Vector3& other) { return *this = {x + other.x, y + other.y, z + other.z}; }
    constexpr Vector3& operator-=(const Vector3& other) { return *this = {x - other.x, y - other.y, z - other.z}; }
    constexpr Vector3& operator*=(float factor) { return *this = {x * factor, y * factor, z * factor}; }
    constexpr Vector3& operator/=(float divisor) { return *this = {x / divisor, y / divisor, z / divisor}; }
};

inline constexpr Vector3 Vector3::Zero{0, 0, 0};
inline constexpr Vector3 Vector3::One{1, 1, 1};
inline constexpr Vector3 Vector3::Up{0, 1, 0};
inline constexpr Vector3 Vector3::Down{0, -1, 0};
inline constexpr Vector3 Vector3::Left{-1, 0, 0};
inline constexpr Vector3 Vector3::Right{1, 0, 0};
inline constexpr Vector3 Vector3::Forward{0, 0, 1};
inline constexpr Vector3 Vector3::Back{0, 0, -1};

constexpr Vector3 operator+(const Vector3& a, const Vector3& b) { return {a.x + b.x, a.y + b.y, a.z + b.z}; }
constexpr Vector3 operator-(const Vector3& a, const Vector3& b) { return {a.x - b.x, a.y - b.y, a.z - b.z}; }
constexpr Vector3 operator-(const Vector3& v) { return {-v.x, -v.y, -v.z}; }
constexpr Vector3 operator*(const Vector3& v, float factor) { return {v.x * factor, v.y * factor, v.z * factor}; }
constexpr Vector3 operator*(float factor, const Vector3& v) { return v * factor; }
constexpr Vector3 operator/(const Vector3& v, float divisor) { return {v.x / divisor, v.y / divisor, v.z / divisor}; }

constexpr float Dot(const Vector3& a, const Vector3& b) { return a.x * b.x + a.y * b.y + a.z * b.z; }
// Perpendicular to both, and zero for parallel vectors. The order matters: Right with Up gives
// Forward, Up with Right gives Back.
constexpr Vector3 Cross(const Vector3& a, const Vector3& b) {
    return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
}
constexpr float SquaredLength(const Vector3& v) { return Dot(v, v); }
inline float Length(const Vector3& v) { return std::sqrt(SquaredLength(v)); }
constexpr float SquaredDistance(const Vector3& a, const Vector3& b) { return SquaredLength(a - b); }
inline float Distance(const Vector3& a, const Vector3& b) { return Length(a - b); }

// Equal when they are less than VectorEpsilon apart.
constexpr bool operator==(const Vector3& a, const Vector3& b) {
    // The distance counts, not each component: differences of 0.000007 in all three add up to
    // about 0.000012 and make the vectors unequal.
    return SquaredDistance(a, b) < VectorEpsilon * VectorEpsilon;
}

// Zero when the vector has no direction.
inline Vector3 Normalized(const Vector3& v) {
    const float length = Length(v);
    // Callers have to expect zero, even from a vector that isn't quite zero, such as one of length
    // 0.000005.
    return length > VectorEpsilon ? v / length : Vector3{};
}

// Component by component.
constexpr Vector3 Scale(const Vector3& a, const Vector3& b) { return {a.x * b.x, a.y * b.y, a.z * b.z}; }
// Together with Max this turns any two opposite corners of a box into its lowest and highest
// corner.
constexpr Vector3 Min(const Vector3& a, const Vector3& b) {
    return {std::min(a.x, b.x), std::min(a.y, b.y), std::min(a.z, b.z)};
}
constexpr Vector3 Max(const Vector3& a, const Vector3& b) {
    return {std::max(a.x, b.x), std::max(a.y, b.y), std::max(a.z, b.z)};
}

constexpr Vector3 LerpUnclamped(const Vector3& a, const Vector3& b, float t) { return a + (b - a) * t; }
// At 1 this computes a + (b - a), which rounding can leave slightly off b.
constexpr Vector3 Lerp(const Vector3& a, const Vector3& b, float t) { return LerpUnclamped(a, b, Clamp01(t)); }

inline Vector3 MoveTowards(const Vector3& current, const Vector3& target, float maxStep) {
    const Vector3 way = target - current;
    const float length = Length(way);
    // Returns the target itself once it is within reach, so repeated steps end exactly on it and
    // don't swing around it.
    return length <= maxStep || length == 0 ? target : current + way / length * maxStep;
}

// Unsigned, 0 to 180 degrees.
inline float Angle(const Vector3& from, const Vector3& to) {
    const double lengths = std::sqrt(double(SquaredLength(from)) * double(SquaredLength(to)));
    // Without a usable direction the angle counts as 0: two vectors of length 1e-8 have a product
    // of 1e-16 and end here.
    if (lengths < 1e-15)
        return 0;
    // Clamped because rounding can leave the range of acos, which would give NaN.
    return float(std::acos(Clamp(double(Dot(from, to)) / lengths, -1.0, 1.0))) * RadiansToDegrees;
}

// Above zero when a turn about the axis by less than 180 degrees leads from one to the other.
inline float SignedAngle(const Vector3& from, const Vector3& to, const Vector3& axis) {
    // From Right to Up is +90 about Forward and -90 about Back. Only the side of the axis matters,
    // not its length. The angle is measured between the vectors themselves, not between their
    // projections across the axis.
    return Angle(from, to) * Sign(Dot(axis, Cross(from, to)));
}

// The part along a direction, and what is left of it on the plane across.
inline Vector3 Project(const Vector3& v, const Vector3& direction) {
    const float squared = SquaredLength(direction);
    // Dividing by the squared length makes the length of the direction irrelevant: {3, 4, 0} along
    // {2, 0, 0} is 6 / 4 = 1.5 times the direction, {3, 0, 0}.
    return squared > 0 ? direction * (Dot(v, direction) / squared) : Vector3{};
}
// With a zero normal nothing is taken away, and v comes back unchanged.
inline Vector3 ProjectOnPlane(const Vector3& v, const Vector3& normal) { return v - Project(v, normal); }

// Bounces off a plane with this unit normal.
constexpr Vector3 Reflect(const Vector3& direction, const Vector3& normal) {
    // {1, -1, 0} on a floor with normal Up: the dot product is -1, so 2 * Up is added, which gives
    // {1, 1, 0}. The opposite normal gives the same result; one that isn't of unit length distorts
    // it.
    return direction - normal * (2 * Dot(direction, normal));
}

void DescribeType(TypeBuilder<Vector3>& type);
