#include "store/payments/GoogleBillingUtil.h"

#include "engine/device/AndroidHelperLibrary.h"
#include "engine/device/NAndroidJavaClass.h"
#include "engine/device/StoreData.h"
#include "platform/base/Json.h"
#include "platform/base/Text.h"
#include "settings/application/AppSettings.h"
#include "settings/application/VersionSettings.h"
#include "settings/payments/PaymentsSettings.h"

namespace Kavrin::Payments::GoogleInternal {

using Util::EngineLib::NAndroidJavaObject;

static const NAndroidJavaObject& NativeGoogleBillingController() {
    static const auto& controller =
        *new NAndroidJavaObject(NAndroidJavaObject::GetSingletonInstanceSafe(Android::BillingControllerName, "getInstance"));
    return controller;
}

void GoogleBillingUtil::StartBillingServiceCheck(const std::vector<Ptr<TokenOffer>>& offers) {
    const NAndroidJavaObject& controller = NativeGoogleBillingController();
    const NAndroidJavaObject activity = NAndroidJavaObject::GetEngineActivitySafe();
    controller.CallSafe("setVerificationAddress", {activity, PaymentsSettings::Instance().BillingVerification});
    if (const std::string location = AppSettings::Instance().LocationCode(); !location.empty())
        controller.CallSafe("setLocationCode", {activity, location});
    std::vector<std::string> products;
    for (const Ptr<TokenOffer>& offer : offers)
        if (!IsWhiteSpace(offer->ProductId))
            products.push_back(offer->ProductId);
    controller.CallSafe("setProductIds", {products});
    controller.CallSafe("startSetup", {activity});
}

void GoogleBillingUtil::SetApplicationVersion() {
    NativeGoogleBillingController().CallSafe("setApplicationVersion",
                                             {std::int32_t(VersionSettings::Instance().ApplicationVersion())});
}

void GoogleBillingUtil::Purchase(const std::string& productId, const std::string& userId, int amount, const std::string& price,
                                 const std::string& currency, const DirectPaymentProvider::Parameters& parameters) {
    JavaArguments arguments{productId, userId, std::int32_t(amount), price, currency, std::int32_t(StoreData::Instance().PlatformId)};
    if (!parameters.empty()) {
        Json document = Json::Object();
        for (const auto& [name, value] : parameters)
            document.Set(name, value);
        arguments.push_back(document.Write());
    }
    NativeGoogleBillingController().CallSafe("purchase", arguments);
}

void GoogleBillingUtil::SignalPaymentSceneClosed() {
    NativeGoogleBillingController().CallSafe("handleActivityFinish", {NAndroidJavaObject::GetEngineActivitySafe()});
}

void GoogleBillingUtil::SignalShutdown() {
    NativeGoogleBillingController().CallSafe("signalShutDown");
}

} // namespace Kavrin::Payments::GoogleInternal
