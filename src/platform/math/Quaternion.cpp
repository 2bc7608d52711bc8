/*
 * Builds rotations from angles, axes and directions, reads them back as angles and blends them.
 * The code relies on unit quaternions, whose w is the cosine of half the angle, so the blends
 * normalize before returning. A quaternion and its negation are the same rotation; the blends
 * therefore negate the weight of b when the dot product is negative, which takes the shorter way.
 */
#include "platform/math/Quaternion.h"

namespace {

// At right angles to the direction, which is a unit vector.
Vector3 AnyPerpendicular(const Vector3& direction) {
    // The cross product of nearly parallel vectors is close to zero, so the second axis is chosen
    // well off the direction.
    const Vector3 other = std::fabs(direction.z) < 0.9f ? Vector3::Forward : Vector3::Up;
    return Normalized(Cross(direction, other));
}

} // namespace

Quaternion Quaternion::Euler(float x, float y, float z) {
    return AngleAxis(y, Vector3::Up) * AngleAxis(x, Vector3::Right) * AngleAxis(z, Vector3::Forward);
}

Quaternion Quaternion::AngleAxis(float degrees, const Vector3& axis) {
    const Vector3 unit = Normalized(axis);
    if (SquaredLength(unit) == 0)
        return Identity;
    // Turning a vector applies the quaternion twice, hence the half: 90 degrees about y gives y =
    // w = 0.7071.
    const float half = degrees * DegreesToRadians / 2;
    const Vector3 v = unit * std::sin(half);
    return {v.x, v.y, v.z, std::cos(half)};
}

Quaternion Quaternion::LookRotation(const Vector3& forward, const Vector3& up) {
    const Vector3 z = Normalized(forward);
    if (SquaredLength(z) == 0)
        return Identity;
    const Vector3 x = Normalized(Cross(up, z));
    // Here up runs along forward or has no length, so it can't settle the roll; the shortest turn
    // does.
    if (SquaredLength(x) == 0)
        return FromToRotation(Vector3::Forward, z);
    return FromAxes(x, Cross(z, x), z);
}

Quaternion Quaternion::FromToRotation(const Vector3& from, const Vector3& to) {
    const Vector3 a = Normalized(from);
    const Vector3 b = Normalized(to);
    if (SquaredLength(a) == 0 || SquaredLength(b) == 0)
        return Identity;
    const float cosine = Dot(a, b);
    // For opposite directions the cross product and 1 + cosine both vanish and leave no axis, so a
    // half turn about any perpendicular serves.
    if (cosine < -0.999999f)
        return AngleAxis(180, AnyPerpendicular(a));
    const Vector3 axis = Cross(a, b);
    // The sine of an angle and 1 + its cosine stand in the ratio of the sine and cosine of its
    // half. At 90 degrees, axis length and w are both 1, normalized 0.7071.
    return Normalized(Quaternion{axis.x, axis.y, axis.z, 1 + cosine});
}

Quaternion Quaternion::FromAxes(const Vector3& right, const Vector3& up, const Vector3& forward) {
    // Starts from the largest component, where the division loses least.
    const float trace = right.x + up.y + forward.z;
    // The trace is 4 * w * w - 1, so s is 4 * w, here above 2.
    if (trace > 0) {
        const float s = 2 * std::sqrt(trace + 1);
        return {(up.z - forward.y) / s, (forward.x - right.z) / s, (right.y - up.x) / s, s / 4};
    }
    // Now w is at most 0.5, so the largest of x, y and z is at least 0.5 and its s stays clear of
    // 0.
    if (right.x >= up.y && right.x >= forward.z) {
        const float s = 2 * std::sqrt(1 + right.x - up.y - forward.z);
        return {s / 4, (right.y + up.x) / s, (right.z + forward.x) / s, (up.z - forward.y) / s};
    }
    if (up.y >= forward.z) {
        const float s = 2 * std::sqrt(1 + up.y - right.x - forward.z);
        return {(right.y + up.x) / s, s / 4, (up.z + forward.y) / s, (forward.x - right.z) / s};
    }
    const float s = 2 * std::sqrt(1 + forward.z - right.x - up.y);
    return {(right.z + forward.x) / s, (up.z + forward.y) / s, s / 4, (right.y - up.x) / s};
}

