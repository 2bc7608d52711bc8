#pragma once

#include "records/store/RewardRecords.h"
#include "records/store/StateAfterPayment.h"

#include <map>
#include <optional>
#include <string>
#include <vector>

// Rewarded videos: what each placement offers, as the game server tells it, and the claims of what was watched.

struct VideoAdRewardInfo {
    std::optional<Currencies> currencies;
    std::optional<PackRewardItem> pack;
    std::optional<BallRewardItem> ball;
    std::optional<PlayerRewardItem> player;

    REFLECT(VideoAdRewardInfo, currencies, pack, ball, player);
};

// The numbers belong to single placements.
struct VideoAdRewardDefinition {
    std::optional<VideoAdRewardInfo> rewardInfo;
    std::optional<int> numberOfSingleplayerLives;
    std::optional<int> currencyBonusMultiplierInPercent;
    std::optional<int> matchPackSpeedUpInSeconds;
    std::optional<int> numberOfFreeKickEventLives; // also of the saga

    REFLECT(VideoAdRewardDefinition, rewardInfo, numberOfSingleplayerLives, currencyBonusMultiplierInPercent,
            matchPackSpeedUpInSeconds, numberOfFreeKickEventLives);
};

struct VideoAdPossibleReward {
    VideoAdRewardDefinition reward;
    float probability = 0; // from 0 to 1
    bool isShownInPreview = false;

    REFLECT(VideoAdPossibleReward, reward, probability, isShownInPreview);
};

// Either certain, or one of several.
struct VideoAdReward {
    std::optional<VideoAdRewardDefinition> guaranteedReward;
    std::optional<std::vector<VideoAdPossibleReward>> possibleRewards;

    REFLECT(VideoAdReward, guaranteedReward, possibleRewards);
};

struct ClientData {
    std::vector<VideoAdReward> rewards;
    std::optional<int> numberOfMatchesToWaitIfCancelled;

    REFLECT(ClientData, rewards, numberOfMatchesToWaitIfCancelled);
};

struct Placement {
    bool Enabled = false; // not while the day's limit is reached
    ClientData clientData;
    std::map<std::string, std::string> ProviderDashboardPlacementIds; // by the provider's name

    template <class Builder>
    static void DescribeOwnType(Builder& type) {
        type.Field("Enabled", &Placement::Enabled)
            .Field("ClientData", &Placement::clientData)
            .Field("ProviderDashboardPlacementIds", &Placement::ProviderDashboardPlacementIds);
    }
};

struct VideoAdBroadcast {
    std::map<std::string, Placement> Placements;

    REFLECT(VideoAdBroadcast, Placements);
};

struct SinglePlayerNoLivesRequest {
    std::optional<int> amountOfLives;
    std::optional<std::int64_t> amountOfCoins;
    std::optional<VideoWatchedInfo> videoWatchedInfo;

    REFLECT(SinglePlayerNoLivesRequest, amountOfLives, amountOfCoins, videoWatchedInfo);
};

struct PvPMatchFinishedRequest {
    std::vector<VideoAdRewardInfo> rewardInfo;
    std::optional<VideoWatchedInfo> videoWatchedInfo;

    REFLECT(PvPMatchFinishedRequest, rewardInfo, videoWatchedInfo);
};

struct MatchPackUnlockSpeedUpRequest {
    int indexOfPack = 0;
    std::int64_t speedUpIntervalInSeconds = 0;
    std::optional<VideoWatchedInfo> videoWatchedInfo;

    REFLECT(MatchPackUnlockSpeedUpRequest, indexOfPack, speedUpIntervalInSeconds, videoWatchedInfo);
};

struct GiftBoxRequest {
    std::vector<VideoAdRewardInfo> rewardInfo;
    std::optional<VideoWatchedInfo> videoWatchedInfo;

    REFLECT(GiftBoxRequest, rewardInfo, videoWatchedInfo);
};

struct FreeBallRequest {
    std::optional<VideoAdRewardInfo> rewardInfo;
    std::optional<VideoWatchedInfo> videoWatchedInfo;

    REFLECT(FreeBallRequest, rewardInfo, videoWatchedInfo);
};

struct FreeKickShotRequest {
    int stageId = 0;
    std::string eventId;
    int amountOfLives = 0;
    std::optional<VideoWatchedInfo> videoWatchedInfo;

    REFLECT(FreeKickShotRequest, stageId, eventId, amountOfLives, videoWatchedInfo);
};

struct AddLivesSagaEventRequest {
    std::string eventId;
    int amountOfLives = 0;
    std::optional<VideoWatchedInfo> videoWatchedInfo;

    REFLECT(AddLivesSagaEventRequest, eventId, amountOfLives, videoWatchedInfo);
};

struct SinglePlayerNoLivesResponse {
    bool success = false;

    REFLECT(SinglePlayerNoLivesResponse, success);
};

// With what the player owns after each step of the reward.
struct GiftBoxResponse {
    bool success = false;
    std::vector<TempStateAfterPayment> temporaryStates;

    REFLECT(GiftBoxResponse, success, temporaryStates);
};
using PvPMatchFinishedResponse = GiftBoxResponse;
using FreeBallResponse = GiftBoxResponse;

struct MatchPackUnlockSpeedUpResponse {
    bool success = false;
    std::vector<Ptr<MatchPackInfo>> matchPacks;

    REFLECT(MatchPackUnlockSpeedUpResponse, success, matchPacks);
};
