#pragma once

#include "store/payments/BasePaymentModel.h"

namespace Kavrin::Payments {

// Who gives gems for nothing. This game has nobody who does, and never asks for it.
class FreePremiumCurrencyModel final : public BasePaymentModel<FreePremiumCurrencyModel> {
public:
    int NonPayerMinimumDays = 0; // until those who never paid see them

protected:
    void OnPopulateModel(const PaymentsSettings& settings, const std::string& userId) override {
        PopulateAvailableProvidersList(settings.FreePremiumCurrency.Providers);
        NonPayerMinimumDays = settings.FreePremiumCurrency.TabOrder.NonPayerMinimumDays;
        InitializeProviders(userId);
    }
};

} // namespace Kavrin::Payments
