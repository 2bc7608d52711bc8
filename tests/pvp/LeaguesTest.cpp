#include "../Pictures.h"
#include "../ui/InterfaceTest.h"

#include "core/time/NTime.h"
#include "core/time/TimeUtils.h"
#include "login/user/LeaderboardsModel.h"
#include "login/user/UserModelTX.h"
#include "platform/base/Json.h"
#include "platform/render/Screen.h"
#include "pvp/friends/FriendsModel.h"
#include "pvp/leagues/DivisionInfoPopup.h"
#include "pvp/leagues/LeaderboardScreen.h"
#include "pvp/leagues/LeagueLevelUpPopup.h"
#include "pvp/leagues/LeagueRewardPopup.h"
#include "records/LoginRecords.h"
#include "server/game/GameServer.h"
#include "server/subjects/Leagues.h"
#include "server/subjects/Subjects.h"
#include "ui/layout/NAbsoluteLayout.h"
#include "ui/popups/PopupManager.h"

namespace {

using namespace Kavrin::Util::BaseLib;

constexpr std::int64_t Day = 24 * 60 * 60 * 1000;
using Kind = LeaderboardRendererData::Kind;

// A player and the game server, without the way between them.
class LeagueServer {
public:
    LeagueServer() { server.Opened(client); }

    Json Ask(const std::string& event, const Json& body = Json::Object()) {
        client->packets.clear();
        server.Receive(client, event, body, 7);
        for (const std::string& packet : client->packets)
            if (packet.starts_with("437"))
                return Json::Parse(packet.substr(3))[std::size_t(0)];
        return {};
    }
    LoginResponse LogIn() {
        const Json answer = Ask("login", Json::Object().Set("userId", id == 0 ? Json() : Json(id)));
        id = answer["userInfoExtended"]["userInfo"]["userIdentity"]["userId"].Integer();
        return answer.As<LoginResponse>();
    }
    GetLeaderboardsResponse Tables() { return Ask("get_leaderboards").As<GetLeaderboardsResponse>(); }
    void Play(int arena, bool hasWon) {
        server.Transact([&] { CountLeaguePoints(*server.Find(id), arena, hasWon); });
    }
    int Place() {
        const GetLeaderboardsResponse tables = Tables();
        for (const LeaderboardMember& member : tables.weekly->members)
            if (member.userInfo.userIdentity.userId == id)
                return member.position;
        return 0;
    }

    std::int64_t now = 1'800'000'000'000;
    std::int64_t id = 0;

private:
    struct Client final : GameServer::Connection {
        void Send(std::string packet) override { packets.push_back(std::move(packet)); }
        void Close() override {}

