#include "Journey.h"

#include "login/user/UserModelTX.h"
#include "platform/base/Clock.h"
#include "settings/deployment/Deployment.h"
#include "server/subjects/Leagues.h"

namespace {

using RanksJourney = Journey;

TEST_F(RanksJourney, ANewPlayerLooksWhereHeStands) {
    Start();
    WaitFor("TabBar");
    Tap("TabBar/Tabs/ItemRenderer003");
    WaitFor("League/Table");
    Rest();
    Look("ranks_league");
    Tap("League/Division/Info");
    Look("ranks_divisions");
    Tap("Card/Close");
    WaitUntilGone("Card/Close");
    Tap("View/Tabs/ItemRenderer001");
    Look("ranks_world");
    Do("0 tap 0.4 0.4");
    WaitFor("Rows/Won");
    Look("ranks_player");
    Tap("Card/Close");
    WaitUntilGone("Card/Close");
    Tap("View/Tabs/ItemRenderer002");
    Look("ranks_friends");
    Tap("TabBar/Tabs/ItemRenderer002");
    EXPECT_FALSE(IsShown("League/Table"));
}

TEST_F(RanksJourney, AWeekEndsWithItsPack) {
    areErrorsExpected = true; // the connection is lost on the way
    auto ahead = std::make_shared<std::atomic<std::int64_t>>(0);
    server = std::make_unique<LocalServer>(
        LocalServer::Options{.game = {.clock = [ahead] { return Clock::WallMicroseconds() / 1000 + *ahead; }}});
    Deployment::Set({.localPort = server->Port()});
    Start();
    WaitFor("TabBar");
    server->WithGame([](GameServer& game) {
        game.Transact([&game] {
            for (int win = 0; win < 20; ++win)
                CountLeaguePoints(*game.Find(UserModelTX::Instance().UserId()), 0, true);
        });
    });
    *ahead = std::int64_t(8) * 24 * 60 * 60 * 1000;
    server->WithGame([](GameServer& game) { game.CloseConnections(); });
    WaitFor("Buttons/Confirm");
    Tap("Buttons/Confirm");
    WaitFor("Collect/Button");
    Rest();
    Look("ranks_reward");
    EXPECT_EQ(TextOf("Place/Number"), "1");
    EXPECT_EQ(UserModelTX::Instance().Me()->currentDivision, 2);
    Tap("Collect/Button");
    WaitFor("Front/Tap");
    Look("ranks_pack");
    EXPECT_FALSE(IsShown("Collect/Button"));
}

} // namespace
