#pragma once

#include "server/game/GameServer.h"

// People who play when nobody else is there: names of the world's data, with the same figures each time.

// None when there is no such one.
const Json* OpponentOf(GameServer& server, std::int64_t id);
// What "getUserInfo" answers about him.
Json ProfileOf(const Json& opponent);
