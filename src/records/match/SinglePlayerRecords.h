#pragma once

#include "records/Currencies.h"
#include "records/match/LevelInfo.h"
#include "records/match/MatchSettings.h"
#include "records/match/ShotInfo.h"

#include <optional>
#include <string>
#include <vector>

// What the game and its server say to each other about a solo match.

struct SingleplayerCoinsMilestone {
    std::int64_t coins = 0;
    int points = 0; // the score that reaches it

    REFLECT(SingleplayerCoinsMilestone, coins, points);
};

struct SingleMatchSettings {
    MatchSettings matchSettings;
    std::vector<SingleplayerCoinsMilestone> coinsMilestones; // by growing points
    // From one milestone to the next beyond the last one of the list.
    std::int64_t coinsIncrement = 0;
    int pointsIncrement = 0;
    std::vector<std::int64_t> livesPrice; // in gems, the next one first
    int numberOfLives = 0;

    REFLECT(SingleMatchSettings, matchSettings, coinsMilestones, coinsIncrement, pointsIncrement, livesPrice,
            numberOfLives);
};

struct StartSingleMatchResponse {
    bool success = false;
    LevelInfo levelInfo;
    SingleMatchSettings singleMatchSettings;
    int personalBest = 0;

    REFLECT(StartSingleMatchResponse, success, levelInfo, singleMatchSettings, personalBest);
};

struct UpdateSingleMatchStatusMessage {
    int goals = 0;
    int misses = 0; // that cost a life
    std::string status;
    int score = 0;
    ShotInfo shot;

    REFLECT(UpdateSingleMatchStatusMessage, goals, misses, status, score, shot);
};

struct SinglePlayerMatchFinished {
    int score = 0;
    std::int64_t coins = 0;
    bool claimCoins = false;

    REFLECT(SinglePlayerMatchFinished, score, coins, claimCoins);
};

struct BuySingleMatchRequest {
    std::int64_t price = 0; // in gems

    REFLECT(BuySingleMatchRequest, price);
};

struct BuySingleMatchLifeResponse {
    std::optional<Currencies> currencies; // missing when the purchase was refused

    REFLECT(BuySingleMatchLifeResponse, currencies);
};
