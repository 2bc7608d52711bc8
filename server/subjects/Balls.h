#pragma once

#include "server/game/Player.h"
#include "squad/records/BallRecords.h"

BallsInventoryInfo& BallsOf(Player& player);
void GiveBalls(Player& player, BallType type, int amount);
// The answer of a purchase, in the shop or during a match.
Json BuyBalls(Player& player, const std::string& productId, std::int64_t priceInGems);
