#pragma once

#include "platform/base/Reflect.h"
#include "platform/math/AnimationCurve.h"
#include "platform/math/Color.h"

// A stored value and whether it counts: styles and animations override with it what they take over from others.
template <class T>
struct Optional {
    T value{};
    bool isSet = false;

    T Get(const T& defaultValue) const { return isSet ? value : defaultValue; }
    // Set or not.
    operator const T&() const { return value; }

    REFLECT(Optional, value, isSet);
};

enum class FontStyle;

using OptionalBool = Optional<bool>;
using OptionalInt = Optional<int>;
using OptionalFloat = Optional<float>;
using OptionalColor = Optional<Color>;
using OptionalFontStyle = Optional<FontStyle>;

// One that isn't set adds nothing to a blend.
struct OptionalAnimationCurve : Optional<AnimationCurve> {
    OptionalAnimationCurve() = default;
    // Doesn't count until isSet says so.
    explicit OptionalAnimationCurve(AnimationCurve curve) { value = std::move(curve); }

    float Weight() const { return isSet ? 1 : 0; }
    float Blending(float percent) const { return value.Evaluate(percent) * Weight(); }

    static void DescribeOwnType(TypeBuilder<OptionalAnimationCurve>& type) { type.Base<Optional<AnimationCurve>>(); }
};
