/*
 * Animates a component's scale and shifts its position along with it, so that a chosen point stays
 * in place. BounceIn, SlideIn and Pulse pick the easing and type and hand over to Animate, which
 * keeps the running animation of each component in a static map. The position is read once at the
 * beginning and every step is worked out from it, so a move made elsewhere in the meantime is
 * overwritten.
 */
#include "ui/effects/ScalingAnimations.h"

#include "core/easing/EasingFunctions.h"
#include "core/math/MathUtil.h"

#include <unordered_map>

using Kavrin::Util::Easing::EasingFunctions;
using Kavrin::Util::EngineLib::NAnimator;
namespace MathUtil = Kavrin::Util::BaseLib::MathUtil;

namespace {

struct ScalingAnimation {
    Ptr<ScalingAnimations::NAnimation> Animation;
    // Compared with the end scale of a new request to recognise a repeat.
    float EndScale;
};

using Animations =
    std::unordered_map<Ref<NComponent>, ScalingAnimation, std::hash<Ref<NComponent>>, std::equal_to<Ref<NComponent>>>;

Animations& AllAnimations() {
    // Left undeleted, so that it remains valid during static destruction.
    static Animations& animations = *new Animations;
    return animations;
}

void ScaleAround(const Ref<NComponent>& component, const Vector3& start, const Vector3& pivot, float scale) {
    // The animation's setter may be called after the component is gone.
    if (!component)
        return;
    component->GetTransform().SetLocalScale(Vector3::One * scale);
    // The pivot counts y downwards and the local position upwards, hence the minus. A pivot of
    // (50, 20) at scale 0.5 shifts the component by (25, -10); at scale 1 the shift is zero.
    component->GetTransform().SetLocalPosition(start + Vector3{pivot.x, -pivot.y, pivot.z} * (1 - scale));
    component->InvalidatePosition();
}

} // namespace

Ptr<ScalingAnimations::NAnimation> ScalingAnimations::Animate(const Ref<NComponent>& component, const Vector3& pivot,
                                                              EaseFunction easing, float startScale, float endScale,
                                                              float iterationDuration, float duration, float delay,
                                                              AnimationType type, Action callback) {
    if (!component)
        return nullptr;
    // Only the end scale is compared. A request with another pivot, easing or start scale is
    // refused too, and its callback never runs.
    if (const auto found = AllAnimations().find(component);
        found != AllAnimations().end() && found->second.Animation->IsPlaying() &&
        MathUtil::Approximately(found->second.EndScale, endScale))
        return nullptr;
    StopScaling(component);

    const Vector3 start = component->GetTransform().LocalPosition();
    // Set at once, so the start scale already shows while a delay runs.
    ScaleAround(component, start, pivot, startScale);
    const Callback<void(float)> setter =
        Bind([=](float scale) { ScaleAround(component, start, pivot, scale); });
    const Ptr<NAnimation> animation =
        NAnimator::AddAnimation(setter, std::move(easing), startScale, endScale, iterationDuration, duration, delay,
                                type, Bind([component, callback] {
                                    // Removes the entry before the callback runs, so a new scaling
                                    // begun there keeps its own.
                                    StopScaling(component);
                                    if (callback)
                                        callback();
                                }));
    // One that is over by now stays out of the map, since its end callback has already run.
    if (animation && animation->IsPlaying()) {
        std::erase_if(AllAnimations(), [](const auto& entry) { return !entry.first; });
        AllAnimations()[component] = {animation, endScale};
    }
    return animation;
}

Ptr<ScalingAnimations::NAnimation> ScalingAnimations::BounceIn(const Ref<NComponent>& component, float startValue,
                                                               float endValue, float duration, Action callback) {
    // DefaultPivot needs a living component, so the check can't be left to Animate as it is in
    // SlideIn.
    if (!component)
        return nullptr;
    // This easing shoots past the end value and swings back before it settles.
    return Animate(component, DefaultPivot(*component), EasingFunctions::EaseOutElastic, startValue, endValue, duration,
                   duration, 0, AnimationType::Once, std::move(callback));
}

Ptr<ScalingAnimations::NAnimation> ScalingAnimations::SlideIn(const Ref<NComponent>& component, const Vector3& pivot,
                                                              float startValue, float endValue, float duration,
                                                              float delay, Action callback) {
    return Animate(component, pivot, EasingFunctions::EaseInOutSine, startValue, endValue, duration, duration, delay,
                   AnimationType::Once, std::move(callback));
}

Ptr<ScalingAnimations::NAnimation> ScalingAnimations::Pulse(const Ref<NComponent>& component, float startValue,
                                                            float endValue, float iterationDuration, float duration,
                                                            Action callback) {
    if (!component)
        return nullptr;
    // Iteration and total duration are separate here, so the scale can go to and fro several
    // times.
    return Animate(component, DefaultPivot(*component), EasingFunctions::EaseInOutSine, startValue, endValue,
                   iterationDuration, duration, 0, AnimationType::PingPong, std::move(callback));
}

void ScalingAnimations::StopScaling(const Ref<NComponent>& component) {
    const auto found = AllAnimations().find(component);
    if (found == AllAnimations().end())
        return;
    // Held by this copy, the animation can still be stopped after its entry is erased.
    const Ptr<NAnimation> animation = found->second.Animation;
    AllAnimations().erase(found);
    if (animation->IsPlaying())
        animation->Stop(true);
}

Vector3 ScalingAnimations::DefaultPivot(const NComponent& target) {
    // A component 100 wide and 40 high gives (50, 20, 0).
    return Vector3{target.Width(), target.Height(), 0} * 0.5f;
}
