/*
 * Steps the running tweens once per frame. The overloads for vectors, colors, directions and whole
 * numbers turn their setter into one of progress from 0 to 1, so a single implementation moves
 * plain floats. Each tween adds to its progress, wraps or mirrors it by type, eases it and calls
 * the setter. Stopping only leaves a mark on the tween; its update then runs the end callback and
 * OnUpdate takes it off the list. All state here is without a lock and belongs to the thread of
 * the updates.
 */
#include "engine/tweens/NAnimator.h"

#include "core/extensions/ActionExtensions.h"
#include "core/logger/NLog.h"
#include "core/math/MathUtil.h"
#include "engine/frame/NEngineEvents.h"
#include "platform/base/Log.h"
#include "platform/math/Quaternion.h"
#include "platform/scene/Time.h"

#include <list>

namespace Kavrin::Util::EngineLib {

namespace {

enum class StopState { DontStop, StopAndExecuteCallback, StopAndSkipCallback };

// A long frame moves a tween by no more than this.
constexpr float LongestStep = 0.1f;

// A match that all but stands still waits for the player or the server. The interface goes on meanwhile, in real time.
constexpr float AllButStill = 0.001f;
// Added to the game clock for start and end times. It only grows, by the real time that a nearly
// still clock leaves out, so Now doesn't jump back when the match goes on.
double aheadOfTheMatch = 0; // seconds

double Now() { return Time::Now() + aheadOfTheMatch; }

// A setter whose object is gone does nothing by itself; here it must end the tween.
template <class T>
void Set(const Callback<void(T)>& setter, std::type_identity_t<T> value) {
    if (setter.IsTargetGone())
        throw MissingReferenceException();
    setter(value);
}

// Makes a setter of progress out of one of values.
template <class T, class Interpolate>
Callback<void(float)> OfProgress(Callback<void(T)> setter, Interpolate interpolate) {
    // An empty setter has to stay empty: wrapped in a lambda it would look set, and AddAnimation
    // couldn't tell.
    if (!setter)
        return nullptr;
    return Bind([setter = std::move(setter), interpolate](float progress) { Set(setter, interpolate(progress)); });
}

// Keeps what a callback throws from leaving OnUpdate, where it would cost the remaining tweens
// their frame.
void CallGuarded(const NAnimator::Action& action, const char* source) {
    try {
        BaseLib::ActionExtensions::CallIfNotNull(action);
    } catch (...) {
        NAnimator::HandleException(source);
    }
}

} // namespace

class NAnimator::NAnimationImpl final : public NAnimation {
public:
    // Needs an iterationDuration above 0, which AddAnimation has checked, because the speed is its
    // inverse. endTime is computed from startTime, so startTime must stay declared before it.
    NAnimationImpl(Callback<void(float)> setter, EaseFunction easing, float startValue, float endValue,
                   float iterationDuration, float duration, float delay, AnimationType type, Action callback,
                   Action onStart)
        : setter(std::move(setter)), easing(std::move(easing)), startValue(startValue), endValue(endValue), type(type),
          callback(std::move(callback)), onStart(std::move(onStart)), isEndless(duration == 0),
          progressPerSecond(1 / iterationDuration), startTime(Now() + delay), endTime(startTime + duration) {
        const float wait = float(startTime - Now());
        // With a negative delay, onStart and the setter run here, before the caller has the
        // animation in hand.
        if (wait < 0 && !Approximately(wait, 0))
            SetCurrentProgress(isEndless ? 1 : -wait / duration);
    }

    void Stop(bool skipCallback) override {
        // Just a mark, so setters and callbacks can stop a tween while OnUpdate walks the list.
        // IsPlaying turns false at once, even though the end callback is still to come.
        stopState = skipCallback ? StopState::StopAndSkipCallback : StopState::StopAndExecuteCallback;
    }
    void Finish() override { isFinishing = true; }
    bool IsPlaying() const override { return isActive && stopState == StopState::DontStop; }
    bool IterationFinished() const override { return isIterationFinished; }

