#pragma once

#include "records/Currencies.h"

#include <optional>
#include <vector>

// For some days the gems that the player spends are counted, and then he gets a share of them back.

struct CashbackMilestone {
    std::int64_t gems = 0; // to be spent
    int percent = 0;

    REFLECT(CashbackMilestone, gems, percent);
};

struct CashbackEvent {
    std::int64_t currentAmountOfGems = 0;      // spent so far
    std::vector<CashbackMilestone> milestones; // the lowest first
    std::int64_t currentRewardInGems = 0;
    std::int64_t remainingTimeInSeconds = 0; // the client counts it down

    std::int64_t EndTimestamp = 0; // milliseconds since 1970, never sent
    void CalculateEndTimestamp();
    bool IsFinished() const { return remainingTimeInSeconds <= 0; }

    REFLECT(CashbackEvent, currentAmountOfGems, milestones, currentRewardInGems, remainingTimeInSeconds);
};

struct ClaimCashbackRewardRequest {
    std::int64_t rewardInGems = 0;

    REFLECT(ClaimCashbackRewardRequest, rewardInGems);
};

struct ClaimCashbackRewardResponse {
    std::optional<Currencies> currencies;

    REFLECT(ClaimCashbackRewardResponse, currencies);
};
