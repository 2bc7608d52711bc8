#include "store/payments/GoogleWalletPaymentProvider.h"

#include "analytics/tracking/AnalyticsUtilTracker.h"
#include "engine/device/AndroidHelperLibrary.h"
#include "engine/device/NAndroidJavaClass.h"
#include "engine/frame/NEngineEvents.h"
#include "platform/base/Json.h"
#include "platform/base/Text.h"
#include "settings/application/AppSettings.h"
#include "engine/device/StoreData.h"
#include "settings/application/VersionSettings.h"
#include "settings/payments/PaymentsSettings.h"

namespace Kavrin::Payments {

using Util::EngineLib::NAndroidJavaObject;
using Util::EngineLib::NEngineEvents;

// The device's side of the store.
static const NAndroidJavaObject& Controller() {
    static const auto& controller =
        *new NAndroidJavaObject(NAndroidJavaObject::GetSingletonInstanceSafe(Android::BillingControllerName, "getInstance"));
    return controller;
}

GoogleWalletPaymentProvider::GoogleWalletPaymentProvider(std::string name, std::string spriteName)
    : DirectPaymentProvider(std::move(name), std::move(spriteName)) {
    NEngineEvents::ApplicationQuit().Subscribe(Bind<&GoogleWalletPaymentProvider::OnApplicationQuit>(this));
}

void GoogleWalletPaymentProvider::OnApplicationQuit() {
    NEngineEvents::ApplicationQuit().Unsubscribe(Bind<&GoogleWalletPaymentProvider::OnApplicationQuit>(this));
    Controller().CallSafe("signalShutDown");
}

void GoogleWalletPaymentProvider::FetchStorePricesFromNativeCode() {
    const NAndroidJavaObject activity = NAndroidJavaObject::GetEngineActivitySafe();
    Controller().CallSafe("setVerificationAddress", {activity, PaymentsSettings::Instance().BillingVerification});
    if (const std::string location = AppSettings::Instance().LocationCode(); !location.empty())
        Controller().CallSafe("setLocationCode", {activity, location});
    std::vector<std::string> products;
    for (const Ptr<TokenOffer>& offer : TokenOffers())
        if (!IsWhiteSpace(offer->ProductId))
            products.push_back(offer->ProductId);
    Controller().CallSafe("setProductIds", {products});
    Controller().CallSafe("startSetup", {activity});
    Controller().CallSafe("setApplicationVersion", {std::int32_t(VersionSettings::Instance().ApplicationVersion())});
    AnalyticsUtilTracker::PaymentRequstedProductData(StoreData::Instance().PlatformId);
}

void GoogleWalletPaymentProvider::Purchase(const std::string& productId, int amount, const std::string& price,
                                           const std::string& currency, const Parameters& parameters) {
    DirectPaymentProvider::Purchase(productId, amount, price, currency, parameters);
    JavaArguments arguments{productId, UserId, std::int32_t(amount), price, currency, std::int32_t(StoreData::Instance().PlatformId)};
    if (!parameters.empty()) {
        Json document = Json::Object();
        for (const auto& [name, value] : parameters)
            document.Set(name, value);
        arguments.push_back(document.Write());
    }
    Controller().CallSafe("purchase", arguments);
}

void GoogleWalletPaymentProvider::SignalPaymentSceneClosed() {
    Controller().CallSafe("handleActivityFinish", {NAndroidJavaObject::GetEngineActivitySafe()});
}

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
