#pragma once

#include "platform/math/Vector3.h"

// A rotation.
struct Quaternion {
    float x = 0;
    float y = 0;
    float z = 0;
    float w = 1;

    static const Quaternion Identity;

    // About z first, then x, then y.
    static Quaternion Euler(float x, float y, float z);
    static Quaternion Euler(const Vector3& degrees) { return Euler(degrees.x, degrees.y, degrees.z); }
    static Quaternion AngleAxis(float degrees, const Vector3& axis);
    // Turns +z to the direction, and +y as far towards up as that allows.
    static Quaternion LookRotation(const Vector3& forward, const Vector3& up = Vector3::Up);
    // The shortest turn from one direction to another.
    static Quaternion FromToRotation(const Vector3& from, const Vector3& to);
    // Turns x, y and z to these three, which are unit vectors at right angles.
    static Quaternion FromAxes(const Vector3& right, const Vector3& up, const Vector3& forward);

    // 0 to 360 degrees each.
    Vector3 EulerAngles() const;
};

inline constexpr Quaternion Quaternion::Identity{0, 0, 0, 1};

// First b, then a.
constexpr Quaternion operator*(const Quaternion& a, const Quaternion& b) {
    return {a.w * b.x + a.x * b.w + a.y * b.z - a.z * b.y, a.w * b.y + a.y * b.w + a.z * b.x - a.x * b.z,
            a.w * b.z + a.z * b.w + a.x * b.y - a.y * b.x, a.w * b.w - a.x * b.x - a.y * b.y - a.z * b.z};
}

constexpr Vector3 operator*(const Quaternion& rotation, const Vector3& v) {
    const Vector3 axis{rotation.x, rotation.y, rotation.z};
    const Vector3 twice = Cross(axis, v) * 2;
    return v + twice * rotation.w + Cross(axis, twice);
}

constexpr float Dot(const Quaternion& a, const Quaternion& b) { return a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w; }

// Equal when their angle counts as 0.
constexpr bool operator==(const Quaternion& a, const Quaternion& b) { return Dot(a, b) > 0.999999f; }

// Of a unit quaternion.
constexpr Quaternion Inverse(const Quaternion& rotation) { return {-rotation.x, -rotation.y, -rotation.z, rotation.w}; }

Quaternion Normalized(const Quaternion& rotation);

// 0 to 180 degrees. Angles too small for floats count as 0.
float Angle(const Quaternion& a, const Quaternion& b);

// Both take the shorter way round.
Quaternion Lerp(const Quaternion& a, const Quaternion& b, float t);
Quaternion Slerp(const Quaternion& a, const Quaternion& b, float t);
Quaternion SlerpUnclamped(const Quaternion& a, const Quaternion& b, float t);
Quaternion RotateTowards(const Quaternion& from, const Quaternion& to, float maxDegrees);

// Turns the direction and changes the length, both evenly.
Vector3 Slerp(const Vector3& a, const Vector3& b, float t);

void DescribeType(TypeBuilder<Quaternion>& type);
