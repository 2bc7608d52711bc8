#pragma once

#include "platform/base/Callback.h"
#include "store/rewards/StateAfterReward.h"

// From the tap that buys something for real money until it is there or the purchase has failed. Covers the screen meanwhile.
class PaymentWait {
public:
    using Paid = Callback<void(const StateAfterPayment&, const StateBeforePayment&)>;

    ~PaymentWait() { End(); }

    // To be called before the purchase. One of both is told, once.
    void Begin(Callback<void()> onStopped, Paid onPaid);
    void End();
    bool IsRunning() const { return isRunning; }

private:
    void OnStopped();
    void OnPaid(const StateAfterPayment& after, const StateBeforePayment& before);

    Callback<void()> stopped;
    Paid paid;
    bool isRunning = false;
};
