#pragma once

// A stretch of a uniform Catmull-Rom curve, which passes through its two middle values. For numbers and vectors; time
// runs from 0 to 1 and goes on beyond.
namespace Kavrin::Util::BaseLib::CatmullRomInterpolation {

template <class T>
constexpr T Interpolate(const T& control0, const T& control1, const T& control2, const T& control3, float time) {
    const T linear = control2 - control0;
    const T square = control0 * 2 - control1 * 5 + control2 * 4 - control3;
    const T cube = control1 * 3 - control0 - control2 * 3 + control3;
    return (control1 * 2 + linear * time + square * (time * time) + cube * (time * time * time)) * 0.5f;
}

template <class T>
constexpr T Velocity(const T& control0, const T& control1, const T& control2, const T& control3, float time) {
    const T linear = control2 - control0;
    const T square = control0 * 2 - control1 * 5 + control2 * 4 - control3;
    const T cube = control1 * 3 - control0 - control2 * 3 + control3;
    return (linear + square * (2 * time) + cube * (3 * time * time)) * 0.5f;
}

template <class T>
constexpr T Acceleration(const T& control0, const T& control1, const T& control2, const T& control3, float time) {
    const T square = control0 * 2 - control1 * 5 + control2 * 4 - control3;
    const T cube = control1 * 3 - control0 - control2 * 3 + control3;
    return (square * 2 + cube * (6 * time)) * 0.5f;
}

} // namespace Kavrin::Util::BaseLib::CatmullRomInterpolation
