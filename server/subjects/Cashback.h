#pragma once

#include "server/game/Player.h"

// For three days the gems that a player spends are counted, and then he can claim a share of them.

void CountSpentGems(ServedPlayer& player, std::int64_t gems);
