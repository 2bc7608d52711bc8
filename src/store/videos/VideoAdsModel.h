#pragma once

#include "records/store/VideoRecords.h"
#include "store/videos/VideoAdProvider.h"

// What the game server has said about rewarded videos since the login: the placements, and what the next video of each brings.
// Lives from one login to the next.
class VideoAdsModel {
public:
    static constexpr const char* SinglePlayerNoLivesPlacement = "SinglePlayerNoLives";
    static constexpr const char* PvPMatchFinishedPlacement = "PvPMatchFinished";
    static constexpr const char* MatchPackUnlockSpeedUpPlacement = "MatchPackUnlockSpeedUp";
    static constexpr const char* FreeBallPlacement = "FreeBall";
    static constexpr const char* GiftBoxPlacement = "GiftBox";
    static constexpr const char* FreeKickFreeShotPlacement = "FreeShotInFreeKickEvent";
    static constexpr const char* GoalPackPlacement = "GoalPack";
    static constexpr const char* DailyBonusPlacement = "DoubleDailyLoginReward";
    static constexpr const char* FreeLivesInSagaEventPlacement = "FreeLivesInSagaEvent";

    explicit VideoAdsModel(std::int64_t userId);
    ~VideoAdsModel();

    Kavrin::Util::BaseLib::NDelegate<> PlacementsUpdated;
    // A placement's name, and whether it has a video.
    Kavrin::Util::BaseLib::NDelegate<std::string, bool> VideoAvailabilityChanged;

    // Nullptr when the server named none.
    const Placement* GetPlacement(const std::string& name) const;
    // Drawn ahead of the video. A claim takes them all.
    std::vector<VideoAdRewardDefinition>& ClaimableRewards(const std::string& name) { return claimableRewards[name]; }
    VideoAdProvider& GetBestProvider() const { return *provider; }
    // Nullptr when the provider has no ad unit for the placement.
    const std::string* AdUnit(const Placement& placement) const;

    void PopulatePlacements(const VideoAdBroadcast& broadcast);
    // Some rewards grow with the highest arena that the player may enter.
    static VideoAdRewardDefinition Repack(const VideoAdRewardDefinition& definition);
    // Just before a duel's sponsor is offered.
    void CalculatePvPPercentageReward(std::int64_t entranceFee);

    const Lifetime& GetLifetime() const { return lifetime; }

private:
    void OnBroadcastReceived(const std::string& json);
    void OnVideoAvailabilityChanged(std::string providerName, std::string adUnit, bool isAvailable);
    static std::vector<VideoAdRewardDefinition> Roll(const ClientData& data);

    std::map<std::string, Placement> allPlacements;
    std::map<std::string, std::vector<VideoAdRewardDefinition>> claimableRewards;
    Ptr<VideoAdProvider> provider;
    Lifetime lifetime;
};
