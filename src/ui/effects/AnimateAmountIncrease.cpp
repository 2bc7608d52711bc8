/*
 * Writes a number into a label and swells it, then shrinks it back over the following updates.
 */
#include "ui/effects/AnimateAmountIncrease.h"

#include "platform/scene/Time.h"
#include "ui/controls/NLabel.h"

DESCRIBE(AnimateAmountIncrease) {
    type.Base<BehaviourProxy>()
        PRIVATE_FIELDS(AnimateAmountIncrease, amountLabel, animationDuration, scaleFactor);
}

void AnimateAmountIncrease::SetAmount(int value) {
    amount = value;
    amountLabel->Label()->SetText(std::to_string(value));
    progress = scaleFactor;
}

void AnimateAmountIncrease::HandleUpdate() {
    if (Approximately(progress, 0))
        return;
    // With scaleFactor 0.5 and duration 1, a first step of 0.1 leaves 0.4, a scale of 1.2.
    progress = animationDuration > 0 ? std::max(0.0f, progress - Time::Delta() / animationDuration) : 0;
    amountLabel->ScaleFromCenter(progress * scaleFactor + 1);
}
