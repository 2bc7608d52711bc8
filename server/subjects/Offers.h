#pragma once

#include "server/game/Player.h"

#include <string>

class GameServer;

// Offers for real money. Each begins once, when its arena opens, and lasts for its hours; its deals follow one another as they
// are bought. Tells the player's game which there are, in his language.
void TellOffers(ServedPlayer& player);

// What was paid for is the player's, and his game is told. False when the product is no offer, or the deal isn't on sale.
bool GiveBoughtOffer(ServedPlayer& player, const std::string& productId, const std::string& dealId);
