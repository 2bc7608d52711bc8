#pragma once

#include "platform/base/DateTime.h"
#include "records/squad/PackRecords.h"

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

// Packs that the player is given or has won, as the game server sends them. Times left are in milliseconds from the moment of
// the answer; the client keeps the moment when they are over.

struct MatchPackInfo {
    int index = 0; // of its slot
    PackInfo packInfo;
    std::int64_t timeLeftForUnlock = 0; // the whole time while it is locked
    bool unlockInProgress = false;
    int instantOpenPriceInGems = 0;

    std::int64_t TimeWhenPackUnlocks = 0; // milliseconds since 1970, never sent
    void CalculateTimeWhenPackUnlocks();
    TimeSpan TimeLeft() const; // until then
    bool IsReady() const { return unlockInProgress && TimeLeft() <= TimeSpan(); }
    // The price shrinks with the time.
    int GemsRequiredForInstantUnlock() const;

    REFLECT(MatchPackInfo, index, packInfo, timeLeftForUnlock, unlockInProgress, instantOpenPriceInGems);
};

struct FreePackInfo {
    PackInfo packInfo;
    std::int64_t timeLeftForUnlock = 0;

    std::int64_t TimeWhenPackUnlocks = 0;
    void CalculateTimeWhenPackUnlocks();
    TimeSpan TimeLeft() const;
    bool IsReady() const { return TimeLeft() <= TimeSpan(); }
    PackType typeId() const { return packInfo.typeId; }

    REFLECT(FreePackInfo, packInfo, timeLeftForUnlock);
};

struct FreeGiftRewardInfo {
    std::vector<Ptr<FreePackInfo>> rewardPack; // two

    REFLECT(FreeGiftRewardInfo, rewardPack);
};

struct GoalGiftRewardInfo {
    std::int64_t goalsCollected = 0;
    std::int64_t goalsRequired = 0;
    PackInfo packInfo;
    std::int64_t timeWhenBecomesAvailable = 0; // milliseconds since 1970

    TimeSpan TimeLeft() const;

    REFLECT(GoalGiftRewardInfo, goalsCollected, goalsRequired, packInfo, timeWhenBecomesAvailable);
};

// Which video was watched for a reward.
struct VideoWatchedInfo {
    std::string providerName;
    std::string placementName;

    REFLECT(VideoWatchedInfo, providerName, placementName);
};

struct ClaimLoginRewardRequest {
    bool coinsDoubled = false;

    REFLECT(ClaimLoginRewardRequest, coinsDoubled);
};

struct ClaimGoalPackRequest {
    std::optional<VideoWatchedInfo> videoWatchedInfo;

    REFLECT(ClaimGoalPackRequest, videoWatchedInfo);
};

struct StartMatchPackUnlockRequest {
    int indexOfPack = 0;

    REFLECT(StartMatchPackUnlockRequest, indexOfPack);
};

struct StartMatchPackUnlockResponse {
    std::vector<Ptr<MatchPackInfo>> matchPacks; // an empty slot is none

    REFLECT(StartMatchPackUnlockResponse, matchPacks);
};

struct OpenMatchPackRequest {
    int indexOfPack = 0;

    REFLECT(OpenMatchPackRequest, indexOfPack);
};

struct OpenMatchPackResponse {
    std::vector<Ptr<MatchPackInfo>> matchPacks;
    Ptr<PackContent> packContent;

    REFLECT(OpenMatchPackResponse, matchPacks, packContent);
};

struct InstantOpenMatchPackRequest {
    int indexOfPack = 0; // -1: the one just won, which found no slot
    int priceInGems = 0;

    REFLECT(InstantOpenMatchPackRequest, indexOfPack, priceInGems);
};

struct OpenGoalPackResponse {
    Ptr<GoalGiftRewardInfo> goalPack;
    Ptr<PackContent> packContent;

    REFLECT(OpenGoalPackResponse, goalPack, packContent);
};

struct OpenFreePackResponse {
    Ptr<FreeGiftRewardInfo> freePacks;
    Ptr<PackContent> packContent;

    REFLECT(OpenFreePackResponse, freePacks, packContent);
};
