#pragma once

#include "ui/components/AbstractStateAddon.h"

// The fields that all animated state add-ons have in files.
struct StateAnimation {
    bool animated = false;
    float animationDuration = 0.2f; // seconds

    REFLECT(StateAnimation, animated, animationDuration);
};

// Moves to the new state instead of jumping there.
template <class T>
class AbstractAnimatedStateAddon : public AbstractStateAddon<T>, public StateAnimation {
public:
    using NAnimation = Kavrin::Util::EngineLib::NAnimation;

    bool Animated() const { return animated; }
    void SetAnimated(bool value) { animated = value; }
    float AnimationDuration() const { return animationDuration; }
    void SetAnimationDuration(float value) { animationDuration = value; }
    const Ptr<NAnimation>& CurrentAnimation() const { return currentAnimation; }
    void SetCurrentAnimation(Ptr<NAnimation> value) { currentAnimation = std::move(value); }

    // Its callback runs.
    virtual void StopAnimation() {
        Kavrin::Util::EngineLib::NAnimator::StopAndClearAnimation(currentAnimation);
    }

protected:
    // Hands the setter the new value, at once or on the way to it.
    template <class V>
    void ChangeTo(Callback<void(V)> setter, const std::decay_t<V>& from, const std::decay_t<V>& to) {
        StopAnimation();
        if (!animated)
            return setter(to);
        currentAnimation =
            this->AddAnimation(std::move(setter), Kavrin::Util::Easing::EasingFunctions::EaseInOutSine, from, to,
                               animationDuration, animationDuration);
    }

    void HandleDestroy() override {
        // The base's end would skip the callback.
        StopAnimation();
        AbstractStateAddon<T>::HandleDestroy();
    }

private:
    Ptr<NAnimation> currentAnimation;

public:
    static void DescribeOwnType(TypeBuilder<AbstractAnimatedStateAddon>& type) {
        type.template Base<AbstractStateAddon<T>>().template Base<StateAnimation>();
    }
};
