#pragma once

#include "core/easing/EasingFunction.h"
#include "platform/base/Callback.h"
#include "ui/components/NComponent.h"

#include <functional>

// Fades components in and out, each at most one way at a time. The duration is that of a whole fade: from half way it
// takes half of it. The callback runs at the end, also when the component was there already; it doesn't when the fade is
// refused or another one takes its place.
namespace FadeAnimator {

using Action = Callback<void()>;

// False when nothing began: without a component, while the same fade is under way, and when there is nothing to do.
bool Fade(const Ref<NComponent>& component, bool fadeIn, float duration, float delay = 0, Action callback = nullptr);
bool FadeIn(const Ref<NComponent>& component, float duration, float delay = 0, Action callback = nullptr);
bool FadeOut(const Ref<NComponent>& component, float duration, float delay = 0, Action callback = nullptr);
// At the next update.
void FadeInDelayed(const Ref<NComponent>& component, float duration, float delay = 0, Action callback = nullptr);
void FadeOutDelayed(const Ref<NComponent>& component, float duration, float delay = 0, Action callback = nullptr);

bool IsFading(const Ref<NComponent>& component);
bool IsFadingIn(const Ref<NComponent>& component);
bool IsFadingOut(const Ref<NComponent>& component);
// Where it is, without its callback.
void StopFading(const Ref<NComponent>& component);

Kavrin::Util::Easing::EaseFunction EasingFunctionToUse(bool forFadeIn);

// What FadeAndSet is about to show.
class ScheduledValue {
public:
    virtual ~ScheduledValue() = default;
};
const Ptr<ScheduledValue>& GetScheduledValue(const Ref<NComponent>& component);
void SetScheduledValue(const Ref<NComponent>& component, Ptr<ScheduledValue> value);

// Fades out, changes what the component shows and fades in again. False when it shows the value already, or will.
template <class T>
bool FadeAndSet(const Ref<NComponent>& component, const T& value, std::function<T()> getter,
                std::function<void(const T&)> setter, float fadeOutDuration, float fadeInDuration,
                Action callback = nullptr) {
    struct Scheduled final : ScheduledValue {
        explicit Scheduled(T value) : value(std::move(value)) {}
        T value;
    };
    if (!component)
        return false;
    const auto* const scheduled = dynamic_cast<Scheduled*>(GetScheduledValue(component).Get());
    if (scheduled && IsFading(component) && scheduled->value == value)
        return false;
    const bool isShown = getter() == value;
    if (isShown && !IsFading(component))
        return false;
    StopFading(component);
    SetScheduledValue(component, MakePtr<Scheduled>(value));

    const Action finish = Bind([component, callback] {
        SetScheduledValue(component, nullptr);
        if (callback)
            callback();
    });
    if (isShown) {
        FadeIn(component, fadeInDuration, 0, finish);
        return true;
    }
    FadeOut(component, fadeOutDuration, 0, Bind([=] {
                if (!component)
                    return;
                setter(value);
                FadeIn(component, fadeInDuration, 0, finish);
            }));
    return true;
}

} // namespace FadeAnimator
