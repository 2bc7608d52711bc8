#pragma once

#include "platform/animation/Animator.h"

// The state that plays goes on from another moment.
namespace AnimatorExtensions {

// 1 is the state's end.
inline void FastForward(Animator& animator, float normalizedTime) {
    animator.Play(animator.CurrentState().name, normalizedTime);
}

inline void FastForwardToTime(Animator& animator, float timeInSeconds) {
    if (const float length = animator.CurrentState().length; !Approximately(length, 0))
        FastForward(animator, timeInSeconds / length);
}

} // namespace AnimatorExtensions
