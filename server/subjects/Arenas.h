#pragma once

#include "server/game/Player.h"

// After a duel that has a winner. True when it has opened the next arena.
bool CountTrophies(ServedPlayer& player, int arena, bool hasWon);
