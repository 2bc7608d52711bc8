#include "store/payments/GoogleWalletPaymentProvider.h"

#include "analytics/tracking/AnalyticsUtilTracker.h"
#include "engine/device/StoreData.h"
#include "engine/frame/NEngineEvents.h"
#include "platform/base/Json.h"
#include "store/payments/GoogleBillingUtil.h"

namespace Kavrin::Payments {

using GoogleInternal::GoogleBillingUtil;
using Util::EngineLib::NEngineEvents;

GoogleWalletPaymentProvider::GoogleWalletPaymentProvider(std::string name, std::string spriteName)
    : DirectPaymentProvider(std::move(name), std::move(spriteName)) {
    NEngineEvents::ApplicationQuit().Subscribe(Bind<&GoogleWalletPaymentProvider::OnApplicationQuit>(this));
}

void GoogleWalletPaymentProvider::OnApplicationQuit() {
    NEngineEvents::ApplicationQuit().Unsubscribe(Bind<&GoogleWalletPaymentProvider::OnApplicationQuit>(this));
    GoogleBillingUtil::SignalShutdown();
}

void GoogleWalletPaymentProvider::FetchStorePricesFromNativeCode() {
    GoogleBillingUtil::StartBillingServiceCheck(TokenOffers());
    GoogleBillingUtil::SetApplicationVersion();
    AnalyticsUtilTracker::PaymentRequstedProductData(StoreData::Instance().PlatformId);
}

void GoogleWalletPaymentProvider::Purchase(const std::string& productId, int amount, const std::string& price,
                                           const std::string& currency, const Parameters& parameters) {
    DirectPaymentProvider::Purchase(productId, amount, price, currency, parameters);
    GoogleBillingUtil::Purchase(productId, UserId, amount, price, currency, parameters);
}

void GoogleWalletPaymentProvider::SignalPaymentSceneClosed() { GoogleBillingUtil::SignalPaymentSceneClosed(); }

void GoogleWalletPaymentProvider::PurchaseSuccessful(const std::string& developerPayload) {
    std::map<std::string, std::string> payload = ParseDeveloperPayload(developerPayload);
    TransactionOngoing = false;
    OnTransactionSuccess(payload["productId"], payload["dealId"]);
}

void GoogleWalletPaymentProvider::PurchaseFailed(const std::string& developerPayload) {
    std::map<std::string, std::string> payload = ParseDeveloperPayload(developerPayload);
    TransactionOngoing = false;
    OnTransactionFailed(payload["productId"], payload["dealId"]);
}

std::map<std::string, std::string> GoogleWalletPaymentProvider::ParseDeveloperPayload(const std::string& payload) {
    std::map<std::string, std::string> values;
    try {
        const Json document = Json::Parse(payload);
        for (const char* name : {"productId", "dealId"})
            if (document.Contains(name))
                values[name] = document[name].Text();
    } catch (const FormatException&) { // the purchase ends all the same
    }
    return values;
}

} // namespace Kavrin::Payments
