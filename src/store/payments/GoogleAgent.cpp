#include "store/payments/GoogleAgent.h"

#include "store/payments/GoogleWalletPaymentProvider.h"
#include "store/payments/PaidPremiumCurrencyModelTX.h"

using Kavrin::Payments::PaidPremiumCurrencyModel;

DESCRIBE(GoogleAgent) {
    type.Base<GenericBehaviourSingletonBase>()
        .Method<&GoogleAgent::PurchaseSuccessful>("PurchaseSuccessful")
        .Method<&GoogleAgent::PricesFound>("PricesFound")
        .Method<&GoogleAgent::PurchaseFailed>("PurchaseFailed")
        .Method<&GoogleAgent::PurchaseValidationFailed>("PurchaseValidationFailed")
        .Method<&GoogleAgent::OnLastMessageLoaded>("OnLastMessageLoaded");
}

void GoogleAgent::PurchaseSuccessful(const std::string& developerPayload) {
    PaidPremiumCurrencyModel::NativePaymentProvider()->PurchaseSuccessful(developerPayload);
}

void GoogleAgent::PricesFound(const std::string& prices) {
    PaidPremiumCurrencyModel::NativePaymentProvider()->PricesFound(prices);
}

void GoogleAgent::PurchaseFailed(const std::string& developerPayload) {
    PaidPremiumCurrencyModel::NativePaymentProvider()->PurchaseFailed(developerPayload);
}

void GoogleAgent::PurchaseValidationFailed(const std::string& developerPayload) {
    PaidPremiumCurrencyModel::NativePaymentProvider()->PurchaseValidationFailed(developerPayload);
}
