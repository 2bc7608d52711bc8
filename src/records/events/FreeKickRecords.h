#pragma once

#include "records/events/FreeKickLevelInfo.h"
#include "records/match/MatchSettings.h"
#include "records/squad/PackRecords.h"
#include "records/store/StateAfterPayment.h"

#include <optional>
#include <string>
#include <vector>

// What the free-kick cup and the game server say to each other.

struct EventRewardInfo {
    FreeKickGoalType goalType = FreeKickGoalType::Goal;
    PackInfo pack;

    REFLECT(EventRewardInfo, goalType, pack);
};

// A way to get shots.
struct FreeKickPrice {
    std::string productId; // of the store
    int amount = 0;        // shots
    bool freeShot = false; // once
    bool freeVideoShot = false;

    REFLECT(FreeKickPrice, productId, amount, freeShot, freeVideoShot);
};

struct FreeKickStage {
    int id = 0;
    std::vector<EventRewardInfo> rewards;
    std::vector<FreeKickPrice> prices;

    REFLECT(FreeKickStage, id, rewards, prices);
};
using FreeKickStages = std::vector<Ptr<FreeKickStage>>;

struct GetFreeKickEventRequest {
    std::string eventId;

    REFLECT(GetFreeKickEventRequest, eventId);
};

struct GetFreeKickEventResponse {
    FreeKickStages stages;

    REFLECT(GetFreeKickEventResponse, stages);
};

struct StartFreeKickMatchRequest {
    std::string eventId;
    int stage = 0;

    REFLECT(StartFreeKickMatchRequest, eventId, stage);
};

struct FreeKickMatchStartingMessage {
    std::string eventId;
    int stageId = 0;
    MatchSettings matchSettings;
    FreeKickLevelInfo levelInfo;
    int numOfShots = 0;
    std::optional<std::vector<EventRewardInfo>> possibleRewards; // several may share a kind of goal

    REFLECT(FreeKickMatchStartingMessage, eventId, stageId, matchSettings, levelInfo, numOfShots, possibleRewards);
};

struct FreeKickMatchStatus {
    int numOfShotsLeft = 0;
    std::optional<std::vector<FreeKickGoalType>> shotOutcomes;

    REFLECT(FreeKickMatchStatus, numOfShotsLeft, shotOutcomes);
};

// A match that goes on after a login.
struct ActiveFreeKickMatch {
    FreeKickMatchStartingMessage matchStartingMessage;
    FreeKickMatchStatus matchStatus;

    REFLECT(ActiveFreeKickMatch, matchStartingMessage, matchStatus);
};

struct FreeKickMatchStatusUpdateRequest {
    std::string eventId;
    FreeKickGoalType goalType = FreeKickGoalType::Miss;

    REFLECT(FreeKickMatchStatusUpdateRequest, eventId, goalType);
};

struct FreeKickMatchFinishMatch {
    std::string eventId;

    REFLECT(FreeKickMatchFinishMatch, eventId);
};

struct FreeKickMatchFinishMatchResponse {
    StateAfterPayment stateAfterMatchFinished;

    REFLECT(FreeKickMatchFinishMatchResponse, stateAfterMatchFinished);
};
