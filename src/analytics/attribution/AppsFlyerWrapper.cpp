#include "analytics/attribution/AppsFlyerWrapper.h"

#include "analytics/tracking/AnalyticsUtilTracker.h"
#include "engine/preferences/PreferenceVariables.h"
#include "platform/base/Log.h"
#include "platform/device/services/InstallAttribution.h"

DESCRIBE(AppsFlyerTrackerCallbacks) {
    type.Base<GenericBehaviourSingletonBase>()
        .Method<&AppsFlyerTrackerCallbacks::didReceiveConversionData>("didReceiveConversionData")
        .Method<&AppsFlyerTrackerCallbacks::didReceiveConversionDataWithError>("didReceiveConversionDataWithError")
        .Method<&AppsFlyerTrackerCallbacks::didFinishValidateReceipt>("didFinishValidateReceipt")
        .Method<&AppsFlyerTrackerCallbacks::didFinishValidateReceiptWithError>("didFinishValidateReceiptWithError")
        .Method<&AppsFlyerTrackerCallbacks::onAppOpenAttribution>("onAppOpenAttribution")
        .Method<&AppsFlyerTrackerCallbacks::onAppOpenAttributionFailure>("onAppOpenAttributionFailure")
        .Method<&AppsFlyerTrackerCallbacks::onInAppBillingSuccess>("onInAppBillingSuccess")
        .Method<&AppsFlyerTrackerCallbacks::onInAppBillingFailure>("onInAppBillingFailure");
}

namespace {

struct State {
    bool isInitialized = false;
    std::string purchaseEvent = AppsFlyerWrapper::DefaultPurchaseEvent;
};

State& GetState() {
    static auto& state = *new State;
    return state;
}

auto& LastCustomerUserId() {
    return Kavrin::Util::EngineLib::PreferenceVariables::GetString(AppsFlyerWrapper::LastCustomerUserIdPrefKey);
}

} // namespace

bool AppsFlyerWrapper::IsInitialized() {
    return GetState().isInitialized;
}

void AppsFlyerWrapper::Initialize(const std::string& developerKey, const std::string& applicationId,
                                  const std::string& purchaseEvent) {
    if (!std::exchange(GetState().isInitialized, true)) {
        GetState().purchaseEvent = purchaseEvent;
        AppsFlyerTrackerCallbacks::Initialize();
        InstallAttribution& service = InstallAttribution::Get();
        service.SetDeveloperKey(developerKey);
        service.SetApplicationId(applicationId);
        service.SetDebugMode(false);
        service.LoadConversionData(AppsFlyerTrackerCallbacks::SceneObjectName(), "didReceiveConversionData",
                                   "didReceiveConversionDataWithError");
        if (LastCustomerUserId().HasValue())
            setCustomerUserID(LastCustomerUserId().Value());
    }
    trackAppLaunch();
}

void AppsFlyerWrapper::trackAppLaunch() {
    if (!IsInitialized())
        return;
    InstallAttribution::Get().TrackAppLaunch();
    AnalyticsUtilTracker::AppsFlyerAppLaunch();
}

void AppsFlyerWrapper::setCustomerUserID(const std::string& userId) {
    if (!IsInitialized())
        return;
    InstallAttribution::Get().SetCustomerUserId(userId);
    if (LastCustomerUserId().Value() != userId)
        LastCustomerUserId().SetValue(userId);
}

void AppsFlyerWrapper::trackEvent(const std::string& eventName) {
    if (IsInitialized())
        InstallAttribution::Get().TrackEvent(eventName, {});
}

void AppsFlyerWrapper::trackPurchase(const std::string& price, const std::string& currency,
                                     const std::string& quantity) {
    if (IsInitialized())
        InstallAttribution::Get().TrackEvent(
            GetState().purchaseEvent, {{"af_currency", currency}, {"af_revenue", price}, {"af_quantity", quantity}});
}

void AppsFlyerWrapperZU::trackEvent(const std::string& eventName) {
    AppsFlyerWrapper::trackEvent(eventName);
    EngineLog::Info("TRACKING APPSFLYER EVENT: " + eventName);
}
