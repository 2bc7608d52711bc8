#pragma once

#include "pvp/leagues/LeaderboardRecords.h"

#include <string>

struct SeasonTime {
    // "Season ends in 2d 11h", behind a clock.
    static std::string Text(const Leaderboard& week);
};