        std::vector<std::string> packets;
    };
    std::shared_ptr<Client> client = std::make_shared<Client>();
    GameServer server{{.clock = [this] { return now; }, .seed = 3}};
};

TEST(League, AWeekOfIt) {
    LeagueServer league;
    const LoginResponse login = league.LogIn();
    EXPECT_EQ(login.divisionInfo->maxPromotionPosition, 5);
    EXPECT_FALSE(login.divisionInfo->divisionReward);
    EXPECT_GT(login.divisionInfo->divisionPacks.at(0).packInfo.totalCards, 0);
    const GetLeaderboardsResponse first = league.Tables();
    ASSERT_EQ(first.weekly->members.size(), 20u);
    EXPECT_EQ(league.Place(), 19);
    league.Play(0, true);
    EXPECT_EQ(league.Place(), 4) << "the first win shows";
    league.now += 6 * Day;
    EXPECT_GT(league.Place(), 15) << "the others play, too";
    EXPECT_EQ(league.LogIn().divisionInfo->division, 1) << "the week goes on";

    for (int win = 0; win < 12; ++win)
        league.Play(0, true);
    league.now += Day;
    EXPECT_FALSE(league.Tables().weekly->seasonActive);
    const LoginResponse next = league.LogIn();
    EXPECT_EQ(next.userInfoExtended->currentDivision, 2);
    ASSERT_TRUE(next.divisionInfo->divisionReward);
    const DivisionRewardInfo& reward = *next.divisionInfo->divisionReward;
    EXPECT_EQ(reward.previousPosition, 2);
    EXPECT_EQ(reward.previousPoints, 130);
    EXPECT_EQ(reward.divisionPack->typeId(), PackType::Gold);
    EXPECT_EQ(league.Place(), 20) << "a new week, among better ones";
    EXPECT_EQ(league.Ask("claim_league_reward")["typeId"].Integer(), int(PackType::Gold));
    EXPECT_TRUE(league.Ask("claim_league_reward").IsNull()) << "once";

    league.now += 7 * Day;
    const LoginResponse last = league.LogIn();
    EXPECT_EQ(last.userInfoExtended->currentDivision, 1);
    EXPECT_FALSE(last.divisionInfo->divisionReward->divisionPack);
    EXPECT_TRUE(league.Ask("claim_league_reward").IsNull());
    EXPECT_FALSE(league.LogIn().divisionInfo->divisionReward);
}

TEST(League, EverybodyInATableHasAProfile) {
    LeagueServer league;
    league.LogIn();
    const GetLeaderboardsResponse tables = league.Tables();
    EXPECT_EQ(tables.friends->members.size(), 1u);
    EXPECT_EQ(tables.global->members.at(9).position, 10);
    EXPECT_GT(tables.global->members.at(10).position, 100) << "then those around the player";
    for (const Ptr<Leaderboard>& table : {tables.weekly, tables.global})
        for (const LeaderboardMember& member : table->members) {
            const Json request = Json::Object().Set("userId", member.userInfo.userIdentity.userId);
            const Json profile = league.Ask("getUserInfo", request);
            EXPECT_EQ(profile["userInfoExtended"]["userInfo"]["name"].Text(), member.userInfo.name);
            EXPECT_EQ(profile, league.Ask("getUserInfo", request));
        }
}

class LeaderboardScreenTest : public InterfaceTest {
protected:
    LeaderboardScreenTest() : InterfaceTest(Screen::Options{.width = 400, .height = 711, .headless = true}) {
        league.now = std::int64_t(TimeUtils::ToEpochTimestamp(NTime::UtcNow())) - 3 * Day;
        login = league.LogIn();
        league.now += 3 * Day;
        for (int win = 0; win < 6; ++win)
            league.Play(0, true);
        UserModelTX::Instance().Initialize(login);
        LeaderboardsModel& model = LeaderboardsModel::Instance();
        model.Initialize(login);
        const GetLeaderboardsResponse tables = league.Tables();
        model.WeeklyLeaderboard = tables.weekly;
        model.GlobaLeaderboard = tables.global;
        model.FriendsLeaderboard = tables.friends;
    }

    void Open() {
        const Ref<NRoot> root = MakeRoot();
        root->SetLayout<NAbsoluteLayout>();
        screen = root->InstantiateChild<LeaderboardScreen>("pvp/leagues/screen");
        screen->SetVisibleAndEnabled(true);
        screen->Parent()->ForceResize();
        Step(3);
    }
    static void Expect(const std::string& name) { ExpectPicture(Screen::Capture(), "tests/pvp", name, 0.02f); }
    Ref<LeaderboardUI> UI() const { return screen->GetSceneObject().GetComponentInChildren<LeaderboardUI>(); }
    // Places, and letters for the lines between them.
    static std::string Rows(const Ref<LeaderboardScrollableList>& list) {
        std::string text;
        for (const Value& item : *list->DataProvider()) {
            const auto& row = item.As<LeaderboardRendererData>();
            text += (text.empty() ? "" : " ") + std::string(row.RowKind == Kind::Promotion    ? "up"
                                                            : row.RowKind == Kind::Relegation ? "down"
                                                            : row.RowKind == Kind::Gap ? "+" : "") +
                    (row.RowKind == Kind::Player || row.RowKind == Kind::Gap ? std::to_string(row.Member.position) : "");
        }
        return text;
    }

