/*
 * Evaluates an animation's shape with its own curve or with a named easing function, which is
 * looked up on first use and then kept.
 */
#include "core/easing/NAnimationCurve.h"

#include "core/easing/EasingFunctions.h"

namespace Kavrin::Util::Easing {

DESCRIBE(NAnimationCurve) {
    type.PrivateField("isUsingFunction", &NAnimationCurve::isUsingFunction)
        PRIVATE_FIELDS(NAnimationCurve, curve, functionName);
}

float NAnimationCurve::Evaluete(float t) const { return isUsingFunction ? Function()(t) : curve.Evaluate(t); }

const EaseFunction& NAnimationCurve::Function() const {
    // A failed lookup is not remembered, so a function that is added later is still found.
    if (!function)
        function = EasingFunctions::Get(functionName);
    return function;
}

void NAnimationCurve::SetFunctionName(std::string value) {
    functionName = std::move(value);
    function = nullptr;
}

} // namespace Kavrin::Util::Easing
