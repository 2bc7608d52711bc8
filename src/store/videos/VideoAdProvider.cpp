#include "store/videos/VideoAdProvider.h"

#include "analytics/tracking/AnalyticsUtilTracker.h"
#include "core/logger/NLog.h"
#include "core/time/NTime.h"
#include "core/time/TimeUtils.h"
#include "engine/audio/SoundManager.h"
#include "engine/debug/Commands.h"
#include "engine/device/StoreData.h"
#include "platform/base/Reflect.h"
#include "settings/application/AppSettings.h"
#include "ui/popups/Toaster.h"

using Kavrin::Audio::SoundManager;
using Kavrin::Util::BaseLib::NTime;
using Kavrin::Util::BaseLib::TimeUtils;

DESCRIBE(VideoAdProvider) {
    type COMMANDS(VideoAdProvider, VideoAdDebugProviders);
}

DESCRIBE(FacebookVideoAdProvider) {
    type COMMANDS(FacebookVideoAdProvider, VideoAdsFacebookTurnOnTestAds);
}

namespace {

// As reports know it.
constexpr const char* PaymentSource = "Kavrin.Torvane.VideoAds.FacebookVideoAdProvider";

std::int64_t Now() { return TimeUtils::ToEpochTimestamp(NTime::UtcNow()); }
std::string Word(bool value) { return value ? "True" : "False"; }

} // namespace

VideoAdProvider::ActionRequestStatus VideoAdProvider::GetFetchStatusForPlacement(const std::string& adUnit) const {
    const auto found = fetchStatus.find(adUnit);
    return found == fetchStatus.end() ? ActionRequestStatus::NotProcessing : found->second;
}

void VideoAdProvider::FetchVideo(const std::string& adUnit) {
    if (HasVideoAdReady(adUnit))
        VideoAvailabilityChanged(true, adUnit);
    if (GetFetchStatusForPlacement(adUnit) == ActionRequestStatus::Processing)
        return;
    fetchStatus[adUnit] = ActionRequestStatus::Processing;
    AnalyticsUtilTracker::VideoDebugLog("FetchVideo", "provider name " + name, "videoState " + ToInvariantText(videoState));
    videoState = VideoFetchedState::Fetching;
    fetchVideoStartTime = Now();
    FetchVideoInner(adUnit);
}

void VideoAdProvider::VideoAvailabilityChanged(bool isAvailable, const std::string& adUnit) {
    TrackVideoFetchTime(isAvailable);
    if (adUnit.empty())
        for (auto& [unit, status] : fetchStatus)
            status = ActionRequestStatus::NotProcessing;
    else
        fetchStatus[adUnit] = ActionRequestStatus::NotProcessing;
    videoState = isAvailable ? VideoFetchedState::Fetched : VideoFetchedState::Failed;
    VideoAvailabilityChangedEvent.Dispatch(name, adUnit, isAvailable);
}

void VideoAdProvider::ShowVideo(const std::string&, Finished onFinished) {
    SoundManager::Instance().PauseBackgroundMusic();
    offerClosedCallback = std::move(onFinished);
}

void VideoAdProvider::OnVideoFinished(bool isCompleted, const std::string& adUnit) {
    SoundManager::Instance().UnpauseBackgroundMusic();
    videoState = VideoFetchedState::Idle;
    AnalyticsUtilTracker::VideoDebugLog("OnOfferClosed", "provider name " + name, "offerCompleted " + Word(isCompleted));
    if (isCompleted) {
        AnalyticsUtilTracker::WatchVideoClosed(PaymentSource, adUnit);
    } else {
        AnalyticsUtilTracker::WatchVideoFailed(PaymentSource, adUnit);
        FetchVideo(adUnit);
    }
    if (const Finished onFinished = std::exchange(offerClosedCallback, nullptr))
        onFinished(isCompleted);
}

void VideoAdProvider::OnVideoFailed(const std::string& adUnit, const std::string& error) {
    AnalyticsUtilTracker::VideoAdFailed(adUnit, name, StoreData::Instance().PlatformId, error);
}

void VideoAdProvider::Clear() {
    videoState = VideoFetchedState::Idle;
    offerClosedCallback = nullptr;
}

