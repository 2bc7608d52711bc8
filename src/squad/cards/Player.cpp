#include "squad/cards/Player.h"

#include "settings/game/SimulationSettings.h"
#include "platform/math/Scalar.h"

const Ptr<UpgradeInfo>& UpgradeInfo::None() {
    static const auto& none = *new Ptr<UpgradeInfo>(MakePtr<UpgradeInfo>());
    return none;
}

Ptr<Player> Player::SinglePlayerGoalKeeper() {
    const auto card = MakePtr<PlayerMessage>();
    card->playerInfo.levelInfo.stats = {{StatType::Reflex, 50}, {StatType::Reach, 50}, {StatType::Strength, 50}};
    return MakePtr<Player>(card);
}

Ptr<Player> Player::TutorialShooter() {
    const Ref<SimulationSettings> settings = SimulationSettings::I();
    const auto card = MakePtr<PlayerMessage>();
    card->playerInfo.name = "Jaro Kestel";
    card->playerInfo.rarityId = PlayerInfo::Rarity::Pro;
    card->playerInfo.levelInfo.stats = {{StatType::CurvePower, float(settings->DebugCurvePower)},
                                        {StatType::ShootPower, float(settings->DebugShotPower)}};
    return MakePtr<Player>(card);
}

bool Player::HasUpgrade() const {
    const Ptr<UpgradeInfo>& next = message->upgradeProgress->updateLevelInfo;
    return next && next != UpgradeInfo::None();
}

int Player::RequiredCards() const {
    return HasUpgrade() ? message->upgradeProgress->updateLevelInfo->requiredCards : 0;
}

std::int64_t Player::UpgradePrice() const { return message->upgradeProgress->updateLevelInfo->upgradePrice; }

int Player::UpgradeBonusPoints() const {
    return HasUpgrade() ? message->upgradeProgress->updateLevelInfo->nextLevelInfo.bonusPoints : 0;
}

const std::vector<Stat>* Player::StatsUpgrade() const {
    return HasUpgrade() ? &message->upgradeProgress->updateLevelInfo->nextLevelInfo.stats : nullptr;
}

const Stat* Player::GetStat(StatType type) const {
    for (const Stat& stat : Stats())
        if (stat.typeId == type)
            return &stat;
    return nullptr;
}

float Player::GetStatNormalizedValue(StatType type) const {
    const Stat* stat = GetStat(type);
    return stat ? stat->NormalizedValue() : 0;
}

int Player::GetPlayerOvr(const std::vector<Stat>& stats) {
    if (stats.empty())
        return 0;
    float sum = 0;
    for (const Stat& stat : stats)
        sum += stat.value;
    return CeilToInt(sum / float(stats.size()));
}

int Player::GetAmountOfStars() const { return Clamp((GetPlayerOvr() - 50) / 10 + 1, 1, 5); }
