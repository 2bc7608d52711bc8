#pragma once

#include "engine/routines/RoutineSemaphore.h"
#include "ui/components/NComponent.h"

namespace Kavrin::Util::Routines {

// Waits for several animations of one component together. Made with MakePtr.
//
//     const auto semaphore = MakePtr<AnimationSemaphore>(title, 0);
//     co_yield semaphore->FadeIn(0.3f);    // and whatever else it counts
class AnimationSemaphore final : public RoutineSemaphore {
public:
    using Action = Callback<void()>;

    AnimationSemaphore(Ref<NComponent> component, int initialCount)
        : RoutineSemaphore(initialCount), Component(std::move(component)) {}

    const Ref<NComponent> Component;

    // Each begins with the routine's first step.
    Routine FadeIn(float duration, float delay = 0, Action callback = nullptr);
    Routine FadeOut(float duration, float delay = 0, Action callback = nullptr);
    Routine AddAnimation01(Callback<void(float)> action, Easing::EaseFunction easingFunction, float iterationDuration,
                           float delay = 0, float duration = 0,
                           NComponent::AnimationType animationType = NComponent::AnimationType::Once,
                           Action callback = nullptr);
};

} // namespace Kavrin::Util::Routines
