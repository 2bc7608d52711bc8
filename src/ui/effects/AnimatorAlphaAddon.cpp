/*
 * Copies a component's global alpha into the "Alpha" parameter of an animator, once at the start
 * and again whenever the component reports a change.
 */
#include "ui/effects/AnimatorAlphaAddon.h"

#include "platform/animation/Animator.h"

DESCRIBE(AnimatorAlphaAddon) {
    type.Base<Addon<NComponent>>();
}

void AnimatorAlphaAddon::HandleStart() {
    animator = GetComponentInChildren<Animator>();
    MyComponent()->OnAlphaChanged += Bind<&AnimatorAlphaAddon::OnAlphaChanged>(this);
    // The event tells only of later changes, so the present value is sent by hand.
    OnAlphaChanged();
}

void AnimatorAlphaAddon::HandleDestroy() {
    if (MyComponentExists())
        MyComponent()->OnAlphaChanged -= Bind<&AnimatorAlphaAddon::OnAlphaChanged>(this);
    Addon::HandleDestroy();
}

void AnimatorAlphaAddon::OnAlphaChanged() {
    if (animator)
        animator->SetFloat("Alpha", MyComponent()->GlobalAlpha());
}
