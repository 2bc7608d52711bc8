/*
 * Adds up frame time, turns it into a progress from 0 to 1, eases that and hands it to OnTick,
 * which passes it on to the callback. The shorter constructors fill in a linear easing or one read
 * from a curve, and end in the full one.
 */
#include "engine/routines/AnimationRoutine.h"

#include "core/math/FloatExtensions.h"
#include "engine/extensions/AnimationCurveExtensions.h"
#include "platform/scene/Time.h"

namespace Kavrin::Util::Routines {

using EngineLib::AnimationCurveExtensions::Duration;
using EngineLib::AnimationCurveExtensions::EvaluatePercent;

// The first step comes at 0.
AnimationRoutineBase::AnimationRoutineBase() : currentTime(-Time::Delta()) {}

bool AnimationRoutineBase::Step() {
    currentTime += ignoreTimeScale ? Time::UnscaledDelta() : Time::Delta();
    // Capped, so a late frame doesn't overshoot: with a duration of 2, a time of 2.1 gives 1 and
    // not 1.05.
    const float progress = std::min(currentTime / duration, 1.0f);
    OnTick(easingFunction(progress));
    // Checked after the tick, so the end value is told before the routine stops.
    return !BaseLib::FloatExtensions::Approximately(progress, 1);
}

AnimationRoutine::AnimationRoutine(Callback<void(float)> updateCallback, Easing::EaseFunction easingFunction,
                                   float duration)
    : updateCallback(std::move(updateCallback)) {
    this->easingFunction = std::move(easingFunction);
    this->duration = duration;
}

AnimationRoutine::AnimationRoutine(Callback<void(float)> updateCallback, float duration)
    : AnimationRoutine(std::move(updateCallback), Easing::EasingFunctions::Linear, duration) {}

// The curve is captured by copy, as the routine may outlive the argument.
AnimationRoutine::AnimationRoutine(Callback<void(float)> updateCallback, const AnimationCurve& curve)
    : AnimationRoutine(std::move(updateCallback),
                       Bind([curve](float progress) { return EvaluatePercent(curve, progress); }), Duration(curve)) {}

void AnimationRoutine::OnTick(float progress) {
    if (updateCallback)
        updateCallback(progress);
}

} // namespace Kavrin::Util::Routines
