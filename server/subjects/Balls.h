#pragma once

#include "records/squad/BallRecords.h"
#include "server/game/Player.h"

BallsInventoryInfo& BallsOf(ServedPlayer& player);
void GiveBalls(ServedPlayer& player, BallType type, int amount);
// Refused when he has none.
void ChooseBall(ServedPlayer& player, BallType type);
// The answer of a purchase, in the shop or during a match.
Json BuyBalls(ServedPlayer& player, const std::string& productId, std::int64_t priceInGems);
