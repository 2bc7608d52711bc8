#pragma once

#include "platform/math/Matrix4x4.h"
#include "platform/math/Ray.h"

#include <optional>
#include <span>

// Comparisons with a fixed tolerance, angles, remainders, units, interpolation over lists, directions on a sphere and
// small geometry.
namespace Kavrin::Util::BaseLib::MathUtil {

inline constexpr float MsToKmh = 3.6f;
inline constexpr float KmhToMs = 0.2777778f;
inline constexpr float AnglesToRadians = 0.017453292f;
inline constexpr float PiReciprocal = 0.31830987f;
inline constexpr float TwoPiReciprocal = 0.15915494f;
inline constexpr float TwoPi = 6.2831855f;

// How far apart two floats may be and still count as equal here.
inline constexpr float Tolerance = 0.0001f;

inline bool Approximately(float x, float y) { return x == y || std::fabs(x - y) < Tolerance; }
inline bool Approximately(const Vector2& a, const Vector2& b) {
    return Approximately(a.x, b.x) && Approximately(a.y, b.y);
}
inline bool Approximately(const Vector3& a, const Vector3& b) {
    return Approximately(a.x, b.x) && Approximately(a.y, b.y) && Approximately(a.z, b.z);
}
// Relative, unlike the others.
inline bool Approximately(const Vector4& a, const Vector4& b) {
    return ::Approximately(a.x, b.x) && ::Approximately(a.y, b.y) && ::Approximately(a.z, b.z) &&
           ::Approximately(a.w, b.w);
}
constexpr bool IsApproximatelyEqual(float a, float b, float epsilon = 0) {
    return b - epsilon <= a && a <= b + epsilon;
}
inline bool LessOrApproximatelyEqual(float a, float b) { return a <= b || std::fabs(a - b) < Tolerance; }
inline bool GreaterOrApproximatelyEqual(float a, float b) { return a >= b || std::fabs(a - b) < Tolerance; }
inline bool LessAndNotApproximatelyEqual(float a, float b) { return a < b && std::fabs(a - b) >= Tolerance; }
inline bool GreaterAndNotApproximatelyEqual(float a, float b) { return a > b && a - b >= Tolerance; }

constexpr float ConvertAnglesToRadians(float angles) { return angles * AnglesToRadians; }
constexpr float ConvertRadiansToAngles(float radians) { return radians / AnglesToRadians; }
constexpr float KilometersPerHourToMetersPerSecond(float value) { return value * KmhToMs; }
constexpr float MetersPerSecondToKilometersPerHour(float value) { return value * MsToKmh; }

// Takes out one full turn at most.
float ClampAngle(float angle, float maxAngle);
// To -pi to pi.
float NormalizeAngleInRadians(float angle);

// The remainder that is never below zero.
float PositiveMod(float divident, float divisor);
double PositiveMod(double divident, double divisor);
int PositiveMod(int divident, int divisor);

// The bounds come in either order.
constexpr float Clamp(float value, float bound1, float bound2) {
    return ::Clamp(value, std::min(bound1, bound2), std::max(bound1, bound2));
}
constexpr int MaxThree(int a, int b, int c) { return std::max(a, std::max(b, c)); }
constexpr int MinThree(int a, int b, int c) { return std::min(a, std::min(b, c)); }
float AddTowardZero(float value, float amount);

// Not clamped.
constexpr float FastLerp(float a, float b, float t) { return (b - a) * t + a; }
// The list holds a value for every whole step of the resolution. Outside the list they throw.
float LerpList(std::span<const float> list, float factor, float resolution = 1);
float LerpList(std::span<const int> list, float factor, float resolution = 1);
float LerpAngleList(std::span<const float> list, float factor, float resolution = 1);
float CircularLerpList(std::span<const float> list, float factor, float resolution, float length);
// On a circle of this length, always forward.
float CircularLerp(float from, float to, float t, float length);

Vector3 RandomRangeVector3(const Vector3& minVector, const Vector3& maxVector);

// Spherical coordinates are longitude (x) and latitude (y) in degrees. Longitude 0 is +z, 90 is +x; latitude 90 is up.
Vector3 SphericalToCartesian(float longitude, float latitude);
Vector3 SphericalToCartesian(const Vector2& position);
Vector2 CartesianToSpherical(const Vector3& position3D);
Vector3 ToCartesian(const Vector2& spherical);
// Despite its name gives the spherical coordinates of a direction.
Vector3 ToCartesian(const Vector3& cartesian);
Vector2 Lerp(const Vector2& from, const Vector2& to, float ratio);
// The direction that leans by fi from the axis u, at teta around it.
Vector3 RotateAround(const Vector3& u, float fi, float teta);
// The direction of a triangle's centre, seen from the origin.
Vector3 TriangleCenter(const Vector3& a, const Vector3& b, const Vector3& c);
// For angles above -pi, up to pi.
void SinCos(float angle, float& sin, float& cos);

std::optional<Vector2> RayLineSegmentIntersection(const Vector2& rayOrigin, const Vector2& rayDirection,
                                                  const Vector2& lineFrom, const Vector2& lineTo);
// Of B from the line through A and C.
float ClosestDistance(const Vector2& a, const Vector2& b, const Vector2& c);
Vector2 ValueOnLine(const Vector2& firstPoint, const Vector2& secondPoint, float xValue);
// Never past the target. A negative delta leads away from it.
Vector2 SafeMoveTowards(const Vector2& current, const Vector2& target, float delta);
// From the whole line of the ray, also behind its origin.
float DistanceToRay(const Ray& ray, const Vector3& point);

inline void Multiply(const Matrix4x4& lhs, const Matrix4x4& rhs, Matrix4x4& result) { result = lhs * rhs; }
inline void MultiplyPoint3x4(const Matrix4x4& lhs, const Vector3& rhs, Vector3& result) {
    result = lhs.TransformPoint(rhs);
}

} // namespace Kavrin::Util::BaseLib::MathUtil
