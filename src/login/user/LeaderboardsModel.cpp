#include "login/user/LeaderboardsModel.h"

#include "login/networks/SocialNetworkModelTX.h"
#include "login/user/UserModelTX.h"
#include "online/channel/SocketIOSession.h"
#include "records/LoginRecords.h"
#include "records/MessageEvents.h"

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

void LeaderboardsModel::GetLeaderboards(Callback<void(bool)> onDone) {
    const GetLeaderboardsRequest request{Kavrin::Torvane::SocialNetworkModelTX::Instance().AllSocialNetworkIdentities()};
    SocketIOSession::Instance().Ask(
        MessageEvents::GetLeaderboards, WriteRecordJson(request),
        [this](const GetLeaderboardsResponse& response) {
            if (!response.weekly || !response.global || !response.friends) // a refusal
                throw InvalidOperationException("The answer lacks a table.");
            WeeklyLeaderboard = response.weekly;
            GlobaLeaderboard = response.global;
            FriendsLeaderboard = response.friends;
            return true;
        },
        std::move(onDone));
}

bool LeaderboardsModel::IsInitialized() const {
    const auto hasMembers = [](const Ptr<Leaderboard>& table) { return table && !table->members.empty(); };
    return hasMembers(WeeklyLeaderboard) && hasMembers(GlobaLeaderboard) && hasMembers(FriendsLeaderboard);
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