    // False when it leaves the list.
    bool Update(float delta) {
        if (Now() < startTime)
            return true;
        if (stopState == StopState::DontStop)
            Animate(delta);
        // Asked again because Animate may have stopped the tween. The callback then comes in the
        // same frame as the last value.
        if (stopState == StopState::DontStop)
            return true;
        if (stopState == StopState::StopAndExecuteCallback)
            CallGuarded(callback, "callback");
        isActive = false;
        return false;
    }

private:
    void Animate(float delta) {
        float progress = currentProgress + progressPerSecond * delta;
        // Once is left out, as it ends by its progress alone.
        const bool isTimeUp = Now() > endTime && !isEndless && type != AnimationType::Once;
        if (isTimeUp) {
            // The progress isn't wrapped here but clamped: a loop that stands at 1.01 when its
            // time is up rests at the end value instead of jumping to 0.01.
            SetCurrentProgress(progress);
            return Stop(false);
        }

        // For PingPong an iteration is the way there and back, so it ends at the start value after
        // twice iterationDuration.
        isIterationFinished = type == AnimationType::PingPong ? progress <= 0 : progress >= 1;
        const bool isLast = isFinishing && isIterationFinished;
        switch (type) {
        case AnimationType::Once:
            if (progress > 1) {
                SetCurrentProgress(progress);
                return Stop(false);
            }
            break;
        case AnimationType::Loop:
            if (progress > 1)
                progress = isLast ? 1 : progress - std::floor(progress);
            break;
        case AnimationType::PingPong:
            // The direction turns and the overshoot is mirrored: 1.2 becomes 0.8 on the way back,
            // and -0.1 becomes 0.1 on the way out.
            if (progress > 1 || progress < 0)
                progressPerSecond = -progressPerSecond;
            if (progress > 1)
                progress = 1 - (progress - std::floor(progress));
            else if (progress < 0)
                progress = isLast ? 0 : -progress - std::floor(-progress);
            break;
        default:
            EngineLog::Warning("Unsupported Animation Style:" + std::to_string(int(type)));
            return Stop(false);
        }

        SetCurrentProgress(progress);
        // The setter may just have stopped the tween with skipCallback; a second Stop would
        // overwrite that and run the callback after all.
        if (isLast && stopState == StopState::DontStop)
            Stop(false);
    }

    void SetCurrentProgress(float value) {
        value = Clamp01(value);
        // The setter hears only of changes. A new tween stands at 0, so its setter isn't called
        // with the plain start value first, but with the value after the first step.
        if (Approximately(value, currentProgress))
            return;
        currentProgress = value;
        if (!std::exchange(hasStarted, true))
            CallGuarded(onStart, "onStart");
        try {
            // Only the progress is clamped, not the eased value, so an easing that goes beyond 1
            // carries the value past endValue for a while.
            Set(setter, startValue + easing(currentProgress) * (endValue - startValue));
        } catch (...) {
            // A tween whose setter failed still gets its end callback.
            Stop(false);
            HandleException("setter");
        }
    }

    const Callback<void(float)> setter;
    const EaseFunction easing;
    const float startValue;
    const float endValue;
    const AnimationType type;
    const Action callback;
    const Action onStart;
    const bool isEndless;
    float progressPerSecond; // below 0 while it goes back
    const double startTime;
    const double endTime;
    float currentProgress = 0;
    StopState stopState = StopState::DontStop;
    bool isActive = true;
    bool isFinishing = false;
    bool isIterationFinished = false;
    bool hasStarted = false;
};

struct NAnimator::ActiveAnimations {
    std::list<Ptr<NAnimationImpl>> list; // those that are added while it is walked run in the same frame

