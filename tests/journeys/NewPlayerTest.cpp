#include "Journey.h"

namespace {

// In the order of the tabs.
std::string Tab(const std::string& screen) {
    constexpr std::array Screens = {"Squad", "Balls", "Home", "Leaderboard", "Shop"};
    return "Tabs/ItemRenderer00" + std::to_string(std::find(Screens.begin(), Screens.end(), screen) - Screens.begin());
}

// The first evening of a new player, and the next one.
using DISABLED_NewPlayer = Journey;

TEST(Journeys, APlayerFindsEverythingAgain) {
    JourneySteps steps;
    steps.Run("DISABLED_NewPlayer.FirstStart");
}

TEST_F(DISABLED_NewPlayer, FirstStart) {
    Look("loading");
    WaitFor("TabBar");
    Look("menu");
    EXPECT_EQ(TextOf("Coins/Amount"), "400");
    EXPECT_EQ(TextOf("Gems/Amount"), "30");
    for (const char* const tab : {"Squad", "Balls", "Leaderboard", "Shop"}) {
        Tap(Tab(tab));
        EXPECT_TRUE(IsShown(std::string("Screens/") + tab));
        EXPECT_FALSE(IsShown("Screens/Home"));
        Look(tab);
    }
    Key("Escape");
    EXPECT_TRUE(IsShown("Screens/Home"));

    Tap("Home/Player/Avatar");
    WaitFor("Card/Content/Rows");
    Look("profile");
    Tap("Who/Edit");
    Look("change_name");
    Tap("Content/Field");
    Type("X");
    Look("change_name_typed");
    Tap("Save/Button");
    WaitUntilGone("ChangeNamePopup/Card");
    Look("profile_renamed");
    Tap("Card/Close");
    Tap("Money/Settings");
    Look("settings");
    Tap("Content/Rows/Language");
    Look("language");
    Tap("Content/Rows/Language");
    Tap("Card/Close");
    Tap("Play/Button");
    WaitFor("Page/Back");
    Look("pitch");
    Tap("Page/Back");
    WaitFor("TabBar");
    Look("menu_again");
}

} // namespace
