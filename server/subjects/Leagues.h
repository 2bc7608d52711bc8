#pragma once

#include "records/pvp/LeaderboardRecords.h"
#include "server/game/Player.h"

// For a duel that has ended. Gives the player's place before, and the rows around the new one.
struct LeagueStep {
    int oldPosition = 0;
    Leaderboard rows;
};
LeagueStep CountLeaguePoints(ServedPlayer& player, int arena, bool hasWon);
