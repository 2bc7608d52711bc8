#pragma once

#include "engine/tweens/NAnimator.h"

#include <algorithm>
#include <vector>

namespace Kavrin::Util::EngineLib {

// One tween for many setters, which all show the same value at the same moment however late they joined. It begins with
// the first and ends when the last one leaves. For int, float, Vector3 and Color; the owner keeps it as long as it's to
// run.
template <class T>
class SynchronizerAnimation : public NAnimation {
public:
    using Setter = Callback<void(std::conditional_t<std::is_arithmetic_v<T>, T, const T&>)>;
    using AnimationType = NAnimator::AnimationType;

    class MinionAnimation;

    // The numbers are those of NAnimator.
    SynchronizerAnimation(Easing::EaseFunction easing, T startValue, T endValue, float iterationDuration, float duration,
                          float timeToStart, AnimationType type)
        : easing(std::move(easing)), startValue(std::move(startValue)), endValue(std::move(endValue)),
          iterationDuration(iterationDuration), duration(duration), timeToStart(timeToStart), type(type) {}

    // A setter that has joined already keeps its animation and callback.
    Ptr<NAnimation> AddAnimation(Setter setter, Callback<void()> callback = nullptr) {
        auto found = std::find_if(minions.begin(), minions.end(), [&setter](const Ptr<MinionAnimation>& minion) {
            return minion->GetSetter() == setter;
        });
        if (found == minions.end())
            found = minions.insert(found, MakePtr<MinionAnimation>(*this, std::move(setter), std::move(callback)));
        const Ptr<NAnimation> joined = *found;
        if (!IsPlaying())
            Start();
        return joined;
    }

    void Stop(bool skipCallback = false) override {
        if (!mainAnimation)
            return;
        globallySkipCallback = skipCallback;
        mainAnimation->Stop(false);
    }
    void Finish() override {
        if (mainAnimation)
            mainAnimation->Finish();
    }
    bool IsPlaying() const override { return mainAnimation && mainAnimation->IsPlaying(); }
    bool IterationFinished() const override { return mainAnimation && mainAnimation->IterationFinished(); }

    const Lifetime& GetLifetime() const { return lifetime; }

private:
    void Start() {
        globallySkipCallback = false;
        const Setter setter = Bind<&SynchronizerAnimation::Set>(this);
        const Callback<void()> callback = Bind<&SynchronizerAnimation::End>(this);
        const auto add = [&](auto addAnimation) {
            mainAnimation = addAnimation(setter, easing, startValue, endValue, iterationDuration, duration, timeToStart,
                                         type, callback);
        };
        if constexpr (std::is_same_v<T, int>)
            add([](const auto&... arguments) { return NAnimator::AddAnimationInt(arguments...); });
        else if constexpr (std::is_same_v<T, float> || std::is_same_v<T, Vector3> || std::is_same_v<T, Color>)
            add([](const auto&... arguments) { return NAnimator::AddAnimation(arguments...); });
        else
            throw ArgumentException("SynchronizerAnimation used with unsupported animation parameter type: " +
                                    TypeOf<T>().FullName());
    }

    // Members may join or leave in what is called here.

    void Set(std::conditional_t<std::is_arithmetic_v<T>, T, const T&> value) {
        for (const Ptr<MinionAnimation>& minion : std::vector(minions)) {
            if (minion->IsFinishing() && IterationFinished()) {
                minion->Stop(false);
                minion->CallSetter(type == AnimationType::PingPong ? startValue : endValue);
            } else if (!minion->IsStopped()) {
                minion->CallSetter(value);
            }
            if (minion->IsStopped())
                Release(minion);
        }
    }

    void End() {
        for (const Ptr<MinionAnimation>& minion : std::vector(minions))
            Release(minion);
    }

    void Release(const Ptr<MinionAnimation>& minion) {
        if (std::erase(minions, minion) == 0)
            return;
        minion->Leave();
        const bool skipCallback = globallySkipCallback;
        if (minions.empty() && IsPlaying())
            mainAnimation->Stop(false);
        if (!skipCallback)
            minion->CallCallbackIfNeeded();
    }

    const Easing::EaseFunction easing;
    const T startValue;
    const T endValue;
    const float iterationDuration;
    const float duration;
    const float timeToStart;
    const AnimationType type;
    std::vector<Ptr<MinionAnimation>> minions; // in the order in which they joined
    Ptr<NAnimation> mainAnimation;
    bool globallySkipCallback = false;
    Lifetime lifetime;
};

// One setter's part in it.
template <class T>
class SynchronizerAnimation<T>::MinionAnimation final : public NAnimation {
public:
    MinionAnimation(SynchronizerAnimation& synchronizer, Setter setter, Callback<void()> callback)
        : synchronizer(&synchronizer), setter(std::move(setter)), callback(std::move(callback)) {}

    void Stop(bool skipCallback = false) override {
        isStopped = true;
        this->skipCallback = skipCallback;
    }
    void Finish() override { isFinishing = true; }
    bool IsPlaying() const override { return synchronizer && synchronizer->IsPlaying() && !isStopped; }
    bool IterationFinished() const override { return synchronizer && synchronizer->IterationFinished(); }

    const Setter& GetSetter() const { return setter; }

private:
    friend class SynchronizerAnimation;

    bool IsStopped() const { return isStopped; }
    bool IsFinishing() const { return isFinishing && !isStopped; }
    void Leave() { synchronizer = nullptr; }

    void CallSetter(const T& value) {
        try {
            setter(value);
        } catch (...) {
            Stop(false);
            NAnimator::HandleException("setter");
        }
        if (setter.IsTargetGone())
            Stop(false);
    }
    void CallCallbackIfNeeded() const {
        if (!callback || skipCallback)
            return;
        try {
            callback();
        } catch (...) {
            NAnimator::HandleException("callback");
        }
    }

    Ref<SynchronizerAnimation> synchronizer; // none once it has left
    const Setter setter;
    const Callback<void()> callback;
    bool isStopped = false;
    bool skipCallback = false;
    bool isFinishing = false;
};

} // namespace Kavrin::Util::EngineLib
