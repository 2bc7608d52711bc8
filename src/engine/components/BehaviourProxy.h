#pragma once

#include "core/events/SafeSubscriber.h"
#include "engine/components/EventSource.h"
#include "engine/timers/NTimer.h"
#include "engine/tweens/NAnimator.h"
#include "platform/math/AnimationCurve.h"
#include "platform/scene/SceneObject.h"

#include <memory>
#include <optional>

namespace Kavrin::Util::EngineLib {

// Base of nearly all components of the game. What they subscribe to, time and animate through it ends with them.
class BehaviourProxy : public Component {
public:
    using Action = Callback<void()>;
    using EaseFunction = Easing::EaseFunction;
    using AnimationType = NAnimator::AnimationType;
    using EventType = EventManagement::EventManager::EventType;
    using IEventDispatcher = EventManagement::IEventDispatcher;

    // (event source, event type, handler), (delegate, handler) or (ordered delegate, order, handler).
    void SafeSubscribe(const Ref<IEventDispatcher>& source, EventType type,
                       EventManagement::EventManager::GenericEventListener handler);
    void SafeSubscribe(const Ref<IEventDispatcher>& source, EventType type, Action handler);
    template <class... T>
    void SafeSubscribe(BaseLib::INDelegate<T...>& delegate, std::type_identity_t<Callback<void(T...)>> handler) {
        GetSafeSubscriber().SafeSubscribe(delegate, std::move(handler));
    }
    template <class... T>
    void SafeSubscribe(BaseLib::INOrderedDelegate<T...>& delegate, int order,
                       std::type_identity_t<Callback<void(T...)>> handler) {
        GetSafeSubscriber().SafeSubscribe(delegate, order, std::move(handler));
    }
    void UnsubscribeAll();

    Ptr<NTimer::ITimerInfo> InvokeAfterSeconds(double seconds, Action action);
    Ptr<NTimer::ITimerInfo> Repeat(double seconds, Action action);
    void StopAllTimers();

    // The arguments are those of NAnimator.
    template <class... Arguments>
        requires requires(Arguments&&... arguments) { NAnimator::AddAnimation(std::forward<Arguments>(arguments)...); }
    Ptr<NAnimation> AddAnimation(Arguments&&... arguments) {
        return Own(NAnimator::AddAnimation(std::forward<Arguments>(arguments)...));
    }
    template <class... Arguments>
    Ptr<NAnimation> AddRotationAnimation(Arguments&&... arguments) {
        return Own(NAnimator::AddRotationAnimation(std::forward<Arguments>(arguments)...));
    }
    // Begins at the next update.
    void AddAnimationDelayed(Callback<void(float)> setter, EaseFunction easing, float start, float end,
                             float iterationDuration, float duration = 0, float delay = 0,
                             AnimationType type = AnimationType::Once, Action callback = nullptr,
                             Action onStart = nullptr);
    // From 0 to 1.
    Ptr<NAnimation> AddAnimation01(Callback<void(float)> setter, EaseFunction easing, float iterationDuration,
                                   float delay = 0, float duration = 0, AnimationType type = AnimationType::Once,
                                   Action callback = nullptr, Action onStart = nullptr);
    Ptr<NAnimation> AddAnimation01(Callback<void(float)> setter, float iterationDuration, float delay = 0,
                                   float duration = 0, AnimationType type = AnimationType::Once,
                                   Action callback = nullptr, Action onStart = nullptr);
    // From 0 to 1 and back.
    Ptr<NAnimation> AddAnimation010(Callback<void(float)> setter, float iterationDuration, Action callback = nullptr,
                                    Action onStart = nullptr, float delay = 0, float duration = 0,
                                    AnimationType type = AnimationType::Once);
    Ptr<NAnimation> Loop01(Callback<void(float)> setter, float iterationDuration, float delay = 0, float duration = 0,
                           Action callback = nullptr, Action onStart = nullptr);
    // Along a curve, from its first key to its last; a loop plays the same length from time 0 on.
    Ptr<NAnimation> AddAnimation(Callback<void(float)> setter, const AnimationCurve& curve, Action callback = nullptr,
                                 Action onStart = nullptr);
    Ptr<NAnimation> AddAnimationLoop(Callback<void(float)> setter, const AnimationCurve& curve,
                                     Action callback = nullptr, Action onStart = nullptr);
    void StopAllAnimations(bool skipCallback = false);
    bool HasActiveAnimations();

    // Goes on after the event was dispatched.
    Routine WaitForEvent(Ref<IEventDispatcher> source, EventType type);

    // None at the top.
    Ref<SceneObject> ParentSceneObject() const;

    static Ref<SceneObject> Find(std::string_view path) { return SceneObject::Find(path); }
    // Loaded and active.
    static std::vector<Ref<Component>> FindObjectsOfType(const Type& type);
    template <class T>
    static std::vector<Ref<T>> FindObjectsOfType() {
        return FindAll<T>();
    }
    // Named after T unless it gets a name.
    template <class T>
    static Ref<T> CreateRootSceneObject(const std::string& name = {}) {
        return SceneObject::Create(name.empty() ? SimpleNameOf(FullNameOf<T>()) : name)->template AddComponent<T>();
    }
    // A copy of a scene object, or of a component together with its object.
    template <class T>
    static Ref<T> Instantiate(const T& original, SceneObject* newParent = nullptr) {
        Transform* const parent = newParent ? &newParent->GetTransform() : nullptr;
        if constexpr (std::is_same_v<T, SceneObject>)
            return Clone(original, parent);
        else
            return CloneComponent(original, parent);
    }

    // For sorting: what is gone comes first; no value when both are there.
    static std::optional<int> CompareForNull(const Ref<BehaviourProxy>& x, const Ref<BehaviourProxy>& y);

protected:
    void HandleDestroy() override;
    void HandleRelease() override;
    virtual bool SkipAllAnimationsCallbackOnDestroy() const { return true; }

private:
    EventManagement::SafeSubscriber& GetSafeSubscriber();
    Ptr<NTimer::ITimerInfo> Own(Ptr<NTimer::ITimerInfo> timer);
    Ptr<NAnimation> Own(Ptr<NAnimation> animation);

    std::unique_ptr<EventManagement::SafeSubscriber> safeSubscriber;
    std::vector<Ptr<NTimer::ITimerInfo>> timers;
    std::vector<Ptr<NAnimation>> animations;

    REFLECTED(BehaviourProxy);
};

// The same as an event source: others can subscribe to the component, and its events go on to its parent source.
class BehaviourProxyEventDispatcher : public BehaviourProxy, public EventManagement::EventSource {
public:
    using EventSource::EventType;
    using EventSource::IEventDispatcher;

    const Lifetime& GetLifetime() const override { return Component::GetLifetime(); }

protected:
    void HandleDestroy() override;

    REFLECTED(BehaviourProxyEventDispatcher);
};

} // namespace Kavrin::Util::EngineLib
