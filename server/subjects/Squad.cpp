#include "server/subjects/Squad.h"

#include "server/game/GameServer.h"
#include "server/subjects/Account.h"
#include "server/subjects/Subjects.h"

SquadInfo& SquadOf(Player& player) {
    SquadInfo& squad = player.State<SquadInfo>();
    if (squad.players.empty())
        squad = player.Server().World("newplayer")["squad"].As<SquadInfo>();
    return squad;
}

void AddSquad(GameServer& server) {
    server.OnLogin([](Player& player, Json& answer) { answer.Set("squad", ToJson(SquadOf(player))); });
}
