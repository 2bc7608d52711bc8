#include "store/payments/PaidPremiumCurrencyModelTX.h"

#include "core/logger/NLog.h"

void Kavrin::Payments::PaidPremiumCurrencyModel::OnPopulateModel(const PaymentsSettings& settings,
                                                                 const std::string& userId) {
    PopulateAvailableProvidersList(settings.PaidPremiumCurrency.Providers);
    if (userId.empty())
        return NLog::FatalError("Cannot initialize paid token providers since userId is null", "PaidPremiumCurrencyModel");
    InitializeProviders(userId);
}
