#include "Journey.h"

namespace {

using RanksJourney = Journey;

TEST_F(RanksJourney, ANewPlayerLooksWhereHeStands) {
    Start();
    WaitFor("TabBar");
    Tap("Tabs/ItemRenderer003");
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
    Tap("Tabs/ItemRenderer002");
    EXPECT_FALSE(IsShown("League/Table"));
}

} // namespace
