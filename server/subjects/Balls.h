#pragma once

#include "server/game/Player.h"
#include "squad/records/BallRecords.h"

BallsInventoryInfo& BallsOf(Player& player);
