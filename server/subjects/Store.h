#pragma once

#include "platform/base/Json.h"

class GameServer;

// The store that bills real money, with play money: nobody is asked for any.

// Of the products in a list; the others are left out.
Json StorePrices(GameServer& server, const Json& productIds);

// One order: {"order": NUMBER, "productId": ..., "userId": ..., "parameters": {...}}. Answers "paid", or "refused" when
// nothing was taken. The order and its goods are kept together or not at all, and one that comes again gets its first answer.
std::string BuyInStore(GameServer& server, const Json& order);
