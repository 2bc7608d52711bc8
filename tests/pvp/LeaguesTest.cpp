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
#include "server/subjects/Leagues.h"
#include "tests/server/GameClient.h"
#include "ui/layout/NAbsoluteLayout.h"
#include "ui/popups/PopupManager.h"

namespace {

using namespace Kavrin::Util::BaseLib;

using Kind = LeaderboardRendererData::Kind;

class LeaderboardScreenTest : public InterfaceTest {
protected:
    LeaderboardScreenTest() : InterfaceTest(Screen::Options{.width = 400, .height = 711, .headless = true}) {
        constexpr std::int64_t ThreeDays = 3 * 24 * 60 * 60 * 1000;
        std::int64_t now = std::int64_t(TimeUtils::ToEpochTimestamp(NTime::UtcNow())) - ThreeDays;
        GameServer server({.clock = [&] { return now; }, .seed = 3});
        const auto game = std::make_shared<GameClient>();
        server.Opened(game);
        login = game->Ask(server, "login")->As<LoginResponse>();
        now += ThreeDays;
        for (int win = 0; win < 6; ++win)
            server.Transact([&] { CountLeaguePoints(*server.Find(login.userInfoExtended->userInfo.userIdentity.userId), 0, true); });
        UserModelTX::Instance().Initialize(login);
        LeaderboardsModel& model = LeaderboardsModel::Instance();
        model.Initialize(login);
        const GetLeaderboardsResponse tables = game->Ask(server, "get_leaderboards")->As<GetLeaderboardsResponse>();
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
