#pragma once

#include "records/Currencies.h"
#include "records/squad/BallRecords.h"
#include "records/squad/PlayerRecords.h"

#include <optional>
#include <vector>

// Packs as the game server describes them, and what an opened one gave.

enum class PackType {
    Bronze = 0,
    Silver = 1,
    Gold = 2,
    Platinum = 3,
    Free = 4,
    Goal = 5,
    Quartz = 6,
    Emerald = 7,
    Sapphire = 8,
    Ruby = 9,
    Diamond = 10,
    None = 2147483647,
};
REFLECT_ENUM(PackType, Bronze, Silver, Gold, Platinum, Free, Goal, Quartz, Emerald, Sapphire, Ruby, Diamond, None);

// The bonus counts come on top of the others.
struct PackInfo {
    PackType typeId = PackType::Bronze;
    int level = 0;   // of the arena that it belongs to
    int subType = 0; // shown after the name from 1 on
    int totalCards = 0;
    int totalCardsBonus = 0;
    int proCards = 0;
    int proCardsBonus = 0;
    int eliteCards = 0; // at least
    int eliteCardsBonus = 0;
    int superstarCards = 0;
    int superstarCardsBonus = 0;
    int legendCards = 0;
    int legendCardsBonus = 0;
    bool hasPotentialGems = false;
    bool hasPotentialBalls = false;
    bool hasPotentialCoins = false;
    std::optional<BallType> guaranteedBallType;
    int guaranteedBallAmount = 0;

    REFLECT(PackInfo, typeId, level, subType, totalCards, totalCardsBonus, proCards, proCardsBonus, eliteCards,
            eliteCardsBonus, superstarCards, superstarCardsBonus, legendCards, legendCardsBonus, hasPotentialGems,
            hasPotentialBalls, hasPotentialCoins, guaranteedBallType, guaranteedBallAmount);
};

// Everything that the player owns after the pack.
struct PackContent {
    PackType typeId = PackType::Bronze;
    Ptr<SquadInfo> squad;
    std::optional<Currencies> currencies;
    Ptr<BallsInventoryInfo> ballsInventory;

    REFLECT(PackContent, typeId, squad, currencies, ballsInventory);
};

// A pack named as a reward.
struct PackRewardItem {
    PackType typeId = PackType::Bronze;
    int level = 0;

    REFLECT(PackRewardItem, typeId, level);
};

struct PackShopItem {
    int priceInGems = 0;
    PackInfo packInfo;

    REFLECT(PackShopItem, priceInGems, packInfo);
};

struct GetPackInfoRequest {
    int typeId = 0; // a PackType
    int level = 0;

    REFLECT(GetPackInfoRequest, typeId, level);
};
