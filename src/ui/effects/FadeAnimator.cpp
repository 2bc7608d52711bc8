/*
 * Moves a component's alpha to 0 or 1 and keeps the running fade of each component in a static
 * map. Fade refuses a repeat of the fade that plays, stops an opposite one and goes on from the
 * alpha it finds. A second map holds the values FadeAndSet has scheduled, by which it recognises a
 * repeated request.
 */
#include "ui/effects/FadeAnimator.h"

#include "core/easing/EasingFunctions.h"
#include "core/math/MathUtil.h"
#include "engine/frame/MainThreadInvoker.h"

#include <unordered_map>

using Kavrin::Util::EngineLib::MainThreadInvoker;
using Kavrin::Util::EngineLib::NAnimation;
namespace MathUtil = Kavrin::Util::BaseLib::MathUtil;

namespace {

struct AnimationData {
    // Tells a repeat of the running fade from its opposite.
    bool IsFadeIn;
    Ptr<NAnimation> Animation;
};

template <class T>
using ByComponent = std::unordered_map<Ref<NComponent>, T, std::hash<Ref<NComponent>>, std::equal_to<Ref<NComponent>>>;

ByComponent<AnimationData>& AllAnimationsData() {
    // Never deleted, so the map can still be used while other statics are destroyed at exit.
    static auto& data = *new ByComponent<AnimationData>;
    return data;
}

ByComponent<Ptr<FadeAnimator::ScheduledValue>>& FadeAndSetScheduledValues() {
    static auto& values = *new ByComponent<Ptr<FadeAnimator::ScheduledValue>>;
    return values;
}

// Components that went while they faded left theirs behind.
template <class T>
void Prune(ByComponent<T>& entries) {
    std::erase_if(entries, [](const auto& entry) { return !entry.first; });
}

const AnimationData* FindPlaying(const Ref<NComponent>& component) {
    const auto found = AllAnimationsData().find(component);
    // An entry can outlast its animation, so being in the map isn't enough. The pointer leads into
    // the map and holds only until that entry is erased.
    return found != AllAnimationsData().end() && found->second.Animation->IsPlaying() ? &found->second : nullptr;
}

} // namespace

bool FadeAnimator::Fade(const Ref<NComponent>& component, bool fadeIn, float duration, float delay, Action callback) {
    if (!component)
        return false;
    if (const AnimationData* const playing = FindPlaying(component); playing && playing->IsFadeIn == fadeIn)
        return false;
    // An opposite fade ends here where it stands, and its alpha becomes the start below.
    StopFading(component);

    const float target = fadeIn ? 1 : 0;
    const float start = component->Alpha();
    // At the target already: the callback runs at once, yet the result is false because no fade
    // began.
    if (MathUtil::Approximately(start, target)) {
        if (callback)
            callback();
        return false;
    }
    // The time shrinks with the way left: from 0.75 to 1 with a duration of 0.4 it takes 0.1
    // seconds.
    const Ptr<NAnimation> animation = component->AddAnimation(
        Callback<void(float)>(Bind<&NComponent::SetAlpha>(component)), EasingFunctionToUse(fadeIn), start, target,
        std::abs(start - target) * duration, 0.0f, delay, NComponent::AnimationType::Once, Bind([component, callback] {
            // Erased before the callback runs, because the callback may begin a new fade of this
            // component, whose entry would otherwise be lost.
            AllAnimationsData().erase(component);
            if (callback)
                callback();
        }));
    // A fade that has ended by now isn't recorded, as no end callback would come to remove it.
    if (animation && animation->IsPlaying()) {
        Prune(AllAnimationsData());
        AllAnimationsData()[component] = {fadeIn, animation};
    }
    return true;
}

bool FadeAnimator::FadeIn(const Ref<NComponent>& component, float duration, float delay, Action callback) {
    return Fade(component, true, duration, delay, std::move(callback));
}

bool FadeAnimator::FadeOut(const Ref<NComponent>& component, float duration, float delay, Action callback) {
    return Fade(component, false, duration, delay, std::move(callback));
}

void FadeAnimator::FadeInDelayed(const Ref<NComponent>& component, float duration, float delay, Action callback) {
    // All of Fade's checks are made at the next update, against the state of that moment, and its
    // result is dropped.
    MainThreadInvoker::InvokeOnNextUpdate([=] { FadeIn(component, duration, delay, callback); });
}

void FadeAnimator::FadeOutDelayed(const Ref<NComponent>& component, float duration, float delay, Action callback) {
    MainThreadInvoker::InvokeOnNextUpdate([=] { FadeOut(component, duration, delay, callback); });
}

bool FadeAnimator::IsFading(const Ref<NComponent>& component) {
    return FindPlaying(component) != nullptr;
}

bool FadeAnimator::IsFadingIn(const Ref<NComponent>& component) {
    const AnimationData* const playing = FindPlaying(component);
    return playing && playing->IsFadeIn;
}

bool FadeAnimator::IsFadingOut(const Ref<NComponent>& component) {
    const AnimationData* const playing = FindPlaying(component);
    return playing && !playing->IsFadeIn;
}

void FadeAnimator::StopFading(const Ref<NComponent>& component) {
    const auto found = AllAnimationsData().find(component);
    if (found == AllAnimationsData().end())
        return;
    // This copy keeps the animation alive once its entry is gone. Erasing comes first, so nothing
    // that runs during Stop finds the old entry.
    const Ptr<NAnimation> animation = found->second.Animation;
    AllAnimationsData().erase(found);
    if (animation->IsPlaying())
        animation->Stop(true);
}

Kavrin::Util::Easing::EaseFunction FadeAnimator::EasingFunctionToUse(bool forFadeIn) {
    using Kavrin::Util::Easing::EasingFunctions;
    // Fading in starts fast and slows down; fading out starts slowly and speeds up.
    return forFadeIn ? EasingFunctions::EaseOutSine : EasingFunctions::EaseInSine;
}

const Ptr<FadeAnimator::ScheduledValue>& FadeAnimator::GetScheduledValue(const Ref<NComponent>& component) {
    // The result is a reference, so even "nothing scheduled" needs an object that outlives the
    // call.
    static const Ptr<ScheduledValue> none;
    const auto found = FadeAndSetScheduledValues().find(component);
    return found != FadeAndSetScheduledValues().end() ? found->second : none;
}

void FadeAnimator::SetScheduledValue(const Ref<NComponent>& component, Ptr<ScheduledValue> value) {
    Prune(FadeAndSetScheduledValues());
    // Null removes the entry; FadeAndSet does so at its end, before the caller's callback.
    if (value)
        FadeAndSetScheduledValues()[component] = std::move(value);
    else
        FadeAndSetScheduledValues().erase(component);
}
