#include "menu/header/FlyingCurrencyTargets.h"

#include "ui/components/NComponentPositioningHelper.h"

DESCRIBE(FlyingCurrencyTargetDummy) { type.Base<BehaviourProxy>(); }
DESCRIBE(FlyingUpgradeCurrencyTargetDummy) { type.Base<FlyingCurrencyTargetDummy>(); }

void FlyingCurrencyTargetDummy::SetIncomingAmount(int value) {
    incomingAmount = value;
    IncomingAmountChanged.Dispatch();
}

void FlyingCurrencyTargetDummy::EndFlyInAnimation(int amount) { SetIncomingAmount(std::max(0, incomingAmount - amount)); }

Vector3 FlyingCurrencyTargetDummy::FlyInTarget() const {
    const Ref<NComponent> component = GetComponent<NComponent>();
    if (!component)
        return GetTransform().Position();
    const Vector2 center = NComponentPositioningHelper::ToWorldSpace(*component, NComponentPosition::Center);
    return {center.x, center.y, 0};
}

void FlyingUpgradeCurrencyTargetDummy::EndFlyInAnimation(int amount) {
    FlyingCurrencyTargetDummy::EndFlyInAnimation(amount);
    FlyingCurrencyTargetDummy::EndFlyInAnimation(amount);
}
