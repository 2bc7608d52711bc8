#pragma once

#include "records/Currencies.h"
#include "records/squad/PlayerRecords.h"

struct SelectPlayerRequest {
    int playerId = 0;
    ZoneType zoneId{};

    REFLECT(SelectPlayerRequest, playerId, zoneId);
};

struct UpgradePlayerRequest {
    int playerId = 0;
    std::int64_t priceInCoins = 0; // as the player saw it

    REFLECT(UpgradePlayerRequest, playerId, priceInCoins);
};

struct UpgradePlayerResponse {
    SquadInfo squad;
    Currencies currencies;

    REFLECT(UpgradePlayerResponse, squad, currencies);
};
