/*
 * Builds the events of AnalyticsUtilTracker that need more than a line: those that look up device,
 * store or location data, leave a parameter out under some condition, or simply have many. Each
 * method gathers its parameters and passes them to Track with a fixed event number. The methods
 * keep no state between calls, so they don't depend on each other's order.
 */
#include "analytics/tracking/AnalyticsUtilTracker.h"

#include "engine/device/DeviceInfo.h"
#include "engine/device/PlatformInfo.h"
#include "engine/device/StoreData.h"
#include "platform/device/DeviceFacts.h"
#include "settings/application/AppSettings.h"

using Kavrin::Util::EngineLib::DeviceInfo;

// The base named here is what lets AnalyticsTrackLogger recognise this class as a tracker when it
// walks the stack.
DESCRIBE(AnalyticsUtilTracker) {
    type.Base<KavrinAnalyticsTrackerBase>();
}

void AnalyticsUtilTracker::AssetBundleDownloadCRCFailed(Text bundleName) {
    Track(2300, {{"platformId", StoreData::Instance().PlatformId}, {"bundleName", bundleName}});
}

void AnalyticsUtilTracker::SceneChangeEnded(int sceneId, bool trackAnalyticsUniqueIdKey) {
    const auto parameters = EventParam::FetchListFromPool();
    parameters->emplace_back("scene_id", sceneId);
    // The id is added only on request, so the same event number arrives with one parameter or with
    // two.
    if (trackAnalyticsUniqueIdKey)
        parameters->push_back(AnalyticsUniqueId());
    Track(355, *parameters);
}

void AnalyticsUtilTracker::NotificationRegistrationFailed() {
    // The same two device facts go with failure and success; only the event number, 750 or 751,
    // tells them apart.
    const DeviceInfo& device = DeviceInfo::Instance();
    Track(750, {{"model", device.Model()}, {"osversion", device.OSVersion()}});
}

void AnalyticsUtilTracker::NotificationRegistrationReceived() {
    const DeviceInfo& device = DeviceInfo::Instance();
    Track(751, {{"model", device.Model()}, {"osversion", device.OSVersion()}});
}

void AnalyticsUtilTracker::LoginFlowFriendsFetched(int snType, Text error) {
    // Sends either the network or the error, not both: with an error the network type is dropped.
    // The unique id follows in both cases.
    Track(387, {error.empty() ? EventParam("sn_type", snType) : EventParam("error", error), AnalyticsUniqueId()});
}

void AnalyticsUtilTracker::PaymentValidated(Text tokenAmount) {
    Track(369, {{"token_amount", tokenAmount}, {"platform", Kavrin::Util::EngineLib::PlatformInfo::PlatformName}});
}

void AnalyticsUtilTracker::VideoDebugLog(Text description, Text param1, Text param2, int param3) {
    const auto parameters = EventParam::FetchListFromPool();
    parameters->emplace_back("description", description);
    parameters->emplace_back("param1", param1);
    parameters->emplace_back("param2", param2);
    // NoParam3 stands for an argument that wasn't given. Zero is a real value and is sent.
    if (param3 != NoParam3)
        parameters->emplace_back("param3", param3);
    Track(94, *parameters);
}

void AnalyticsUtilTracker::VideoAdFetchingTime(std::int64_t fetchingTime, Text providerName, bool videoAvailable) {
    // The time is in milliseconds, as its key says, and the caller has to convert it. The network
    // and the location are read at the moment of tracking, not when the fetching began.
    Track(2009, {{"fetchingTimeInMilliseconds", fetchingTime},
                 {"providerName", providerName},
                 {"videoAvailable", videoAvailable},
                 {"isOnWifi", DeviceFacts::Get().CurrentNetwork() == NetworkKind::LocalArea},
                 {"locationCode", AppSettings::Instance().LocationCode()}});
}

void AnalyticsUtilTracker::PlayVideo(Text providerName, int currencyType, int orderInSequence,
                                     bool isInPrefetchingOnDemandPartially, int orderOfPlayedVideoForUser) {
    // Several keys differ from the argument names: the provider goes out as PaymentSource, and
    // orderInSequence as SequenceIndex.
    Track(2013, {{"PaymentSource", providerName},
                 {"currencyType", currencyType},
                 {"SequenceIndex", orderInSequence},
                 {"IsInInitialFetchingOnDemand", isInPrefetchingOnDemandPartially},
                 {"OrderOfPlayedVideoForUser", orderOfPlayedVideoForUser}});
}

void AnalyticsUtilTracker::VideoAdFailed(Text placementId, Text providerName, int platformId, Text errorMessage) {
    // Events 2021 to 2023 share placement, provider and platform under the same keys; only the
    // failure adds a message.
    Track(2021, {{"placementId", placementId},
                 {"providerName", providerName},
                 {"platformId", platformId},
                 {"errorMessage", errorMessage}});
}

void AnalyticsUtilTracker::VideoAdStartedFetching(Text placementId, Text providerName, int platformId) {
    Track(2022, {{"placementId", placementId}, {"providerName", providerName}, {"platformId", platformId}});
}

void AnalyticsUtilTracker::VideoAdFetchedSuccessfully(Text placementId, Text providerName, int platformId) {
    Track(2023, {{"placementId", placementId}, {"providerName", providerName}, {"platformId", platformId}});
}
