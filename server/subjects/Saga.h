#pragma once

#include "records/events/EventInfo.h"
#include "server/game/Player.h"

class GameServer;

// The player's saga, while his calendar shows it and its prize isn't claimed. Names the friends who brought lives since the last
// time.
std::optional<EventInfo> CurrentSaga(ServedPlayer& player);

// A player has finished his lessons: whoever has invited him gets lives, once.
void ThankInviter(ServedPlayer& newcomer);

bool PlaysSaga(ServedPlayer& player);

// Puts lives that were paid for into his hands and tells his game. False when the product is no lives, or the saga is over.
bool GiveBoughtLives(ServedPlayer& player, const std::string& productId);

void AddSaga(GameServer& server);
