#pragma once

#include "records/pvp/PvPMatchRecords.h"

// A challenge that two friends play alone, one after the other.

struct AsyncChallengeMatchStartingResponse {
    std::string matchId; // of the challenge, too
    MatchMode matchType = MatchMode::AsyncChallenge;
    Ptr<MatchClubInfo> homeClub;
    Ptr<MatchClubInfo> awayClub;
    int maxGameTime = 0; // seconds
    int matchIdHash = 0; // seed of the match's scenarios
    Ptr<LevelInfo> levelInfo;
    Ptr<MatchSettings> matchSettings;
    std::int64_t startTime = 0; // milliseconds since 1970

    REFLECT(AsyncChallengeMatchStartingResponse, matchId, matchType, homeClub, awayClub, maxGameTime, matchIdHash, levelInfo,
            matchSettings, startTime);
};

struct AsyncChallengeUserRequest {
    std::int64_t userId = 0;

    REFLECT(AsyncChallengeUserRequest, userId);
};

struct AsyncChallengeUserResponse {
    bool success = false;
    Ptr<AsyncChallengeMatchStartingResponse> matchStarting;

    REFLECT(AsyncChallengeUserResponse, success, matchStarting);
};

struct RespondToAsyncChallengeRequest {
    std::string challengeId;

    REFLECT(RespondToAsyncChallengeRequest, challengeId);
};

struct RespondToAsyncChallengeResponse {
    bool success = false;
    Ptr<MatchStats> opponentStats; // the challenger's
    Ptr<AsyncChallengeMatchStartingResponse> matchStarting;

    REFLECT(RespondToAsyncChallengeResponse, success, opponentStats, matchStarting);
};

struct SendOfflineChallengeRequest {
    std::string challengeId;
    std::int64_t opponentId = 0;
    BallType ballTypeId = BallType::Default;
    MatchStats stats;

    REFLECT(SendOfflineChallengeRequest, challengeId, opponentId, ballTypeId, stats);
};

struct SendOfflineChallengeResponse {
    bool status = false;
    Ptr<BallsInventoryInfo> ballsInventory;

    REFLECT(SendOfflineChallengeResponse, status, ballsInventory);
};
