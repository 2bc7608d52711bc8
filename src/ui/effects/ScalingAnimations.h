#pragma once

#include "core/easing/EasingFunction.h"
#include "ui/components/NComponent.h"

// Scales components around a point that stays where it is, each at most one way at a time. Scales are factors of the
// natural size; the point is in pixels from the component's upper left corner, y downwards.
namespace ScalingAnimations {

using Action = Callback<void()>;
using Kavrin::Util::EngineLib::NAnimation;
using AnimationType = NComponent::AnimationType;
using Kavrin::Util::Easing::EaseFunction;

// None without a component, and while it is on its way to the same scale.
Ptr<NAnimation> Animate(const Ref<NComponent>& component, const Vector3& pivot, EaseFunction easing, float startScale,
                        float endScale, float iterationDuration, float duration, float delay, AnimationType type,
                        Action callback = nullptr);
// Springs to its size.
Ptr<NAnimation> BounceIn(const Ref<NComponent>& component, float startValue, float endValue, float duration,
                         Action callback = nullptr);
Ptr<NAnimation> SlideIn(const Ref<NComponent>& component, const Vector3& pivot, float startValue, float endValue,
                        float duration, float delay = 0, Action callback = nullptr);
// There and back again.
Ptr<NAnimation> Pulse(const Ref<NComponent>& component, float startValue, float endValue, float iterationDuration,
                      float duration = 0, Action callback = nullptr);
// Where it is, without its callback.
void StopScaling(const Ref<NComponent>& component);

// The centre.
Vector3 DefaultPivot(const NComponent& target);

} // namespace ScalingAnimations
