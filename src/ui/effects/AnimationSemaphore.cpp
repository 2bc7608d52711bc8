/*
 * Runs fades and animations as routines that yield a semaphore. Each one calls Wait before it
 * starts its animation and Notify when that ends, so several can share one semaphore and be
 * awaited together.
 */
#include "ui/effects/AnimationSemaphore.h"

#include "ui/effects/FadeAnimator.h"

namespace Kavrin::Util::Routines {

// The routines hold this pointer and not a bare this, so the semaphore lives as long as they do.
// It must already be owned by a shared pointer, or shared_from_this throws.
static Ptr<AnimationSemaphore> Share(AnimationSemaphore& semaphore) {
    return std::static_pointer_cast<AnimationSemaphore>(semaphore.shared_from_this());
}

// A refused fade ends at once, or whoever waits would wait for ever.
static Routine Fade(Ptr<AnimationSemaphore> semaphore, bool fadeIn, float duration, float delay,
                    Callback<void()> callback) {
    // Shared with the callback, which may run before Fade has returned. If it has, a refused fade
    // must not notify a second time.
    const auto hasEnded = std::make_shared<bool>(false);
    // Comes before the fade, so that even a callback that runs at once finds its Wait already
    // counted.
    semaphore->Wait();
    const bool began = FadeAnimator::Fade(semaphore->Component, fadeIn, duration, delay, Bind([=] {
                                              *hasEnded = true;
                                              semaphore->Notify();
                                              if (callback)
                                                  callback();
                                          }));
    if (!began && !*hasEnded)
        semaphore->Notify();
    co_yield semaphore;
}

static Routine Animate(Ptr<AnimationSemaphore> semaphore, Callback<void(float)> action, Easing::EaseFunction easing,
                       float iterationDuration, float delay, float duration, NComponent::AnimationType type,
                       Callback<void()> callback) {
    NComponent& component = *semaphore->Component;
    semaphore->Wait();
    component.AddAnimation01(action, easing, iterationDuration, delay, duration, type, Bind([=] {
                                 // The semaphore is released before the caller's callback runs.
                                 semaphore->Notify();
                                 if (callback)
                                     callback();
                             }));
    co_yield semaphore;
}

Routine AnimationSemaphore::FadeIn(float duration, float delay, Action callback) {
    return Fade(Share(*this), true, duration, delay, std::move(callback));
}

Routine AnimationSemaphore::FadeOut(float duration, float delay, Action callback) {
    return Fade(Share(*this), false, duration, delay, std::move(callback));
}

Routine AnimationSemaphore::AddAnimation01(Callback<void(float)> action, Easing::EaseFunction easingFunction,
                                           float iterationDuration, float delay, float duration,
                                           NComponent::AnimationType animationType, Action callback) {
    return Animate(Share(*this), std::move(action), std::move(easingFunction), iterationDuration, delay, duration,
                   animationType, std::move(callback));
}

} // namespace Kavrin::Util::Routines
