/*
 * Gives each framework event a named method, so that callers don't handle event numbers and
 * parameter keys themselves. The methods are static and end in Track of the base class, either
 * right here or, for the longer ones, in the source file. Events of the start carry
 * AppStartParams, and nearly all login steps carry AnalyticsUniqueId. Numbers and keys are what
 * the receiver of an event sees, so a method can be renamed freely with regard to them, while a
 * changed number or key makes a different event.
 */
#pragma once

#include "analytics/tracking/KavrinAnalyticsTrackerBase.h"

#include <limits>

// The framework's events.
class AnalyticsUtilTracker : public Kavrin::Analytics::KavrinAnalyticsTrackerBase {
    using Text = const std::string&;
    using EventParam = Kavrin::Analytics::EventParam;

public:
    // The application and its scenes.
    static void AppGoToBackground() { Track(407); }
    // Counterpart of 407; neither takes parameters.
    static void AppResumed() { Track(408); }
    static void AppKilled() { Track(409); }
    // This event and the two for downloading resources send the whole list of start parameters
    // instead of single ones.
    static void ApplicationStarted() { Track(2000, AppStartParams()); }
    static void DownloadingResourcesStarted() { Track(2001, AppStartParams()); }
    static void DownloadingResourcesEnded() { Track(2002, AppStartParams()); }
    static void AssetBundleDownloadCRCFailed(Text bundleName);
    // A pair in single braces is one parameter; several parameters need an outer pair of braces
    // around them, as in WebViewFailedToLoad.
    static void SceneChangeStarted(int newSceneId) { Track(354, {"scene_id", newSceneId}); }
    static void SceneChangeEnded(int sceneId, bool trackAnalyticsUniqueIdKey);
    // The type is the only link between a popup's opening and its closing, so both calls must pass
    // the same text.
    static void PopupShown(Text popupType) { Track(356, {"popupType", popupType}); }
    static void PopupClosed(Text popupType) { Track(357, {"popupType", popupType}); }
    // These keys have capitals and a space, and LanguageLoadingFailed shares the first of them.
    // VideoAdFailed uses errorMessage instead.
    static void WebViewFailedToLoad(Text errorMessage, Text url) {
        Track(411, {{"Error message", errorMessage}, {"Url", url}});
    }
    static void LanguageLoadingFailed(Text errorMessage) { Track(417, {"Error message", errorMessage}); }
    // The caller supplies keys and values, and the list is passed on as it is.
    static void DeserializationError(const std::vector<EventParam>& parameters) { Track(717, parameters); }
    static void NotificationRegistrationFailed();
    static void NotificationRegistrationReceived();
    static void AppsFlyerAppLaunch() { Track(821); }

    // Settings and login.
    static void LoginFlowDynamicSettingsDownloaded() { Track(375, AnalyticsUniqueId()); }
    static void LoginFlowDynamicSettingsFailed() { Track(376, AnalyticsUniqueId()); }
    // The numbers don't follow the order of the flow: 431 belongs with 375 and 376, and means that
    // the download failed but the cache had the settings.
    static void LoginFlowDynamicSettingsFailedButReadFromCache() { Track(431, AnalyticsUniqueId()); }
    // Payment settings have the same three outcomes as the dynamic settings above, with numbers of
    // their own: 432 to 434.
    static void LoginFlowDynamicPaymentSettingsDownloaded() { Track(432, AnalyticsUniqueId()); }
    static void LoginFlowDynamicPaymentSettingsFailed() { Track(433, AnalyticsUniqueId()); }
    static void LoginFlowDynamicPaymentSettingsFailedButReadFromCache() { Track(434, AnalyticsUniqueId()); }
    // The popup has two answers with events of their own, 378 for the update and 379 for skipping
    // it.
    static void LoginFlowVersionPopupShown() { Track(377, AnalyticsUniqueId()); }
    static void LoginFlowVersionUpdate() { Track(378, AnalyticsUniqueId()); }
    static void LoginFlowVersionSkip() { Track(379, AnalyticsUniqueId()); }
    static void LoginFlowDontForceSocialNetwork() { Track(383, AnalyticsUniqueId()); }
    // The id is a finished parameter, so it stands in the list next to the pair without braces of
    // its own.
    static void LoginFlowLoggingToSocialNetwork(int snType) { Track(384, {{"sn_type", snType}, AnalyticsUniqueId()}); }
    static void LoginFlowFetchingFriends(int snType) { Track(386, {{"sn_type", snType}, AnalyticsUniqueId()}); }
    // The error is empty when all went well.
    static void LoginFlowFriendsFetched(int snType, Text error);
    // Unlike LoginFlowFriendsFetched, this always sends the error, even an empty one.
    static void LoginFlowSNError(Text error) { Track(388, {{"error", error}, AnalyticsUniqueId()}); }
    static void LoginFlowLoginToOS() { Track(389, AnalyticsUniqueId()); }
    static void LoginFlowOSLogin() { Track(390, AnalyticsUniqueId()); }
    static void LoginFlowOSRegistration() { Track(392, AnalyticsUniqueId()); }
    static void LoginFlowOSError(Text error) { Track(393, {{"error", error}, AnalyticsUniqueId()}); }
    static void LoginFlowLoginToGW() { Track(394, AnalyticsUniqueId()); }
    static void LoginFlowGWDone() { Track(395, AnalyticsUniqueId()); }
    static void LoginFlowGWError(Text error) { Track(396, {{"error", error}, AnalyticsUniqueId()}); }
    // Linking accounts starts with 400 and has an event for each outcome: 401 canceled, 402 done
    // and 403 failed. None of them names the account.
    static void LoginFlowLinkAccountsShown() { Track(400, AnalyticsUniqueId()); }
    static void LoginFlowLinkCanceled() { Track(401, AnalyticsUniqueId()); }
    static void LoginFlowLinkDone() { Track(402, AnalyticsUniqueId()); }
    static void LoginFlowLinkError() { Track(403, AnalyticsUniqueId()); }
    static void LoginFlowLocalizationLoaded() { Track(405, AnalyticsUniqueId()); }
    static void LoginFlowLocalizationLoadingError() { Track(406, AnalyticsUniqueId()); }
    // The key is platform_id here, but platformId in the product data events below; the two
    // spellings aren't interchangeable for whoever reads the events.
    static void LoginDone(int platformId) { Track(430, {{"platform_id", platformId}, AnalyticsUniqueId()}); }

