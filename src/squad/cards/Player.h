#pragma once

#include "records/squad/PlayerRecords.h"

// One card of a squad. It shows whatever its record holds; a refreshed squad has new cards.
class Player {
public:
    static constexpr float StatMinValue = Stat::MinValue;
    static constexpr float StatMaxValue = Stat::MaxValue;

    explicit Player(Ptr<PlayerMessage> message) : message(std::move(message)) {}

    // The opponent of matches for one.
    static Ptr<Player> SinglePlayerGoalKeeper();
    static Ptr<Player> TutorialShooter();

    const Ptr<PlayerMessage>& GetPlayerMessage() const { return message; }

    int Id() const { return message->playerInfo.id; }
    ZoneType Zone() const { return message->playerInfo.zoneId; }
    const std::string& Name() const { return message->playerInfo.name; }
    PlayerInfo::Rarity Rarity() const { return message->playerInfo.rarityId; }
    int UnlockArenaLevel() const { return message->playerInfo.arenaLevelToUnlock; }
    int Level() const { return message->playerInfo.levelInfo.level; }
    int BonusPoints() const { return message->playerInfo.levelInfo.bonusPoints; }
    const std::vector<Stat>& Stats() const { return message->playerInfo.levelInfo.stats; }

    bool IsSelected() const { return message->stateId == PlayerState::Selected; }
    bool IsLocked() const { return message->stateId == PlayerState::Locked; }
    bool IsUnlocked() const { return message->stateId == PlayerState::Unlocked; }

    int CollectedCards() const { return message->upgradeProgress->collectedCards; }
    bool HasUpgrade() const;
    bool CanUpgrade() const { return HasUpgrade() && CollectedCards() >= RequiredCards(); }
    int RequiredCards() const;
    std::int64_t UpgradePrice() const; // only with an upgrade
    int UpgradeBonusPoints() const;
    // In the order of Stats(); nullptr without an upgrade.
    const std::vector<Stat>* StatsUpgrade() const;

    // Nullptr when he has no such stat.
    const Stat* GetStat(StatType type) const;
    // From 0 to 1 for 40 to 100, and beyond; 0 when he has no such stat.
    float GetStatNormalizedValue(StatType type) const;
    static float GetStatNormalizedValue(float value) { return Stat{.value = value}.NormalizedValue(); }

    // The overall rating: the average of the stats, rounded up.
    static int GetPlayerOvr(const std::vector<Stat>& stats);
    int GetPlayerOvr() const { return GetPlayerOvr(Stats()); }
    int GetAmountOfStars() const; // 1 to 5

private:
    Ptr<PlayerMessage> message;
};
