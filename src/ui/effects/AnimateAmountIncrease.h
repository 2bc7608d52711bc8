/*
 * Shows an amount in a label that grows briefly whenever the amount is set.
 */
#pragma once

#include "engine/components/BehaviourProxy.h"

class NLabel;

// A number that leaps when it changes.
class AnimateAmountIncrease final : public Kavrin::Util::EngineLib::BehaviourProxy {
public:
    int Amount() const { return amount; }
    // Needs the label to be set first. Setting the same value again restarts the leap.
    void SetAmount(int value);
    const Ref<NLabel>& AmountLabel() const { return amountLabel; }
    void SetAmountLabel(const Ref<NLabel>& value) { amountLabel = value; }
    float AnimationDuration() const { return animationDuration; }
    void SetAnimationDuration(float value) { animationDuration = value; }
    float ScaleFactor() const { return scaleFactor; }
    void SetScaleFactor(float value) { scaleFactor = value; }

protected:
    void HandleUpdate() override;

private:
    Ref<NLabel> amountLabel;
    // At zero or below, the next update ends the leap at once.
    float animationDuration = 0;
    float scaleFactor = 0;
    // Zero means at rest.
    float progress = 0;
    int amount = 0;

    REFLECTED(AnimateAmountIncrease);
};
