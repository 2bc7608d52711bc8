#pragma once

#include "server/game/Player.h"
#include "squad/records/PlayerRecords.h"

// All cards of the game, as the player has them.
SquadInfo& SquadOf(Player& player);
