#include "Journey.h"

#include "login/user/UserModelTX.h"
#include "platform/base/Clock.h"
#include "server/subjects/Leagues.h"
#include "settings/localization/NLocalization.h"
#include "store/rewards/RewardsModel.h"

namespace {

using RanksJourney = Journey;

TEST_F(RanksJourney, ANewPlayerLooksWhereHeStands) {
    Start();
    WaitForMenu();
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
    OpenServer({.clock = [ahead] { return Clock::WallMicroseconds() / 1000 + *ahead; }});
    Start();
    struct Week {
        int wins;
        int division; // afterwards
        const char* name;
        const char* words;
    };
    for (const Week& week : {Week{20, 2, "up", "leagueRewardPopup_labelPromoted"}, Week{5, 2, "stays", "leagueRewardPopup_labelStayInDivision"},
                             Week{0, 1, "down", "leagueRewardPopup_labelRelegated"}}) {
        SCOPED_TRACE(week.name);
        WaitFor("Play/Button");
        server->WithGame([&](GameServer& game) {
            game.Transact([&] {
                for (int win = 0; win < week.wins; ++win)
                    CountLeaguePoints(*game.Find(UserModelTX::Instance().UserId()), 0, true);
            });
        });
        *ahead += std::int64_t(8) * 24 * 60 * 60 * 1000;
        server->WithGame([](GameServer& game) { game.CloseConnections(); });
        WaitFor("Buttons/Confirm");
        Tap("Buttons/Confirm");
        WaitFor("Collect/Button");
        Rest();
        Look(std::string("ranks_reward_") + week.name);
        EXPECT_EQ(TextOf("LeagueRewardPopup/Page/Title"), NLocalization::Get(week.words));
        EXPECT_EQ(UserModelTX::Instance().Me()->currentDivision, week.division);
        const bool hasPack = RewardsModel::Instance().LeagueRewards->divisionPack.has_value();
        Tap("Collect/Button");
        if (hasPack)
            WaitFor("Front/Tap");
        Look(std::string("ranks_pack_") + week.name);
        OpenPack();
        EXPECT_FALSE(IsShown("Collect/Button"));
        for (const char* const other : {"EventInfoPopup/Card", "PromotionsPopup/Card"}) // what else is new after a week
            if (IsShown(other))
                Tap(std::string(other) + "/Close");
    }
}

} // namespace
