#pragma once

#include "records/pvp/LeaderboardRecords.h"

#include <string>

struct SeasonTime {
    // "Season ends in 2d 11h", behind a clock.
    static std::string Text(const Leaderboard& week);
};
