#include "server/subjects/Subjects.h"

void AddSubjects(GameServer& server) {
    AddLeagues(server); // before anybody tells the player his division
    AddAccount(server);
    AddSettings(server);
    AddTutorial(server);
    AddSquad(server);
    AddBalls(server);
    AddPacks(server);
    AddSinglePlayer(server);
    AddEvents(server);
    AddShop(server);
    AddVideos(server);
    AddWallet(server); // after all that pay somebody at his login
}
