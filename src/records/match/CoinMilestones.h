#pragma once

#include "records/match/SinglePlayerRecords.h"

// The coins of a solo match grow with its score in steps: first those of a list, then equal ones without end.

// The highest one that the score reaches; no coins and no points below the first.
inline SingleplayerCoinsMilestone CurrentMilestone(const SingleMatchSettings& settings, int score) {
    SingleplayerCoinsMilestone current;
    for (const SingleplayerCoinsMilestone& milestone : settings.coinsMilestones) {
        if (milestone.points > score)
            return current;
        current = milestone;
    }
    if (settings.pointsIncrement > 0) {
        const int steps = (score - current.points) / settings.pointsIncrement;
        current.points += steps * settings.pointsIncrement;
        current.coins += steps * settings.coinsIncrement;
    }
    return current;
}

// None when the settings end with their list.
inline std::optional<SingleplayerCoinsMilestone> NextMilestone(const SingleMatchSettings& settings, int score) {
    for (const SingleplayerCoinsMilestone& milestone : settings.coinsMilestones)
        if (milestone.points > score)
            return milestone;
    if (settings.pointsIncrement <= 0)
        return std::nullopt;
    SingleplayerCoinsMilestone next = CurrentMilestone(settings, score);
    next.points += settings.pointsIncrement;
    next.coins += settings.coinsIncrement;
    return next;
}
