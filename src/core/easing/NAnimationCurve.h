#pragma once

#include "core/easing/EasingFunction.h"
#include "platform/base/Reflect.h"
#include "platform/math/AnimationCurve.h"

namespace Kavrin::Util::Easing {

// What a scene file says about the shape of an animation: an easing function by name, or a curve with keys of its own.
class NAnimationCurve {
public:
    float Evaluete(float t) const;

    // None while no function has this name.
    const EaseFunction& Function() const;

    const std::string& FunctionName() const { return functionName; }
    void SetFunctionName(std::string value);
    bool IsUsingFunction() const { return isUsingFunction; }
    void SetIsUsingFunction(bool value) { isUsingFunction = value; }
    const AnimationCurve& Curve() const { return curve; }

private:
    bool isUsingFunction = true;
    AnimationCurve curve;
    std::string functionName = "Linear";
    mutable EaseFunction function;

    REFLECTED(NAnimationCurve);
};

} // namespace Kavrin::Util::Easing
