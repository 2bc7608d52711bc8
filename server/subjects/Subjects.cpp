#include "server/subjects/Subjects.h"

void AddSubjects(GameServer& server) {
    AddLeagues(server); // before anybody tells the player his division
    AddAccount(server);
    AddSettings(server);
    AddTutorial(server);
    AddSquad(server);
    AddDuels(server); // pays balls back
    AddArenas(server);
    AddBalls(server);
    AddFriends(server);
    AddPacks(server);
    AddSinglePlayer(server);
    AddEvents(server);
    AddShop(server);
    AddVideos(server);
    AddDailyRewards(server);
    AddHelp(server);
    AddCashback(server);
    AddWallet(server); // after all that pay somebody at his login
}
