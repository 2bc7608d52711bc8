#pragma once

#include "core/easing/EasingFunctions.h"
#include "engine/tweens/NAnimation.h"
#include "platform/math/Color.h"
#include "platform/math/Vector3.h"

namespace Kavrin::Util::EngineLib {

// Moves values over game time: each frame the setter gets start + (end - start) * easing(progress).
//
// An iteration lasts iterationDuration seconds. For Loop and PingPong duration limits the whole tween, and 0 means
// endless; below 0 everything ends at once. With a negative delay it begins part-way. onStart runs at the first change, the
// callback after the end. What they throw is reported, and ends only this tween; one whose setter's object is gone ends
// silently.
//
// The result is none when the tween was over within the call. Components start theirs through BehaviourProxy, so that they
// end with the component.
class NAnimator {
public:
    enum class AnimationType { Once = 0, Loop = 1, PingPong = 2 };
    REFLECT_NESTED_ENUM(AnimationType, Once, Loop, PingPong);

    using Action = Callback<void()>;
    using EaseFunction = Easing::EaseFunction;

    static Ptr<NAnimation> AddAnimation(Callback<void(float)> setter, EaseFunction easing, float start, float end,
                                        float iterationDuration, float duration = 0, float delay = 0,
                                        AnimationType type = AnimationType::Once, Action callback = nullptr,
                                        Action onStart = nullptr);
    static Ptr<NAnimation> AddAnimation(Callback<void(const Vector3&)> setter, EaseFunction easing, const Vector3& start,
                                        const Vector3& end, float iterationDuration, float duration = 0, float delay = 0,
                                        AnimationType type = AnimationType::Once, Action callback = nullptr,
                                        Action onStart = nullptr);
    static Ptr<NAnimation> AddAnimation(Callback<void(const Color&)> setter, EaseFunction easing, const Color& start,
                                        const Color& end, float iterationDuration, float duration = 0, float delay = 0,
                                        AnimationType type = AnimationType::Once, Action callback = nullptr,
                                        Action onStart = nullptr);
    // Between two directions, along the sphere.
    static Ptr<NAnimation> AddRotationAnimation(Callback<void(const Vector3&)> setter, EaseFunction easing,
                                                const Vector3& start, const Vector3& end, float iterationDuration,
                                                float duration = 0, float delay = 0,
                                                AnimationType type = AnimationType::Once, Action callback = nullptr,
                                                Action onStart = nullptr);
    // Every number has the same time. At progress 1 the setter gets end + 1.
    static Ptr<NAnimation> AddAnimationInt(Callback<void(int)> setter, EaseFunction easing, int start, int end,
                                           float iterationDuration, float duration = 0, float delay = 0,
                                           AnimationType type = AnimationType::Once, Action callback = nullptr,
                                           Action onStart = nullptr);

    // False when the variable holds none; it does afterwards.
    static bool StopAndClearAnimation(Ptr<NAnimation>& animation, bool skipCallback = false);

    // For catch (...) blocks: reports what one of a tween's callbacks threw, unless an object was gone.
    static void HandleException(const char* source);

private:
    class NAnimationImpl;
    struct ActiveAnimations;

    static ActiveAnimations& GetActiveAnimations();
    static void OnUpdate();
};

} // namespace Kavrin::Util::EngineLib
