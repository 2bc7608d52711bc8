#pragma once

#include "server/game/Player.h"

// For a duel that has ended.
void CountLeaguePoints(ServedPlayer& player, int arena, bool hasWon);
