#include "server/subjects/Subjects.h"

void AddSubjects(GameServer& server) {
    AddAccount(server);
    AddSettings(server);
    AddTutorial(server);
    AddSquad(server);
    AddBalls(server);
    AddPacks(server);
    AddSinglePlayer(server);
    AddShop(server);
    AddVideos(server);
    AddWallet(server); // after all that pay somebody at his login
}
