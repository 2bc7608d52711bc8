#pragma once

#include "server/game/Player.h"

#include <string>

class GameServer;

// The free-kick cup's match that the player hasn't finished yet, for his next login. Null without one.
Json ActiveCupMatchOf(ServedPlayer& player);

bool PlaysCup(ServedPlayer& player);

// Shots that were paid for: they open a match of the stage, whose number is given as text. While another match is being played
// they wait in the stage. False when the product is no shots, or the cup is over.
bool GiveBoughtShots(ServedPlayer& player, const std::string& productId, const std::string& stageId);

void AddCup(GameServer& server);
