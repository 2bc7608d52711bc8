#pragma once

#include "records/Currencies.h"
#include "records/events/FreeKickLevelInfo.h"
#include "records/match/MatchSettings.h"

#include <string>

// What the game and its server say to each other about a saga: stages that are played one after the other with a stock of lives.
// Who passes them all gets a share of the gems.

struct SagaStage {
    int id = 0;
    bool completed = false;
    int usersCompleted = 0; // players who have passed it

    REFLECT(SagaStage, id, completed, usersCompleted);
};

struct SagaEventProgressState {
    std::vector<SagaStage> stages; // in the order of play

    REFLECT(SagaEventProgressState, stages);
};

struct SagaEventFinishedState {
    int usersCompleted = 0; // players who have passed the last stage
    std::int64_t userReward = 0; // the player's own share; 0 when he won nothing

    REFLECT(SagaEventFinishedState, usersCompleted, userReward);
};

struct SagaLifePrice {
    std::string productId;
    int amount = 0; // lives
    bool freeVideoLife = false; // for a video, without a product

    REFLECT(SagaLifePrice, productId, amount, freeVideoLife);
};

struct SagaEventMessage {
    int lives = 0;
    int prizePool = 0; // gems
    SagaEventProgressState progressState;
    std::optional<SagaEventFinishedState> finishedState;
    int numberOfLivesReferralGives = 0;
    std::vector<SagaLifePrice> prices;

    REFLECT(SagaEventMessage, lives, prizePool, progressState, finishedState, numberOfLivesReferralGives, prices);
};

struct GetSagaEventInfoRequest {
    std::string eventId;

    REFLECT(GetSagaEventInfoRequest, eventId);
};

struct GetSagaEventInfoResponse {
    SagaEventMessage sagaEvent;

    REFLECT(GetSagaEventInfoResponse, sagaEvent);
};

struct SagaEventFinishedRequest {
    std::string eventId;
    std::int64_t prize = 0;

    REFLECT(SagaEventFinishedRequest, eventId, prize);
};

struct SagaEventFinishedResponse {
    std::optional<Currencies> currencies;

    REFLECT(SagaEventFinishedResponse, currencies);
};

struct SagaLivesBoughtBroadcast {
    std::string eventId;
    int extraLives = 0;

    REFLECT(SagaLivesBoughtBroadcast, eventId, extraLives);
};

struct SagaMatchStartRequest {
    std::string eventId;
    int stage = 0; // its id

    REFLECT(SagaMatchStartRequest, eventId, stage);
};

struct SagaMatchStartResponse {
    std::string eventId;
    int stageId = 0;
    MatchSettings matchSettings;
    FreeKickLevelInfo levelInfo;
    std::vector<FreeKickGoalType> objectives; // any of them passes the stage

    REFLECT(SagaMatchStartResponse, eventId, stageId, matchSettings, levelInfo, objectives);
};

struct FinishSagaMatchRequest {
    std::string eventId;
    FreeKickGoalType goalType = FreeKickGoalType::Miss;
    int stageId = 0;

    REFLECT(FinishSagaMatchRequest, eventId, goalType, stageId);
};

struct FinishSagaMatchResponse {
    SagaEventMessage sagaEvent;

    REFLECT(FinishSagaMatchResponse, sagaEvent);
};
