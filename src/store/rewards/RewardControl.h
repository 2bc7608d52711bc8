#pragma once

#include "menu/header/FlyingCurrencyTargets.h"
#include "ui/components/NGroup.h"

class UILabel;

// The pot of a match: counts the coins that have landed in it.
class FlyingCurrencyWaitingForOpponent final : public FlyingCurrencyTargetDummy {
public:
    void EndFlyInAnimation(int amount) override;
    Vector3 FlyInTarget() const override;

private:
    Ref<UILabel> lblReward;
    int totalAmount = 0;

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