void VideoAdProvider::TrackVideoFetchTime(bool isAvailable) {
    if (fetchVideoStartTime > 0)
        AnalyticsUtilTracker::VideoAdFetchingTime(Now() - std::exchange(fetchVideoStartTime, 0), name, isAvailable);
    AnalyticsUtilTracker::VideoDebugLog("VideoAvailabilityChanged", "provider name " + name,
                                        "videoAvailable " + Word(isAvailable));
}

FacebookVideoAdProvider::FacebookVideoAdProvider(std::string name, std::int64_t userId)
    : VideoAdProvider(std::move(name)),
      rewardData{.userId = std::to_string(userId) + "|" + AppSettings::Instance().LocationCode() + "|" +
                           std::to_string(StoreData::Instance().PlatformId),
                 .currency = {}} {}

// A phone counts what was loaded as ready.
bool FacebookVideoAdProvider::HasVideoAdReady(const std::string& adUnit) const {
    const auto found = videoAds.find(adUnit);
    return found != videoAds.end() && (found->second->IsValid() || loaded.contains(adUnit));
}

void FacebookVideoAdProvider::FetchVideoInner(const std::string& adUnit) {
    if (HasVideoAdReady(adUnit)) {
        VideoAvailabilityChanged(true, adUnit);
        return;
    }
    rewardData.currency = adUnit;
    const Ptr<RewardedVideoAd> ad = RewardedVideos::Get().Create(adUnit, rewardData);
    videoAds[adUnit] = ad;
    // What an older one tells doesn't count.
    const auto isCurrent = [this, adUnit, ad = ad.Get()] {
        const auto found = videoAds.find(adUnit);
        return found != videoAds.end() && found->second.Get() == ad;
    };
    ad->DidLoad().Add(Bind(this, [this, adUnit, isCurrent] {
        if (isCurrent())
            OnVideoAdLoaded(adUnit);
    }));
    ad->DidFail().Add(Bind(this, [this, adUnit, isCurrent](const std::string& error) {
        if (isCurrent())
            OnVideoFailed(adUnit, error);
    }));
    ad->DidClose().Add(Bind(this, [this, adUnit, isCurrent] {
        if (isCurrent())
            OnVideoAdDidClose(adUnit);
    }));
    AnalyticsUtilTracker::VideoAdStartedFetching(adUnit, Name(), StoreData::Instance().PlatformId);
    ad->Load();
}

void FacebookVideoAdProvider::OnVideoAdLoaded(const std::string& adUnit) {
    loaded[adUnit] = true;
    VideoAvailabilityChanged(true, adUnit);
    AnalyticsUtilTracker::VideoAdFetchedSuccessfully(adUnit, Name(), StoreData::Instance().PlatformId);
}

void FacebookVideoAdProvider::OnVideoFailed(const std::string& adUnit, const std::string& error) {
    VideoAdProvider::OnVideoFailed(adUnit, error);
    loaded.erase(adUnit);
    videoAds.erase(adUnit);
    VideoAvailabilityChanged(false, adUnit);
}

void FacebookVideoAdProvider::OnVideoAdDidClose(const std::string& adUnit) {
    const Ptr<RewardedVideoAd> shown = videoAds[adUnit]; // is telling this
    loaded.erase(adUnit);
    videoAds.erase(adUnit);
    VideoAvailabilityChanged(false, adUnit);
    OnVideoFinished(true, adUnit);
}

void FacebookVideoAdProvider::ShowVideo(const std::string& adUnit, Finished onFinished) {
    VideoAdProvider::ShowVideo(adUnit, std::move(onFinished));
    if (!HasVideoAdReady(adUnit)) {
        Toaster::ToastLocalized("video_ads_no_offers_available");
        OnVideoFinished(false, adUnit);
        return;
    }
    try {
        const Ptr<RewardedVideoAd> ad = videoAds[adUnit];
        ad->Show();
    } catch (const std::exception& exception) {
        NLog::FatalError(exception);
        loaded.erase(adUnit); // or it would be offered for ever
        videoAds.erase(adUnit);
        OnVideoFinished(false, adUnit);
    }
}

void FacebookVideoAdProvider::Clear() {
    VideoAdProvider::Clear();
    videoAds.clear();
    loaded.clear();
}
