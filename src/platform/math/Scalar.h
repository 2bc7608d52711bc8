#pragma once

#include <algorithm>
#include <cmath>
#include <limits>
#include <type_traits>

// Maths of single numbers. Angles are in degrees unless a name says otherwise.

inline constexpr float Pi = 3.1415927f;
inline constexpr float DegreesToRadians = Pi / 180.0f;
inline constexpr float RadiansToDegrees = 180.0f / Pi;

// Vectors that are not longer than this have no direction; vectors that are not farther apart are equal.
inline constexpr float VectorEpsilon = 0.00001f;

// +1 for 0, too.
constexpr float Sign(float value) { return value < 0 ? -1.0f : 1.0f; }

// The minimum is tested first: it wins where the bounds contradict each other. NaN stays NaN.
template <class T>
constexpr T Clamp(T value, std::type_identity_t<T> min, std::type_identity_t<T> max) {
    return value < min ? min : value > max ? max : value;
}
constexpr float Clamp01(float value) { return Clamp(value, 0.0f, 1.0f); }

// Relative: within a millionth of the larger one.
inline bool Approximately(float a, float b) {
    const float largest = std::max(std::fabs(a), std::fabs(b));
    return std::fabs(b - a) < std::max(0.000001f * largest, 8 * std::numeric_limits<float>::denorm_min());
}

// What does not fit ends at the nearest whole number that does; NaN gives 0.
constexpr int TruncateToInt(double value) {
    if (value != value)
        return 0;
    return int(Clamp(value, double(std::numeric_limits<int>::min()), double(std::numeric_limits<int>::max())));
}
inline int FloorToInt(float value) { return TruncateToInt(std::floor(value)); }
inline int CeilToInt(float value) { return TruncateToInt(std::ceil(value)); }

// Ties go to the even neighbour.
inline float Round(float value) { return std::nearbyint(value); }
inline int RoundToInt(float value) { return TruncateToInt(Round(value)); }

constexpr float LerpUnclamped(float a, float b, float t) { return a + (b - a) * t; }
constexpr float Lerp(float a, float b, float t) { return LerpUnclamped(a, b, Clamp01(t)); }

// Where a value lies between a and b, from 0 to 1.
constexpr float InverseLerp(float a, float b, float value) { return a == b ? 0.0f : Clamp01((value - a) / (b - a)); }

constexpr float SmoothStep(float from, float to, float t) {
    t = Clamp01(t);
    return LerpUnclamped(from, to, t * t * (3 - 2 * t));
}

constexpr float MoveTowards(float current, float target, float maxStep) {
    const float way = target - current;
    return (way < 0 ? -way : way) <= maxStep ? target : current + Sign(way) * maxStep;
}

// The value wrapped into 0 to length.
inline float Repeat(float value, float length) {
    return Clamp(value - std::floor(value / length) * length, 0.0f, length);
}

// Swings between 0 and length.
inline float PingPong(float value, float length) { return length - std::fabs(Repeat(value, length * 2) - length); }

// The shortest way from one angle to another: above -180, up to 180.
inline float DeltaAngle(float from, float to) {
    const float way = Repeat(to - from, 360);
    return way > 180 ? way - 360 : way;
}
inline float LerpAngle(float a, float b, float t) { return a + DeltaAngle(a, b) * Clamp01(t); }
inline float MoveTowardsAngle(float current, float target, float maxStep) {
    const float way = DeltaAngle(current, target);
    return std::fabs(way) <= maxStep ? target : MoveTowards(current, current + way, maxStep);
}
