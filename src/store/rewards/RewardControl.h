#pragma once

#include "ui/components/NGroup.h"
#include "ui/effects/FlyingCurrency.h"

class UILabel;

// The pot of a match: counts the coins that have landed in it.
class FlyingCurrencyWaitingForOpponent final : public Component, public FlyingCurrencyTarget {
public:
    void StartFlyInAnimation(int) override {}
    void EndFlyInAnimation(int amount) override;
    Vector3 FlyInTarget() const override;
    void ApplyGlow(float) override {}
    int IncomingAmount() const override { return incomingAmount; }
    void SetIncomingAmount(int value) override { incomingAmount = value; }
    void OnFinishedAnimation() override {}
    const Lifetime& GetLifetime() const override { return Component::GetLifetime(); }

private:
    Ref<UILabel> lblReward;
    int totalAmount = 0;
    int incomingAmount = 0;

    REFLECTED(FlyingCurrencyWaitingForOpponent);
};

// What both players pay to enter, and how it flies into the pot.
class RewardControl final : public NGroup {
public:
    // The pot is what has flown there: neither the reward nor its title is needed.
    void Initialize(int myCost, int opponentCost, int reward, const std::string& titleKey);

private:
    void Throw(const Ref<UILabel>& from, int cost);

    Ref<UILabel> lblMyCost;
    Ref<UILabel> lblOpponentCost;
    Ref<UILabel> lblReward;
    Ref<FlyingCurrencyWaitingForOpponent> currencyTarget;

    REFLECTED(RewardControl);
};
