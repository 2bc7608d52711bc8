#pragma once

#include "core/easing/EasingFunctions.h"
#include "platform/math/AnimationCurve.h"
#include "platform/scene/Routine.h"

namespace Kavrin::Util::Routines {

// Goes from 0 to 1, with both ends told, and ends there. What is set counts from the next step on.
class AnimationRoutineBase : public RoutineObject {
public:
    float duration = 1; // seconds, above 0
    Easing::EaseFunction easingFunction = Easing::EasingFunctions::Linear;
    bool ignoreTimeScale = false;

    bool Step() override;

protected:
    AnimationRoutineBase();

    virtual void OnTick(float progress) = 0;

private:
    float currentTime;
};

class AnimationRoutine final : public AnimationRoutineBase {
public:
    AnimationRoutine() = default;
    AnimationRoutine(Callback<void(float)> updateCallback, Easing::EaseFunction easingFunction, float duration);
    AnimationRoutine(Callback<void(float)> updateCallback, float duration);
    // Along the curve from time 0 on, for as long as its keys span.
    AnimationRoutine(Callback<void(float)> updateCallback, const AnimationCurve& curve);

    Callback<void(float)> updateCallback;

protected:
    void OnTick(float progress) override;
};

} // namespace Kavrin::Util::Routines