    // Purchases.
    static void PaymentValidated(Text tokenAmount);
    static void PaymentFailed(Text productId, Text dealId) {
        Track(370, {{"productId", productId}, {"dealId", dealId}});
    }
    // A request, 2200, is followed up by 2201 or 2202. All three carry the platform and the unique
    // id, by which an answer can be matched to its request.
    static void PaymentRequstedProductData(int platformId) {
        Track(2200, {{"platformId", platformId}, AnalyticsUniqueId()});
    }
    static void PaymentRequstProductDataSuccess(int platformId) {
        Track(2201, {{"platformId", platformId}, AnalyticsUniqueId()});
    }
    static void PaymentRequstProductDataFailed(int platformId) {
        Track(2202, {{"platformId", platformId}, AnalyticsUniqueId()});
    }
    // Without the unique id, unlike the product data events.
    static void PurchaseValidationServerUnreachable(int platformId) { Track(922, {"platform_id", platformId}); }
    // Two different outcomes: 923 is an error of the validator in general, 924 a validation that
    // failed.
    static void ApplePurchasePaymentValidatorGeneralValidatorError() { Track(923); }
    static void ApplePurchasePaymentValidatorValidationFailed() { Track(924); }
    static void ApplePurchaseInfoParsingFailed() { Track(413); }
    static void BadAppleApplicationIdInReceipt() { Track(414); }
    static void BadAppleProductIdInReceipt() { Track(415); }
    static void ApplePurchaseInfoAlreadyFound() { Track(416); }
    static void ErrorParsingGoogleWalletV2Offers() { Track(418); }
    static void ErrorParsingGoogleTokenOfferCurrency() { Track(419); }
    static void AppleProductPurchaseAwaitingConfirmationEvent(Text productId) { Track(2060, {"productId", productId}); }
    static void ApplePurchaseSuccessful(Text productId) { Track(2061, {"productId", productId}); }
    // Cancelled and failed purchases don't name the product, while started and successful ones do.
    static void ApplePurchaseCancelled() { Track(2062); }
    static void ApplePurchaseFailed() { Track(2063); }
    static void ApplePurchaseStarted(Text productId) { Track(2065, {"productId", productId}); }
    static void ApplePurchaseStartedWithOngoingTransaction(Text productId) { Track(2066, {"productId", productId}); }
    static void ApplePurchaseStarterWithNoOffers(Text productId) { Track(2067, {"productId", productId}); }
    static void ClearedHangingTransactions(Text productId) { Track(2068, {"productId", productId}); }

    // Rewarded videos.
    static constexpr int NoParam3 = std::numeric_limits<int>::min();
    static void VideoDebugLog(Text description, Text param1, Text param2, int param3 = NoParam3);
    static void VideoAdFetchingTime(std::int64_t fetchingTime, Text providerName, bool videoAvailable);
    // The request has two possible answers, 2011 and 2012, and only the positive one names a
    // source.
    static void VideoAvailabilityRequestSent() { Track(2010); }
    static void VideoAvailable(Text paymentSource) { Track(2011, {"PaymentSource", paymentSource}); }
    static void VideoNotAvailable() { Track(2012); }
    static void PlayVideo(Text providerName, int currencyType, int orderInSequence,
                          bool isInPrefetchingOnDemandPartially, int orderOfPlayedVideoForUser);
    // The placement goes out as placementName here and in WatchVideoFailed, but as placementId in
    // VideoAdOffered.
    static void WatchVideoClosed(Text paymentSource, Text placementId) {
        Track(2014, {{"PaymentSource", paymentSource}, {"placementName", placementId}});
    }
    static void WatchVideoFailed(Text paymentSource, Text placementId) {
        Track(2015, {{"PaymentSource", paymentSource}, {"placementName", placementId}});
    }
    static void VideoNotAvailableOnPlay(int currencyType) { Track(2016, {"currencyType", currencyType}); }
    static void VideoAdOffered(Text placementId) { Track(2017, {"placementId", placementId}); }
    static void AdColonyV4VCInvoked(bool success) { Track(2017, {"success", success}); }
    static void AdColonyVideoFinishedInvoked(bool success) { Track(2018, {"success", success}); }
    // The limit is sent as the caller gives it; nothing is compared here.
    static void LimitReached(int limit) { Track(2019, {"limit", limit}); }
    static void ProviderCrashedTheApp(Text providerName) { Track(2020, {"providerName", providerName}); }
    static void VideoAdFailed(Text placementId, Text providerName, int platformId, Text errorMessage);
    static void VideoAdStartedFetching(Text placementId, Text providerName, int platformId);
    static void VideoAdFetchedSuccessfully(Text placementId, Text providerName, int platformId);

    REFLECTED(AnalyticsUtilTracker);
};
