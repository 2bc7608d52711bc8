#pragma once

// A stretch of a uniform cubic B-spline, which comes near its control values without passing through them. For numbers
// and vectors; time runs from 0 to 1 and goes on beyond.
namespace Kavrin::Util::BaseLib::BSplineInterpolation {

template <class T>
constexpr T Interpolate(const T& P0, const T& P1, const T& P2, const T& P3, float time) {
    const float t = time;
    const float rest = 1 - t;
    return P0 * (rest * rest * rest / 6) + P1 * ((4 - 6 * t * t + 3 * t * t * t) / 6) +
           P2 * ((1 + 3 * t + 3 * t * t - 3 * t * t * t) / 6) + P3 * (t * t * t / 6);
}

template <class T>
constexpr T Velocity(const T& P0, const T& P1, const T& P2, const T& P3, float time) {
    const float t = time;
    return P0 * (-(1 - t) * (1 - t) / 2) + P1 * ((9 * t * t - 12 * t) / 6) + P2 * ((3 + 6 * t - 9 * t * t) / 6) +
           P3 * (t * t / 2);
}

template <class T>
constexpr T Acceleration(const T& P0, const T& P1, const T& P2, const T& P3, float time) {
    return P0 * (1 - time) + P1 * ((18 * time - 12) / 6) + P2 * ((6 - 18 * time) / 6) + P3 * time;
}

} // namespace Kavrin::Util::BaseLib::BSplineInterpolation
