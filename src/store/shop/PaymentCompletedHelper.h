#pragma once

#include "platform/base/Callback.h"
#include "store/rewards/StateAfterReward.h"
#include "ui/effects/FlyingCurrency.h"

// Shows what a payment or a reward has brought: gems and coins fly into the purse, packs are opened, one after the other.
struct PaymentCompletedHelper {
    struct PaymentCompletedViewData {
        Vector3 CoinsStartPosition;
        Vector3 GemsStartPosition;
        Ref<FlyingCurrencyTarget> FlyingGemsTarget; // without a target nothing flies
        Ref<FlyingCurrencyTarget> FlyingCoinsTarget;
    };
    // Into the player's purse above the menu.
    static PaymentCompletedViewData ToHeader(const Vector3& coinsStartPosition, const Vector3& gemsStartPosition);

    // The steps of both states belong together by their places. The callback runs at the end; never when a target or a popup
    // goes before.
    static void ProcessOneStateAfterPayment(StateAfterPayment after, StateBeforePayment before,
                                            PaymentCompletedViewData view, Callback<void()> onDone);
};
