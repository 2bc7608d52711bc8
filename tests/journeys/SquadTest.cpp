#include "Journey.h"

namespace {

using TeamJourney = Journey;

TEST_F(TeamJourney, ANewPlayerLooksAtHisTeam) {
    Start();
    WaitFor("TabBar");
    Tap("Tabs/ItemRenderer000");
    Look("squad");
    Tap("Pitch/LeftWing/ItemRenderer004");
    WaitFor("Content/Cards/Tapped");
    EXPECT_TRUE(IsShown("Money/Coins")) << "what he can spend stays to be seen";
    Look("squad_player");
    Tap("Content/Cards/Tapped/Info");
    Look("squad_stats");
    Tap("Card/Close");
    Tap("Window/Close");
    WaitUntilGone("Content/Cards/Tapped");
    Tap("Pitch/Keeper/ItemRenderer006");
    Look("squad_keeper");
}

} // namespace
