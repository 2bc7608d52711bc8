#include "store/shop/PaymentWait.h"

#include "store/payments/PaidPremiumCurrencyModelTX.h"
#include "store/shop/ShopModel.h"
#include "ui/popups/SpinnerPopup.h"

using Kavrin::Payments::PaidPremiumCurrencyModel;

static const auto& Ends() {
    static const std::array ends{PaidPremiumCurrencyModel::InAppPurchaseFailed, PaidPremiumCurrencyModel::InAppPurchaseCancelled};
    return ends;
}

void PaymentWait::Begin(Callback<void()> onStopped, Paid onPaid) {
    End();
    stopped = std::move(onStopped);
    paid = std::move(onPaid);
    isRunning = true;
    SpinnerPopup::Show();
    for (const auto end : Ends())
        PaidPremiumCurrencyModel::Instance().Subscribe(end, Bind<&PaymentWait::OnStopped>(this));
    ShopModel::Instance().PaymentCompleted.Subscribe(Bind<&PaymentWait::OnPaid>(this));
}

void PaymentWait::End() {
    if (!std::exchange(isRunning, false))
        return;
    ShopModel::Instance().PaymentCompleted.Unsubscribe(Bind<&PaymentWait::OnPaid>(this));
    for (const auto end : Ends())
        PaidPremiumCurrencyModel::Instance().Unsubscribe(end, Bind<&PaymentWait::OnStopped>(this));
    SpinnerPopup::Hide();
}

void PaymentWait::OnStopped() {
    End();
    if (const Callback<void()> tell = std::exchange(stopped, nullptr))
        tell();
}

void PaymentWait::OnPaid(const StateAfterPayment& after, const StateBeforePayment& before) {
    End();
    if (const Paid tell = std::exchange(paid, nullptr))
        tell(after, before);
}
