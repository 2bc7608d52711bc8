#pragma once

#include "platform/base/Reflect.h"
#include "platform/math/Color.h"

#include <cstdint>
#include <string>
#include <vector>

// Footballers' cards as the game server sends them. In enumerations without a 0 that value means "not set".

// Where on the pitch a footballer shoots from, or that he keeps the goal.
enum class ZoneType {
    CentralLeft = 1,
    CentralRight = 2,
    Left45 = 3,
    Right45 = 4,
    CornerLeft = 5,
    CornerRight = 6,
    Goalkeeper = 7,
};
REFLECT_ENUM(ZoneType, CentralLeft, CentralRight, Left45, Right45, CornerLeft, CornerRight, Goalkeeper);

enum class StatType {
    ShootPower = 1,
    CurvePower = 2,
    ShootFrequency = 3,
    Reflex = 4,
    Reach = 5,
    Strength = 6,
};
REFLECT_ENUM(StatType, ShootPower, CurvePower, ShootFrequency, Reflex, Reach, Strength);

enum class PlayerState {
    Selected = 1, // plays in his zone
    Locked = 2,
    Unlocked = 3, // owned, not selected
};
REFLECT_ENUM(PlayerState, Selected, Locked, Unlocked);

struct Stat {
    static constexpr float MinValue = 40;
    static constexpr float MaxValue = 100;

    StatType typeId{};
    float value = 0;

    // From 0 to 1, and beyond.
    float NormalizedValue() const { return (value - MinValue) / (MaxValue - MinValue); }

    REFLECT(Stat, typeId, value);
};

struct PlayerLevelInfo {
    int level = 0;
    int bonusPoints = 0; // added to every goal that he scores
    std::vector<Stat> stats;

    REFLECT(PlayerLevelInfo, level, bonusPoints, stats);
};

struct PlayerInfo {
    enum class Rarity {
        Pro = 1,
        Elite = 2,
        Superstar = 3,
        Legend = 4,
    };
    REFLECT_NESTED_ENUM(Rarity, Pro, Elite, Superstar, Legend);

    int id = 0;
    ZoneType zoneId{};
    PlayerLevelInfo levelInfo;
    std::string name;
    int arenaLevelToUnlock = 0;
    Rarity rarityId{};

    REFLECT(PlayerInfo, id, zoneId, levelInfo, name, arenaLevelToUnlock, rarityId);
};

struct UpgradeInfo {
    PlayerLevelInfo nextLevelInfo;
    int requiredCards = 0;
    std::int64_t upgradePrice = 0; // coins

    // Marks the last level in lists that the client builds itself.
    static const Ptr<UpgradeInfo>& None();

    REFLECT(UpgradeInfo, nextLevelInfo, requiredCards, upgradePrice);
};

struct UpgradeProgress {
    Ptr<UpgradeInfo> updateLevelInfo; // none at the last level
    int collectedCards = 0;

    REFLECT(UpgradeProgress, updateLevelInfo, collectedCards);
};

struct PlayerMessage {
    PlayerInfo playerInfo;
    Ptr<UpgradeProgress> upgradeProgress = MakePtr<UpgradeProgress>(MakePtr<UpgradeInfo>());
    PlayerState stateId{};

    REFLECT(PlayerMessage, playerInfo, upgradeProgress, stateId);
};

struct SquadInfo {
    std::vector<Ptr<PlayerMessage>> players; // locked ones, too

    REFLECT(SquadInfo, players);
};

// The kit of a figure in the match.
struct PlayerJerseyDefinition {
    Color colorPrimaryShirt;
    Color colorSecondaryShirt;
    Color colorPrimaryShorts;
    Color colorSecondaryShort;
    Color colorSocks;

    REFLECT(PlayerJerseyDefinition, colorPrimaryShirt, colorSecondaryShirt, colorPrimaryShorts, colorSecondaryShort,
            colorSocks);
};

struct ChangeNameRequest {
    std::string name;

    REFLECT(ChangeNameRequest, name);
};

struct PlayerRewardItem {
    int id = 0;
    int amount = 0;

    REFLECT(PlayerRewardItem, id, amount);
};
