#include "login/user/LeaderboardsModel.h"

#include "core/logger/NLog.h"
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

void LeaderboardsModel::GetLeaderboards(Callback<void()> onDone) {
    const GetLeaderboardsRequest request{Kavrin::Torvane::SocialNetworkModelTX::Instance().AllSocialNetworkIdentities()};
    SocketIOSession::Instance().SendMessage(
        MessageEvents::GetLeaderboards, WriteRecordJson(request), Bind(this, [this, onDone](const std::string& json) {
            try {
                const auto response = ReadJson<GetLeaderboardsResponse>(json);
                WeeklyLeaderboard = response.weekly;
                GlobaLeaderboard = response.global;
                FriendsLeaderboard = response.friends;
            } catch (const std::exception& exception) {
                NLog::Logger().Error("Get Leaderboard Request failed! Response received: " + json);
                NLog::Logger().Error(exception);
            }
            if (onDone)
                onDone();
        }),
        true);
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