    ActiveAnimations() { NEngineEvents::Update().Subscribe(Bind<&NAnimator::OnUpdate>()); }
};

NAnimator::ActiveAnimations& NAnimator::GetActiveAnimations() {
    // Made at the first use, which also subscribes OnUpdate, once for all tweens.
    static ActiveAnimations& active = *new ActiveAnimations;
    return active;
}

void NAnimator::OnUpdate() {
    float delta = Time::Delta();
    // With a time scale of exactly 0 the tweens stand still; only a very small one above it
    // switches to real time.
    if (delta <= 0)
        return;
    if (Time::Scale() < AllButStill) {
        // Time::Now already moved by delta, so just the rest is added. At scale 0.0005, a real
        // frame of 0.02 s has a delta of 0.00001 and adds 0.01999.
        aheadOfTheMatch += Time::UnscaledDelta() - delta;
        delta = Time::UnscaledDelta();
    }
    // After a stall of 0.5 s a tween moves on by 0.1 s. Start and end times follow the full clock,
    // so a limited loop may do less of its way.
    delta = std::min(delta, LongestStep);
    auto& list = GetActiveAnimations().list;
    for (auto at = list.begin(); at != list.end();) {
        // The iterator moves on before the update, since erasing a list element invalidates only
        // the iterators to that element.
        const auto current = at++;
        if (!(*current)->Update(delta))
            list.erase(current);
    }
}

Ptr<NAnimation> NAnimator::AddAnimation(Callback<void(float)> setter, EaseFunction easing, float start, float end,
                                        float iterationDuration, float duration, float delay, AnimationType type,
                                        Action callback, Action onStart) {
    // The test of iterationDuration also keeps the constructor from dividing by 0.
    const bool isOver =
        !easing || duration < 0 || BaseLib::MathUtil::LessOrApproximatelyEqual(iterationDuration, 0);
    if (!setter || isOver) {
        // Nothing is queued: the end value is set and both callbacks run within this call, without
        // waiting for the delay.
        if (setter)
            setter(end);
        BaseLib::ActionExtensions::CallIfNotNull(onStart);
        BaseLib::ActionExtensions::CallIfNotNull(callback);
        return nullptr;
    }
    auto animation = MakePtr<NAnimationImpl>(std::move(setter), std::move(easing), start, end, iterationDuration, duration,
                                             delay, type, std::move(callback), std::move(onStart));
    GetActiveAnimations().list.push_back(animation);
    return animation;
}

Ptr<NAnimation> NAnimator::AddAnimation(Callback<void(const Vector3&)> setter, EaseFunction easing, const Vector3& start,
                                        const Vector3& end, float iterationDuration, float duration, float delay,
                                        AnimationType type, Action callback, Action onStart) {
    // Running the float tween from 0 to 1 hands the eased progress to the interpolation. It is
    // unclamped so that overshooting easings work for vectors as well.
    return AddAnimation(OfProgress(std::move(setter), [=](float progress) { return LerpUnclamped(start, end, progress); }),
                        std::move(easing), 0, 1, iterationDuration, duration, delay, type, std::move(callback),
                        std::move(onStart));
}

Ptr<NAnimation> NAnimator::AddAnimation(Callback<void(const Color&)> setter, EaseFunction easing, const Color& start,
                                        const Color& end, float iterationDuration, float duration, float delay,
                                        AnimationType type, Action callback, Action onStart) {
    return AddAnimation(OfProgress(std::move(setter), [=](float progress) { return LerpUnclamped(start, end, progress); }),
                        std::move(easing), 0, 1, iterationDuration, duration, delay, type, std::move(callback),
                        std::move(onStart));
}

Ptr<NAnimation> NAnimator::AddRotationAnimation(Callback<void(const Vector3&)> setter, EaseFunction easing,
                                                const Vector3& start, const Vector3& end, float iterationDuration,
                                                float duration, float delay, AnimationType type, Action callback,
                                                Action onStart) {
    return AddAnimation(OfProgress(std::move(setter), [=](float progress) { return Slerp(start, end, progress); }),
                        std::move(easing), 0, 1, iterationDuration, duration, delay, type, std::move(callback),
                        std::move(onStart));
}

Ptr<NAnimation> NAnimator::AddAnimationInt(Callback<void(int)> setter, EaseFunction easing, int start, int end,
                                           float iterationDuration, float duration, float delay, AnimationType type,
                                           Action callback, Action onStart) {
    // The range is split into equal parts. From 1 to 3 with linear easing, progress 0.2 gives 1 +
    // floor(0.6) = 1, 0.5 gives 2 and 0.9 gives 3.
    const auto interpolate = [=](float progress) { return start + FloorToInt(float(end - start + 1) * progress); };
    return AddAnimation(OfProgress(std::move(setter), interpolate), std::move(easing), 0, 1, iterationDuration, duration,
                        delay, type, std::move(callback), std::move(onStart));
}

bool NAnimator::StopAndClearAnimation(Ptr<NAnimation>& animation, bool skipCallback) {
    const Ptr<NAnimation> stopped = std::exchange(animation, nullptr);
    if (!stopped)
        return false;
    stopped->Stop(skipCallback);
    // True says that there was an animation in the variable, not that it was still playing.
    return true;
}

void NAnimator::HandleException(const char* source) {
    const std::string message = std::string("Exception caught in animation ") + source + ".\n";
    try {
        // Throws the current exception again to sort it by type. Outside a catch block there is
        // none, and this would end the program.
        throw;
    } catch (const MissingReferenceException&) {
        // Whatever it moved was destroyed.
    } catch (const std::exception& exception) {
        NLog::FatalError(message + Describe(exception), exception);
    } catch (...) {
        NLog::CurrentFatalError(message);
    }
}

} // namespace Kavrin::Util::EngineLib
