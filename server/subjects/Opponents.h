#pragma once

#include "server/game/GameServer.h"

// People who play when nobody else is there: names of the world's data, with the same figures each time.

// None when there is no such one.
const Json* OpponentOf(GameServer& server, std::int64_t id);
// What "getUserInfo" answers about him.
Json ProfileOf(const Json& opponent);

// Whom the player meets next in an arena: somebody about as good as he was there so far, never the same one twice in a row.
const Json& ChooseOpponent(ServedPlayer& player, int arena);
// After a match against one.
void RememberResult(ServedPlayer& player, int arena, bool hasWon);
