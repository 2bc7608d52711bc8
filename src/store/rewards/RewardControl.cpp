#include "store/rewards/RewardControl.h"

#include "core/text/NumbersUtil.h"
#include "ui/components/NComponentPositioningHelper.h"
#include "ui/render/text/LabelTX.h"

using Kavrin::Util::BaseLib::NumbersUtil::NumberToStringWithSeparators;

DESCRIBE(FlyingCurrencyWaitingForOpponent) {
    type.Base<FlyingCurrencyTargetDummy>().PrivateField("lblReward", &FlyingCurrencyWaitingForOpponent::lblReward);
}
DESCRIBE(RewardControl) {
    type.Base<NGroup>()
        PRIVATE_FIELDS(RewardControl, lblMyCost, lblOpponentCost, lblReward, currencyTarget);
}

static Vector3 CenterOf(const Ref<UILabel>& label) {
    const Vector2 center = NComponentPositioningHelper::ToWorldSpace(*label->GetComponent<NComponent>(), NComponentPosition::Center);
    return {center.x, center.y, 0};
}

void FlyingCurrencyWaitingForOpponent::EndFlyInAnimation(int amount) {
    FlyingCurrencyTargetDummy::EndFlyInAnimation(amount);
    totalAmount += amount;
    lblReward->SetText(NumberToStringWithSeparators(totalAmount, ',') + " {c}");
}

Vector3 FlyingCurrencyWaitingForOpponent::FlyInTarget() const { return CenterOf(lblReward); }

void RewardControl::Initialize(int myCost, int opponentCost, int, const std::string&) {
    lblMyCost->SetText(NumberToStringWithSeparators(myCost, ',') + "{c}");
    lblOpponentCost->SetText(NumberToStringWithSeparators(opponentCost, ',') + "{c}");
    lblReward->SetText("0 {c}");
    InvokeAfterSeconds(0.5, Bind(this, [this, myCost, opponentCost] {
                           Throw(lblMyCost, myCost);
                           InvokeAfterSeconds(0.3, Bind(this, [this, opponentCost] { Throw(lblOpponentCost, opponentCost); }));
                       }));
}

void RewardControl::Throw(const Ref<UILabel>& from, int cost) {
    from->SetText("0 {c}");
    FlyingCurrency::ThrowCoins(CenterOf(from), currencyTarget, cost);
}
