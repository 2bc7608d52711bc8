#pragma once

#include "core/delegates/NDelegate.h"
#include "platform/base/Reflect.h"
#include "platform/device/services/RewardedVideos.h"

#include <map>
#include <optional>
#include <string>

// Where rewarded videos come from. Keeps one for each ad unit that the game server names, and tells when there is one to be
// watched. While one plays the music is silent.
class VideoAdProvider {
public:
    enum class ActionRequestStatus { NotProcessing = 0, Processing = 1 };
    enum class VideoFetchedState { Idle = 0, Fetching = 1, Fetched = 2, Failed = 3 };
    REFLECT_NESTED_ENUM(VideoFetchedState, Idle, Fetching, Fetched, Failed);

    // Gets whether it was watched.
    using Finished = Callback<void(bool)>;

    inline static bool DebugVideoAds = false;
    static void VideoAdDebugProviders(bool turnOn) { DebugVideoAds = turnOn; }

    explicit VideoAdProvider(std::string name) : name(std::move(name)) {}
    virtual ~VideoAdProvider() = default;

    // The provider's name, the ad unit, and whether it has a video.
    Kavrin::Util::BaseLib::NDelegate<std::string, std::string, bool> VideoAvailabilityChangedEvent;

    const std::string& Name() const { return name; }
    VideoFetchedState VideoState() const { return videoState; }
    ActionRequestStatus GetFetchStatusForPlacement(const std::string& adUnit) const;

    virtual bool HasVideoAdReady(const std::string& adUnit) const = 0;
    // Nothing while one is being loaded.
    void FetchVideo(const std::string& adUnit);
    // The callback runs once, whatever happens.
    virtual void ShowVideo(const std::string& adUnit, Finished onFinished);
    virtual void Clear();

    const Lifetime& GetLifetime() const { return lifetime; }

protected:
    virtual void FetchVideoInner(const std::string& adUnit) = 0;
    // For the one that knows: an ad unit has a video, or has it no longer.
    void VideoAvailabilityChanged(bool isAvailable, const std::string& adUnit);
    void OnVideoFinished(bool isCompleted, const std::string& adUnit);
    virtual void OnVideoFailed(const std::string& adUnit, const std::string& error);

private:
    void TrackVideoFetchTime(bool isAvailable);

    std::string name;
    std::map<std::string, ActionRequestStatus> fetchStatus;
    VideoFetchedState videoState = VideoFetchedState::Idle;
    std::int64_t fetchVideoStartTime = 0; // milliseconds since 1970
    Finished offerClosedCallback;
    Lifetime lifetime;

    REFLECTED(VideoAdProvider);
};

// The device's own service.
class FacebookVideoAdProvider final : public VideoAdProvider {
public:
    FacebookVideoAdProvider(std::string name, std::int64_t userId);

    static void VideoAdsFacebookTurnOnTestAds(const std::string& /*deviceHash*/) {}

    bool HasVideoAdReady(const std::string& adUnit) const override;
    void ShowVideo(const std::string& adUnit, Finished onFinished) override;
    void Clear() override;

protected:
    void FetchVideoInner(const std::string& adUnit) override;
    void OnVideoFailed(const std::string& adUnit, const std::string& error) override;

private:
    void OnVideoAdLoaded(const std::string& adUnit);
    void OnVideoAdDidClose(const std::string& adUnit);

    std::map<std::string, Ptr<RewardedVideoAd>> videoAds;
    std::map<std::string, bool> loaded;
    RewardedVideos::RewardData rewardData;

    REFLECTED(FacebookVideoAdProvider);
};
