/*
 * Ties subscriptions, timers and tweens to the life of a component. Whatever is started through it
 * passes through an Own overload or the SafeSubscriber, which remember it until HandleRelease ends
 * it all. The many animation helpers only rearrange their arguments and end up in AddAnimation, so
 * ownership is settled in one place. Finished timers and tweens are swept out when new ones are
 * added, not when they end.
 */
#include "engine/components/BehaviourProxy.h"

#include "core/extensions/SortUtil.h"
#include "engine/extensions/AnimationCurveExtensions.h"
#include "engine/extensions/SceneObjectExtensions.h"
#include "engine/frame/MainThreadInvoker.h"
#include "engine/routines/RoutineFlag.h"

namespace Kavrin::Util::EngineLib {

DESCRIBE(BehaviourProxy) {
    type.Base<Component>();
}

DESCRIBE(BehaviourProxyEventDispatcher) {
    type.Base<BehaviourProxy>();
}

void BehaviourProxy::HandleDestroy() {
    // The qualified name bypasses virtual dispatch, so a subclass's override of HandleRelease
    // doesn't run from here.
    BehaviourProxy::HandleRelease();
}

// A second run finds nothing left to end unless something was added in between, so release
// followed by destruction is fine.
void BehaviourProxy::HandleRelease() {
    UnsubscribeAll();
    StopAllAnimations(SkipAllAnimationsCallbackOnDestroy());
    StopAllTimers();
}

// The dispatcher goes last: an animation callback that runs during the cleanup can still reach the
// subscribers. Dropped first, it would be made anew, and empty, by the next Dispatch.
void BehaviourProxyEventDispatcher::HandleDestroy() {
    BehaviourProxy::HandleDestroy();
    DropEventDispatcher();
}

EventManagement::SafeSubscriber& BehaviourProxy::GetSafeSubscriber() {
    if (!safeSubscriber)
        safeSubscriber = std::make_unique<EventManagement::SafeSubscriber>();
    return *safeSubscriber;
}

void BehaviourProxy::SafeSubscribe(const Ref<IEventDispatcher>& source, EventType type,
                                   EventManagement::EventManager::GenericEventListener handler) {
    GetSafeSubscriber().SafeSubscribe(source, type, std::move(handler));
}

void BehaviourProxy::SafeSubscribe(const Ref<IEventDispatcher>& source, EventType type, Action handler) {
    GetSafeSubscriber().SafeSubscribe(source, type, std::move(handler));
}

void BehaviourProxy::UnsubscribeAll() {
    // Moving the subscriber out first leaves the member null, so a later SafeSubscribe starts with
    // a new one.
    if (const auto subscriber = std::move(safeSubscriber))
        subscriber->UnsubscribeAll();
}

Ptr<NTimer::ITimerInfo> BehaviourProxy::InvokeAfterSeconds(double seconds, Action action) {
    return Own(NTimer::Start(seconds, std::move(action)));
}

Ptr<NTimer::ITimerInfo> BehaviourProxy::Repeat(double seconds, Action action) {
    return Own(NTimer::Repeat(seconds, std::move(action)));
}

void BehaviourProxy::StopAllTimers() {
    // The list is emptied before the loop, so code that runs during Terminate may add timers
    // without disturbing the iteration. Such new timers keep running.
    for (const Ptr<NTimer::ITimerInfo>& timer : std::exchange(timers, {}))
        timer->Terminate(false);
}

Ptr<NTimer::ITimerInfo> BehaviourProxy::Own(Ptr<NTimer::ITimerInfo> timer) {
    // Sweeping here keeps the list from growing in components that start timers again and again.
    // It calls IsAlive on each entry, so a null timer must not get in.
    std::erase_if(timers, [](const Ptr<NTimer::ITimerInfo>& owned) { return !owned->IsAlive(); });
    return timers.emplace_back(std::move(timer));
}

Ptr<NAnimation> BehaviourProxy::Own(Ptr<NAnimation> animation) {
    HasActiveAnimations(); // drops those that are over
    // A null animation is handed back but not stored, because the sweep dereferences each entry.
    if (animation)
        animations.push_back(animation);
    return animation;
}

bool BehaviourProxy::HasActiveAnimations() {
    std::erase_if(animations, [](const Ptr<NAnimation>& owned) { return !owned->IsPlaying(); });
    return !animations.empty();
}

void BehaviourProxy::StopAllAnimations(bool skipCallback) {
    for (const Ptr<NAnimation>& animation : std::exchange(animations, {}))
        animation->Stop(skipCallback);
}

void BehaviourProxy::AddAnimationDelayed(Callback<void(float)> setter, EaseFunction easing, float start, float end,
                                         float iterationDuration, float duration, float delay, AnimationType type,
                                         Action callback, Action onStart) {
    // The lambda copies its arguments, as the caller's are gone by the next update. Until then no
    // tween exists: there is none to return, and StopAllAnimations can't find it.
    MainThreadInvoker::InvokeOnNextUpdate(Bind(this, [=, this] {
        AddAnimation(setter, easing, start, end, iterationDuration, duration, delay, type, callback, onStart);
    }));
}

Ptr<NAnimation> BehaviourProxy::AddAnimation01(Callback<void(float)> setter, EaseFunction easing,
                                               float iterationDuration, float delay, float duration, AnimationType type,
                                               Action callback, Action onStart) {
    // Delay and duration change places here: this method takes the delay first, AddAnimation the
    // duration. Both are floats, so the compiler won't notice a mix-up.
    return AddAnimation(std::move(setter), std::move(easing), 0.0f, 1.0f, iterationDuration, duration, delay, type,
                        std::move(callback), std::move(onStart));
}

Ptr<NAnimation> BehaviourProxy::AddAnimation01(Callback<void(float)> setter, float iterationDuration, float delay,
                                               float duration, AnimationType type, Action callback, Action onStart) {
    return AddAnimation01(std::move(setter), Easing::EasingFunctions::Linear, iterationDuration, delay, duration, type,
                          std::move(callback), std::move(onStart));
}

Ptr<NAnimation> BehaviourProxy::AddAnimation010(Callback<void(float)> setter, float iterationDuration, Action callback,
                                                Action onStart, float delay, float duration, AnimationType type) {
    // The way back lies in the easing alone; the tween itself still runs from 0 to 1.
    return AddAnimation01(std::move(setter), Easing::EasingFunctions::Liner010, iterationDuration, delay, duration, type,
                          std::move(callback), std::move(onStart));
}

Ptr<NAnimation> BehaviourProxy::Loop01(Callback<void(float)> setter, float iterationDuration, float delay,
                                       float duration, Action callback, Action onStart) {
    return AddAnimation01(std::move(setter), Easing::EasingFunctions::Linear, iterationDuration, delay, duration,
                          AnimationType::Loop, std::move(callback), std::move(onStart));
}

Ptr<NAnimation> BehaviourProxy::AddAnimation(Callback<void(float)> setter, const AnimationCurve& curve, Action callback,
                                             Action onStart) {
    const float start = AnimationCurveExtensions::StartTime(curve);
    const float duration = AnimationCurveExtensions::Duration(curve);
    // Progress is mapped onto the curve's own time. With keys from 0.5 to 2, start is 0.5 and
    // duration 1.5, so progress 0 reads the curve at 0.5 and progress 1 at 2. The lambda holds a
    // copy of the curve, so the caller's needn't outlive the tween.
    const auto evaluate = Bind([=](float progress) { return curve.Evaluate(start + progress * duration); });
    // The start time doubles as the delay: a curve whose first key is at 0.5 waits that long
    // before it moves.
    return AddAnimation01(std::move(setter), evaluate, duration, start, duration, AnimationType::Once,
                          std::move(callback), std::move(onStart));
}

Ptr<NAnimation> BehaviourProxy::AddAnimationLoop(Callback<void(float)> setter, const AnimationCurve& curve,
                                                 Action callback, Action onStart) {
    const auto evaluate =
        Bind([=](float progress) { return AnimationCurveExtensions::EvaluatePercent(curve, progress); });
    // Unlike the single run, a loop has no delay, whatever the time of the first key.
    return AddAnimation01(std::move(setter), evaluate, AnimationCurveExtensions::Duration(curve), 0, 0,
                          AnimationType::Loop, std::move(callback), std::move(onStart));
}

// Takes the source by value, because a reference could dangle while the routine is suspended. It
// must be set when the routine begins.
Routine BehaviourProxy::WaitForEvent(Ref<IEventDispatcher> source, EventType type) {
    const auto flag = MakePtr<RoutineFlag>();
    // Kept in a variable because Unsubscribe needs the same listener that was subscribed.
    const auto signal = Bind<&RoutineFlag::Signal>(flag);
    source->Subscribe(type, signal);
    co_yield flag;
    // The source may have been destroyed during the wait, so it is tested again.
    if (source)
        source->Unsubscribe(type, signal);
}

Ref<SceneObject> BehaviourProxy::ParentSceneObject() const {
    return SceneObjectExtensions::ParentSceneObject(&GetSceneObject());
}

std::vector<Ref<Component>> BehaviourProxy::FindObjectsOfType(const Type& type) {
    // The type is known only at run time, so this collects every component and then filters. Where
    // it is known at compile time, the template asks for it directly.
    std::vector<Ref<Component>> found = FindAll<Component>();
    std::erase_if(found, [&type](const Ref<Component>& component) { return !RuntimeTypeOf(*component).DerivesFrom(type); });
    return found;
}

std::optional<int> BehaviourProxy::CompareForNull(const Ref<BehaviourProxy>& x, const Ref<BehaviourProxy>& y) {
    return BaseLib::SortUtil::CompareForNull(x, y);
}

} // namespace Kavrin::Util::EngineLib
