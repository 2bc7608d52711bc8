#pragma once

#include "platform/base/Reflect.h"

#include <vector>

// The arenas of the duels, as the game server sends them.

struct ArenaInfo {
    int level = 0; // its number
    int coinsEntryFee = 0;
    int coinsPrize = 0;
    int trophiesForWin = 0;
    int trophiesForLoss = 0; // taken away
    int maxTrophies = 0;
    int trophiesCollected = 0;
    bool unlocked = false;
    int trophiesForUnlock = 0; // of all arenas together

    REFLECT(ArenaInfo, level, coinsEntryFee, coinsPrize, trophiesForWin, trophiesForLoss, maxTrophies, trophiesCollected, unlocked,
            trophiesForUnlock);
};

struct StartMatchMakingRequest {
    int arenaLevel = 0;

    REFLECT(StartMatchMakingRequest, arenaLevel);
};

struct GetArenasResponse {
    std::vector<Ptr<ArenaInfo>> arenas;

    REFLECT(GetArenasResponse, arenas);
};