    LeagueServer league;
    LoginResponse login;
    Ref<LeaderboardScreen> screen;
};

TEST_F(LeaderboardScreenTest, ThreeTables) {
    Open();
    Expect("league");
    screen->SetCurrentSelectedLeaderboardType(LeaderboardType::Global);
    Step(3);
    Expect("world");
    screen->SetCurrentSelectedLeaderboardType(LeaderboardType::Friends);
    Step(3);
    Expect("friends");
    EXPECT_EQ(log.Count(LogLevel::Error), 0);
}

TEST_F(LeaderboardScreenTest, LinesStandWherePlayersMove) {
    LeaderboardsModel& model = LeaderboardsModel::Instance();
    model.GlobaLeaderboard->members.clear();
    for (const int place : {1, 2, 3, 10, 11, 40})
        model.GlobaLeaderboard->members.push_back({.position = place});
    const std::pair<int, const char*> cases[] = {
        {1, "1 2 3 4 5 up 6 7 8 9 10 11 12 13 14 15 16 17 18 19 20"},
        {4, "1 2 3 4 5 up 6 7 8 9 10 11 12 13 14 15 down 16 17 18 19 20"},
        {10, "1 2 3 4 5 6 7 8 9 10 11 12 13 14 15 down 16 17 18 19 20"},
    };
    for (const auto& [division, expected] : cases) {
        UserModelTX::Instance().Me()->currentDivision = division;
        Open();
        EXPECT_EQ(Rows(UI()->weeklyLeaderboardList), expected) << "division " << division;
        EXPECT_EQ(Rows(UI()->globalLeaderboardList), "1 2 3 +6 10 11 +28 40");
    }
    // Whatever the server says.
    model.MaxLeaguePromotionPosition = model.MinLeagueRelegationPosition = -7;
    UserModelTX::Instance().Me()->currentDivision = 4;
    Open();
    EXPECT_EQ(Rows(UI()->weeklyLeaderboardList), "up down 1 2 3 4 5 6 7 8 9 10 11 12 13 14 15 16 17 18 19 20");
}

// Without asking the server, which would take the player's touches meanwhile.
TEST_F(LeaderboardScreenTest, ShowsAtOnceWhoComesOnline) {
    FriendsModel& friends = FriendsModel::Instance();
    const Kavrin::Torvane::UserInfo user = LeaderboardsModel::Instance().FriendsLeaderboard->members.front().userInfo;
    friends.FriendsWithScore = {{.friend_ = user, .myWins = 3}};
    Open();
    friends.FriendsWithScore->front().online = true;
    friends.Dispatch(FriendsModel::FriendCameOnline, FriendsModel::FriendEventArgs(&friends, user));
    const auto row = UI()->friendsLeaderboardList->DataProvider()->at(0).As<LeaderboardRendererData>();
    ASSERT_TRUE(row.ScoreData);
    EXPECT_TRUE(row.ScoreData->online);
    EXPECT_EQ(row.ScoreData->myWins, 3);
}

TEST_F(LeaderboardScreenTest, ItsPopups) {
    Open();
    const Ref<DivisionInfoPopup> divisions = DivisionInfoPopup::Show(login.divisionInfo->divisionRewardBonuses, *UserModelTX::Instance().Me());
    Step(8, 0.1);
    Expect("divisions");
    divisions->Close(true);
    Step(8, 0.1);
    LeagueRewardPopup::ShowTest();
    Step(8, 0.1);
    Expect("reward");
    PopupManager::Instance().CloseTopPopup();
    Step(8, 0.1);
    LeagueLevelUpPopup::ShowTest();
    Step(40, 0.1); // the climb is over
    Expect("climbing");
    PopupManager::Instance().CloseTopPopup();
    Step(8, 0.1);
    EXPECT_FALSE(PopupManager::Instance().IsAnyPopupOpened());
    EXPECT_EQ(log.Count(LogLevel::Error), 0);
}

} // namespace
