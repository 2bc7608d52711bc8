#pragma once

#include "store/payments/PaymentProviders.h"

namespace Kavrin::Payments::GoogleInternal {

// Speaks to the billing controller of Android phones. It answers through GoogleAgent.
struct GoogleBillingUtil {
    // Asks the store for the prices of these offers.
    static void StartBillingServiceCheck(const std::vector<Ptr<TokenOffer>>& offers);
    static void SetApplicationVersion();
    static void Purchase(const std::string& productId, const std::string& userId, int amount, const std::string& price,
                         const std::string& currency, const DirectPaymentProvider::Parameters& parameters);
    static void SignalPaymentSceneClosed();
    static void SignalShutdown();
};

} // namespace Kavrin::Payments::GoogleInternal
