#pragma once

#include "records/squad/PlayerRecords.h"
#include "server/game/Player.h"

// All cards of the game, as the player has them.
SquadInfo& SquadOf(ServedPlayer& player);
// For the player: first what he owns, then the locked ones in the order in which they can be won.
Json SquadDocument(ServedPlayer& player);
// A locked card is the player's from its first copy on.
void GiveCopies(PlayerMessage& card, int copies);
void GiveCopies(ServedPlayer& player, int id, int copies);
