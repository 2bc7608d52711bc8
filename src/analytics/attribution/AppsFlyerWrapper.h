#pragma once

#include "engine/singletons/GenericBehaviourSingleton.h"

#include <string>

// Tells the install-attribution service what its player does. Nothing before Initialize.
class AppsFlyerWrapper {
public:
    static constexpr const char* DefaultPurchaseEvent = "af_purchase";
    static constexpr const char* LastCustomerUserIdPrefKey = "AppsFlyer_LastCustomerIdPrefKey";

    // Each call tells of a launch; the rest happens once.
    static void Initialize(const std::string& developerKey, const std::string& applicationId,
                           const std::string& purchaseEvent);
    static bool IsInitialized();

    static void trackAppLaunch();
    // Remembered for the next start.
    static void setCustomerUserID(const std::string& userId);
    static void trackEvent(const std::string& eventName);
    static void trackPurchase(const std::string& price, const std::string& currency, const std::string& quantity);
};

struct AppsFlyerWrapperZU {
    // Also into the log.
    static void trackEvent(const std::string& eventName);
};

// Where the service reports to. The game needs none of it.
class AppsFlyerTrackerCallbacks final : public Kavrin::Util::Singleton::GenericBehaviourSingleton<AppsFlyerTrackerCallbacks> {
public:
    void didReceiveConversionData(const std::string&) {}
    void didReceiveConversionDataWithError(const std::string&) {}
    void didFinishValidateReceipt(const std::string&) {}
    void didFinishValidateReceiptWithError(const std::string&) {}
    void onAppOpenAttribution(const std::string&) {}
    void onAppOpenAttributionFailure(const std::string&) {}
    void onInAppBillingSuccess(const std::string&) {}
    void onInAppBillingFailure(const std::string&) {}

    REFLECTED(AppsFlyerTrackerCallbacks);
};
