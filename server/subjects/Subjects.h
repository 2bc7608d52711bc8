#pragma once

class GameServer;

// What the game server knows, a file for each subject. Later ones see what those before them did to a login.
void AddLeagues(GameServer& server);
void AddAccount(GameServer& server);
void AddSettings(GameServer& server);
void AddTutorial(GameServer& server);
void AddSquad(GameServer& server);
void AddBalls(GameServer& server);
void AddArenas(GameServer& server);
void AddDuels(GameServer& server);
void AddFriends(GameServer& server);
void AddPacks(GameServer& server);
void AddSinglePlayer(GameServer& server);
void AddEvents(GameServer& server);
void AddShop(GameServer& server);
void AddVideos(GameServer& server);
void AddDailyRewards(GameServer& server);
void AddHelp(GameServer& server);
void AddCashback(GameServer& server);
void AddWallet(GameServer& server);

void AddSubjects(GameServer& server);
