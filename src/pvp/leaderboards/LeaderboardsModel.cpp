#include "pvp/leaderboards/LeaderboardsModel.h"

#include "login/user/UserModelTX.h"
#include "online/records/LoginRecords.h"

void LeaderboardsModel::Initialize(const LoginResponse& response) {
    GameModel::Initialize(response);
    if (!response.divisionInfo)
        return;
    const DivisionInfo& info = *response.divisionInfo;
    MaxLeaguePromotionPosition = info.maxPromotionPosition;
    MinLeagueRelegationPosition = info.minRelegationPosition;
    DivisionPacks = info.divisionPacks;
    DivisionRewardBonuses = info.divisionRewardBonuses;
    DivisionReward = info.divisionReward;
}

double LeaderboardsModel::MyDivisionBonusMultiplier() const {
    const auto& me = UserModelTX::Instance().Me();
    return me ? MyDivisionBonusMultiplier(me->currentDivision) : -1;
}

double LeaderboardsModel::MyDivisionBonusMultiplier(int division) const {
    for (const DivisionRewardBonusInfo& bonus : DivisionRewardBonuses)
        if (bonus.division == division)
            return bonus.bonusMultiplier;
    return -1;
}
