#pragma once

#include "store/payments/PaymentProviders.h"

namespace Kavrin::Payments {

// The store of Android phones. Its answers come through GoogleAgent, each with a developer payload: a JSON text that names the
// product, and the deal of an offer.
class GoogleWalletPaymentProvider final : public DirectPaymentProvider {
public:
    GoogleWalletPaymentProvider(std::string name, std::string spriteName);

    void Purchase(const std::string& productId, int amount, const std::string& price, const std::string& currency,
                  const Parameters& parameters) override;

    void PurchaseSuccessful(const std::string& developerPayload);
    void PurchaseFailed(const std::string& developerPayload);
    // It was paid, but the receipt isn't accepted.
    void PurchaseValidationFailed(const std::string& developerPayload) { PurchaseFailed(developerPayload); }

    void SignalPaymentSceneClosed();

    // What it has of "productId" and "dealId". Empty when it can't be read.
    static std::map<std::string, std::string> ParseDeveloperPayload(const std::string& payload);

protected:
    void FetchStorePricesFromNativeCode() override;

private:
    void OnApplicationQuit();
};

} // namespace Kavrin::Payments
