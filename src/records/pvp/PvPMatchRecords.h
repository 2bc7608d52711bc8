#pragma once

#include "records/Currencies.h"
#include "records/events/FreeKickRecords.h"
#include "records/login/UserRecords.h"
#include "records/match/LevelInfo.h"
#include "records/match/MatchSettings.h"
#include "records/match/ShotInfo.h"
#include "records/pvp/LeaderboardRecords.h"
#include "records/squad/BallRecords.h"
#include "records/squad/PlayerRecords.h"
#include "records/store/RewardRecords.h"

// What the game and its server say to each other about a match of two players. One of them is the home side.

struct MatchClubInfo {
    Ptr<Kavrin::Torvane::UserInfoExtended> userInfoExtended;
    std::vector<Ptr<PlayerMessage>> players; // one for each zone
    Ptr<BallInfo> ball;

    REFLECT(MatchClubInfo, userInfoExtended, players, ball);
};

struct MatchStartingResponse {
    std::string matchId;
    Ptr<MatchClubInfo> homeClub;
    Ptr<MatchClubInfo> awayClub;
    int matchIdHash = 0; // seed of the match's scenarios
    int maxGameTime = 0; // seconds
    int arenaLevel = 0;
    std::int64_t arenaEntryFee = 0;
    Ptr<LevelInfo> levelInfo;
    Ptr<MatchSettings> matchSettings;
    MatchMode matchType = MatchMode::PvP;
    std::int64_t startsIn = 0; // milliseconds

    REFLECT(MatchStartingResponse, matchId, homeClub, awayClub, matchIdHash, maxGameTime, arenaLevel, arenaEntryFee, levelInfo,
            matchSettings, matchType, startsIn);
};

// A side's totals as the server counts them.
struct MatchStats {
    int score = 0;
    int shots = 0;
    int goals = 0;
    double goalPercent = 0; // 0.5 is 50 %
    int saves = 0;
    int bonusPoints = 0;
    int ballBonuses = 0;
    int playerBonuses = 0;

    REFLECT(MatchStats, score, shots, goals, goalPercent, saves, bonusPoints, ballBonuses, playerBonuses);
};

// A match that goes on after a new login.
struct ActivePvpMatch {
    Ptr<MatchStartingResponse> matchStartingResponse;
    Ptr<MatchStats> homeMatchStats;
    Ptr<MatchStats> awayMatchStats;
    std::string homeStatus;
    std::string awayStatus;
    int remainingSeconds = 0;

    REFLECT(ActivePvpMatch, matchStartingResponse, homeMatchStats, awayMatchStats, homeStatus, awayStatus, remainingSeconds);
};

struct ActiveMatchResponse {
    Ptr<ActivePvpMatch> activePvpMatch;
    Ptr<ActiveFreeKickMatch> activeFreeKickMatch; // of the cup

    REFLECT(ActiveMatchResponse, activePvpMatch, activeFreeKickMatch);
};

// Sent after each scenario, with the totals so far.
struct UpdatePvPMatchStatusMessage {
    int goals = 0;
    int saves = 0;
    int misses = 0; // saves included
    int score = 0;
    ShotInfo shot;
    bool lastShot = false;

    REFLECT(UpdatePvPMatchStatusMessage, goals, saves, misses, score, shot, lastShot);
};

struct UpdateMatchStatusResponse {
    Ptr<ShotInfo> homeShot; // the last one that the side reported
    Ptr<ShotInfo> awayShot;
    int homeScore = 0;
    int awayScore = 0;
    std::int64_t homeUserId = 0;
    std::int64_t awayUserId = 0;
    int maxGameTime = 0;
    int remainingSeconds = 0;

    REFLECT(UpdateMatchStatusResponse, homeShot, awayShot, homeScore, awayScore, homeUserId, awayUserId, maxGameTime,
            remainingSeconds);
};

struct MatchRewardPack {
    std::vector<Ptr<MatchPackInfo>> rewardPacks; // the slots after the match
    Ptr<MatchPackInfo> newestPack;               // the one that was won
    int newestPackSlot = -1;                     // below 0 when no slot was free

    REFLECT(MatchRewardPack, rewardPacks, newestPack, newestPackSlot);
};

struct MatchFinishedResponse {
    Ptr<UpdateMatchStatusResponse> updateMatchStatusResponse;
    Ptr<MatchStats> homeMatchStats;
    Ptr<MatchStats> awayMatchStats;
    Currencies currencies; // the purse afterwards
    Ptr<BallsInventoryInfo> ballsInventory;
    bool newArenaUnlocked = false;
    Ptr<MatchRewardPack> matchRewardPack;
    Ptr<GoalGiftRewardInfo> goalGiftRewardInfo;
    std::int64_t prize = 0; // coins
    int userTrophiesTotal = 0;
    Ptr<Leaderboard> newLeaderboardFragment; // the rows around the player
    int oldLeaderboardPosition = 0;          // 1 is the top

    REFLECT(MatchFinishedResponse, updateMatchStatusResponse, homeMatchStats, awayMatchStats, currencies, ballsInventory,
            newArenaUnlocked, matchRewardPack, goalGiftRewardInfo, prize, userTrophiesTotal, newLeaderboardFragment,
            oldLeaderboardPosition);
};

struct OpponentChangedZerkosBall {
    BallType typeId = BallType::Default;

    REFLECT(OpponentChangedZerkosBall, typeId);
};
