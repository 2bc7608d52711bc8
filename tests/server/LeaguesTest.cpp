#include "records/LoginRecords.h"
#include "records/pvp/LeaderboardRecords.h"
#include "server/subjects/Leagues.h"
#include "tests/server/ServerTest.h"

namespace {

constexpr std::int64_t Day = 24 * 60 * 60 * 1000;

class LeagueTest : public ServerTest {
protected:
    Json Say(const std::string& event, const Json& body = Json::Object()) { return Ask(*server, client, event, body); }
    LoginResponse Enter() { return Say("login", Json::Object().Set("userId", id)).As<LoginResponse>(); }
    GetLeaderboardsResponse Tables() { return Say("get_leaderboards").As<GetLeaderboardsResponse>(); }
    void Win() {
        server->Transact([&] { CountLeaguePoints(*server->Find(id), 0, true); });
    }
    int Place() {
        const GetLeaderboardsResponse tables = Tables();
        for (const LeaderboardMember& member : tables.weekly->members)
            if (member.userInfo.userIdentity.userId == id)
                return member.position;
        return 0;
    }

    std::unique_ptr<GameServer> server = Start();
    std::int64_t id = IdOf(LogIn(*server, client)).Integer();
};

TEST_F(LeagueTest, AWeekOfIt) {
    const LoginResponse login = Enter();
    EXPECT_EQ(login.divisionInfo->maxPromotionPosition, 5);
    EXPECT_FALSE(login.divisionInfo->divisionReward);
    EXPECT_GT(login.divisionInfo->divisionPacks.at(0).packInfo.totalCards, 0);
    const GetLeaderboardsResponse first = Tables();
    ASSERT_EQ(first.weekly->members.size(), 20u);
    EXPECT_EQ(Place(), 19);
    Win();
    EXPECT_EQ(Place(), 4) << "the first win shows";
    now += 6 * Day;
    EXPECT_GT(Place(), 15) << "the others play, too";
    EXPECT_EQ(Enter().divisionInfo->division, 1) << "the week goes on";

    for (int win = 0; win < 12; ++win)
        Win();
    now += Day;
    EXPECT_FALSE(Tables().weekly->seasonActive);
    const LoginResponse next = Enter();
    EXPECT_EQ(next.userInfoExtended->currentDivision, 2);
    ASSERT_TRUE(next.divisionInfo->divisionReward);
    const DivisionRewardInfo& reward = *next.divisionInfo->divisionReward;
    EXPECT_EQ(reward.previousPosition, 2);
    EXPECT_EQ(reward.previousPoints, 130);
    EXPECT_EQ(reward.divisionPack->typeId(), PackType::Gold);
    EXPECT_EQ(Place(), 20) << "a new week, among better ones";
    EXPECT_EQ(Say("claim_league_reward")["typeId"].Integer(), int(PackType::Gold));
    EXPECT_TRUE(Say("claim_league_reward").IsNull()) << "once";

    now += 7 * Day;
    const LoginResponse last = Enter();
    EXPECT_EQ(last.userInfoExtended->currentDivision, 1);
    EXPECT_FALSE(last.divisionInfo->divisionReward->divisionPack);
    EXPECT_TRUE(Say("claim_league_reward").IsNull());
    EXPECT_FALSE(Enter().divisionInfo->divisionReward);
}

TEST_F(LeagueTest, EverybodyInATableHasAProfile) {
    Enter();
    const GetLeaderboardsResponse tables = Tables();
    EXPECT_EQ(tables.friends->members.size(), 1u);
    EXPECT_EQ(tables.global->members.at(9).position, 10);
    EXPECT_GT(tables.global->members.at(10).position, 100) << "then those around the player";
    for (const Ptr<Leaderboard>& table : {tables.weekly, tables.global})
        for (const LeaderboardMember& member : table->members) {
            const Json request = Json::Object().Set("userId", member.userInfo.userIdentity.userId);
            const Json profile = Say("getUserInfo", request);
            EXPECT_EQ(profile["userInfoExtended"]["userInfo"]["name"].Text(), member.userInfo.name);
            EXPECT_EQ(profile, Say("getUserInfo", request));
        }
}

} // namespace
