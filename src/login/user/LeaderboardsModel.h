#pragma once

#include "online/models/GameModel.h"
#include "records/pvp/DivisionRecords.h"
#include "records/pvp/LeaderboardRecords.h"

// The rules of the player's league, and the tables of players.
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
    // None before the first answer.
    Ptr<Leaderboard> WeeklyLeaderboard;
    Ptr<Leaderboard> GlobaLeaderboard;
    Ptr<Leaderboard> FriendsLeaderboard;

    void Initialize(const LoginResponse& response) override;

    // Fetches the tables; those that it has stay when the answer can't be read. Tells in any case whether it could.
    void GetLeaderboards(Callback<void(bool)> onDone);
    // Each table has somebody in it.
    bool IsInitialized() const;

    int MaxDivision() const { return DivisionRewardBonuses.empty() ? MinDivision : DivisionRewardBonuses.back().division; }
    // What packs bring more, as a fraction. -1 when it isn't known.
    double MyDivisionBonusMultiplier() const;
    double MyDivisionBonusMultiplier(int division) const;
};
