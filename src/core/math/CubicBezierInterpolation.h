#pragma once

// A cubic Bezier curve from a start to an end. For numbers and vectors; time runs from 0 to 1 and goes on beyond.
namespace Kavrin::Util::BaseLib::CubicBezierInterpolation {

template <class T>
constexpr T Interpolate(const T& start, const T& control1, const T& control2, const T& end, float time) {
    const float rest = 1 - time;
    return start * (rest * rest * rest) + control1 * (3 * rest * rest * time) + control2 * (3 * rest * time * time) +
           end * (time * time * time);
}

template <class T>
constexpr T Velocity(const T& start, const T& control1, const T& control2, const T& end, float time) {
    const T cube = control1 * 3 - start - control2 * 3 + end;
    const T square = start - control1 * 2 + control2;
    return (cube * (time * time) + square * (2 * time) + (control1 - start)) * 3;
}

template <class T>
constexpr T Acceleration(const T& start, const T& control1, const T& control2, const T& end, float time) {
    const T cube = control1 * 3 - start - control2 * 3 + end;
    const T square = start - control1 * 2 + control2;
    return (square + cube * time) * 6;
}

// Level at both ends.
constexpr float SmoothInterpolation(float start, float end, float time) {
    const float rest = 1 - time;
    return end * time * time * (3 - 2 * time) + (2 * time + 1) * rest * rest * start;
}

} // namespace Kavrin::Util::BaseLib::CubicBezierInterpolation
