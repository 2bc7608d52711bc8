#pragma once

#include "engine/components/BehaviourProxy.h"
#include "ui/effects/FlyingCurrency.h"

// A place that coins or gems fly to, and how many are still on their way there. Shows nothing itself.
class FlyingCurrencyTargetDummy : public Kavrin::Util::EngineLib::BehaviourProxy, public FlyingCurrencyTarget {
public:
    void StartFlyInAnimation(int) override {}
    void EndFlyInAnimation(int amount) override;
    Vector3 FlyInTarget() const override;
    void ApplyGlow(float) override {}
    int IncomingAmount() const override { return incomingAmount; }
    void SetIncomingAmount(int value) override;
    void OnFinishedAnimation() override {}
    const Lifetime& GetLifetime() const override { return Component::GetLifetime(); }

    Kavrin::Util::BaseLib::NDelegate<> IncomingAmountChanged;

private:
    int incomingAmount = 0;

    REFLECTED(FlyingCurrencyTargetDummy);
};

// Each arrival counts twice: an upgrade throws only half of its price.
class FlyingUpgradeCurrencyTargetDummy final : public FlyingCurrencyTargetDummy {
public:
    void Init(int amount) { SetIncomingAmount(IncomingAmount() + amount); }
    void EndFlyInAnimation(int amount) override;

    REFLECTED(FlyingUpgradeCurrencyTargetDummy);
};