Vector3 Quaternion::EulerAngles() const {
    const Vector3 right = *this * Vector3::Right;
    const Vector3 up = *this * Vector3::Up;
    const Vector3 forward = *this * Vector3::Forward;

    // The cosine of the angle about x. It is never negative, so that angle stays within -90 to 90:
    // Euler(100, 0, 0) reads back as (80, 180, 180).
    const float levelPart = std::hypot(right.y, up.y);
    Vector3 angles{std::atan2(-forward.y, levelPart), 0, 0};
    // Looking straight up or down, turns about y and z are the same: it counts as one about y.
    if (levelPart < 0.00001f) {
        angles.y = std::atan2(-right.z, right.x);
    } else {
        angles.y = std::atan2(forward.x, forward.z);
        angles.z = std::atan2(right.y, up.y);
    }

    for (int i = 0; i < 3; ++i) {
        // atan2 gives -180 to 180, so adding 360 once is enough: -30 becomes 330.
        const float degrees = angles[i] * RadiansToDegrees;
        // What rounding left just below 0 must not read as a full turn.
        angles[i] = degrees >= 0 ? degrees : degrees > -0.0001f ? 0 : degrees + 360;
    }
    return angles;
}

Quaternion Normalized(const Quaternion& rotation) {
    const float length = std::sqrt(Dot(rotation, rotation));
    if (length < std::numeric_limits<float>::min())
        return Quaternion::Identity;
    return {rotation.x / length, rotation.y / length, rotation.z / length, rotation.w / length};
}

float Angle(const Quaternion& a, const Quaternion& b) {
    const float dot = Dot(a, b);
    // The dot product is the cosine of half the angle, so acos is doubled. Without min, rounding
    // above 1 would give NaN.
    return dot > 0.999999f ? 0 : 2 * std::acos(std::min(std::fabs(dot), 1.0f)) * RadiansToDegrees;
}

Quaternion Lerp(const Quaternion& a, const Quaternion& b, float t) {
    t = Clamp01(t);
    const float start = 1 - t;
    const float end = Dot(a, b) < 0 ? -t : t;
    return Normalized(
        Quaternion{a.x * start + b.x * end, a.y * start + b.y * end, a.z * start + b.z * end, a.w * start + b.w * end});
}

Quaternion Slerp(const Quaternion& a, const Quaternion& b, float t) { return SlerpUnclamped(a, b, Clamp01(t)); }

Quaternion SlerpUnclamped(const Quaternion& a, const Quaternion& b, float t) {
    const float dot = Dot(a, b);
    const float cosine = std::fabs(dot);
    float start = 1 - t;
    float end = t;
    // For smaller angles sin(angle) nears 0 and the division loses precision, while the linear
    // weights hardly differ.
    if (cosine < 0.9999f) {
        const float angle = std::acos(cosine);
        start = std::sin(start * angle) / std::sin(angle);
        end = std::sin(end * angle) / std::sin(angle);
    }
    if (dot < 0)
        end = -end;
    return Normalized(
        Quaternion{a.x * start + b.x * end, a.y * start + b.y * end, a.z * start + b.z * end, a.w * start + b.w * end});
}

Quaternion RotateTowards(const Quaternion& from, const Quaternion& to, float maxDegrees) {
    const float angle = Angle(from, to);
    // Equal rotations would divide by 0. With 90 degrees between them and 30 allowed, t is 1/3;
    // min prevents overshooting.
    return angle == 0 ? to : SlerpUnclamped(from, to, std::min(1.0f, maxDegrees / angle));
}

Vector3 Slerp(const Vector3& a, const Vector3& b, float t) {
    t = Clamp01(t);
    const float lengthA = Length(a);
    const float lengthB = Length(b);
    if (lengthA <= VectorEpsilon || lengthB <= VectorEpsilon)
        return LerpUnclamped(a, b, t);

    const Vector3 from = a / lengthA;
    const Vector3 to = b / lengthB;
    const float length = LerpUnclamped(lengthA, lengthB, t);
    const float cosine = Dot(from, to);
    if (cosine > 0.99999f)
        return Normalized(LerpUnclamped(from, to, t)) * length;

    // The unit vector at right angles to from, in the plane of both, so that the sum below sweeps
    // from towards to. (2, 0, 0) to (0, 4, 0) at t = 0.5 turns 45 degrees with length 3: about
    // (2.12, 2.12, 0).
    const Vector3 side = cosine < -0.99999f ? AnyPerpendicular(from) : Normalized(to - from * cosine);
    const float angle = std::acos(Clamp(cosine, -1.0f, 1.0f)) * t;
    return (from * std::cos(angle) + side * std::sin(angle)) * length;
}
