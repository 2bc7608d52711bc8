#pragma once

#include "online/models/GameModel.h"
#include "pvp/leaderboards/DivisionRecords.h"

// The rules of the player's league.
class LeaderboardsModel final : public GameModel<LeaderboardsModel> {
public:
    using DivisionInfo = ::DivisionInfo;
    using DivisionPackInfo = ::DivisionPackInfo;
    using DivisionRewardBonusInfo = ::DivisionRewardBonusInfo;
    using DivisionRewardInfo = ::DivisionRewardInfo;

    static constexpr int MinDivision = 1;

    std::vector<DivisionPackInfo> DivisionPacks;
    std::vector<DivisionRewardBonusInfo> DivisionRewardBonuses;
    Ptr<DivisionRewardInfo> DivisionReward;
    int MaxLeaguePromotionPosition = 0;
    int MinLeagueRelegationPosition = 0;

    void Initialize(const LoginResponse& response) override;

    int MaxDivision() const { return DivisionRewardBonuses.empty() ? MinDivision : DivisionRewardBonuses.back().division; }
    // What packs bring more, as a fraction. -1 when it isn't known.
    double MyDivisionBonusMultiplier() const;
    double MyDivisionBonusMultiplier(int division) const;
};
