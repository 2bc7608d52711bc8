#include "server/subjects/Balls.h"

#include "server/game/GameServer.h"
#include "server/subjects/Account.h"
#include "server/subjects/Subjects.h"

BallsInventoryInfo& BallsOf(Player& player) {
    BallsInventoryInfo& inventory = player.State<BallsInventoryInfo>();
    if (inventory.balls.empty())
        inventory = player.Server().World("newplayer")["ballsInventory"].As<BallsInventoryInfo>();
    return inventory;
}

void AddBalls(GameServer& server) {
    server.OnLogin([](Player& player, Json& answer) { answer.Set("ballsInventory", ToJson(BallsOf(player))); });
}
