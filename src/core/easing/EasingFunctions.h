#pragma once

#include "core/easing/EasingFunction.h"

#include <algorithm>
#include <string_view>
#include <vector>

namespace Kavrin::Util::Easing {

// The shapes that all animations of the game use.
struct EasingFunctions {
    static const EaseFunction Linear;
    static const EaseFunction LinearInOut; // To 0.5 and back.
    static const EaseInOutFunction Sine;
    static const EaseInOutFunction Quadratic;
    static const EaseInOutFunction Cubic;
    static const EaseInOutFunction Quartic;
    static const EaseFunction Liner010; // To 1 and back.
    static const EaseFunction EaseInSine;
    static const EaseFunction EaseOutSine;
    static const EaseFunction EaseInOutSine;
    static const EaseFunction EaseOutQuadratic;
    static const EaseFunction BallisticCurve; // To 1 and back, like a throw.
    static const EaseFunction EaseOutCubic;
    static const EaseFunction EaseOutQuartic;
    static const EaseFunction EaseInQuartic;
    static const EaseFunction EaseInElastic;
    static const EaseFunction EaseOutElastic;
    static const EaseFunction BounceInFunction;
    static const EaseFunction BounceOutFunction;
    static const EaseFunction NoNoFunction; // Shakes its head.
    static const EaseFunction RotateNoNoFunction;
    static const EaseFunction EaseOutBack;
    static const EaseFunction EaseInBack;
    static const EaseFunction EaseOutIn; // Fast at both ends.
    static const EaseFunction EaseOutExpo;

    static constexpr float PIhalf = 1.5707964f;
    static constexpr float PI2 = 6.2831855f;

    // None when there is no such name.
    static EaseFunction Get(std::string_view name);
    // A name that is taken is refused.
    static void AddMapping(std::string name, EaseFunction function);

    struct Mapping {
        std::string name;
        EaseFunction function;
    };
    // In the order in which they were added.
    static const std::vector<Mapping>& All();
};

} // namespace Kavrin::Util::Easing
