#include "Journey.h"

namespace {

// In the order of the tabs.
std::string Tab(const std::string& screen) {
    constexpr std::array Screens = {"Squad", "Balls", "Home", "Leaderboard", "Shop"};
    return "Tabs/ItemRenderer00" + std::to_string(std::find(Screens.begin(), Screens.end(), screen) - Screens.begin());
}

// The first evening of a new player, and the next one.
class DISABLED_NewPlayer : public Journey {
protected:
    void ExpectGerman() {
        constexpr std::array Names = {"Kader", "Bälle", "Tabelle", "Shop"};
        constexpr std::array Screens = {"Squad", "Balls", "Leaderboard", "Shop"};
        for (std::size_t i = 0; i < Names.size(); ++i)
            EXPECT_EQ(WordsOf(Tab(Screens[i]) + "/Rest/Name"), Names[i]);
        EXPECT_EQ(WordsOf("Play/Button/Caption"), "Spielen");
    }
};

TEST(Journeys, APlayerFindsEverythingAgain) {
    JourneySteps steps;
    steps.Run("DISABLED_NewPlayer.FirstStart");
    steps.Run("DISABLED_NewPlayer.SecondStart");
    steps.Server().WithGame(
        [](GameServer& game) { game.Replace("login", [](const Json&) { return R"(["ERROR"])"; }); });
    steps.Run("DISABLED_NewPlayer.RefusedStart");
}

TEST_F(DISABLED_NewPlayer, FirstStart) {
    Start();
    Look("loading");
    WaitForMenu();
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

    Tap("Page/Player/Avatar");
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
    EXPECT_EQ(TextOf("Card/Title"), "Settings");
    EXPECT_EQ(WordsOf(Tab("Squad") + "/Rest/Name"), "Squad");
    Tap("Panel/Content/ItemRenderer001");
    ExpectGerman();
    EXPECT_EQ(TextOf("Card/Title"), "Einstellungen");
    Look("settings_german");
    Tap("Sound/Switch");
    Look("settings_silent");
    Tap("Card/Close");
    Look("menu_german");
    Tap("Play/Button");
    WaitFor("Ways/Solo");
    Key("Escape");
    EXPECT_TRUE(IsShown("Play/Button"));
}

TEST_F(DISABLED_NewPlayer, SecondStart) {
    Start();
    WaitFor("EventInfoPopup/Card"); // what runs now
    Look("second_start");
    Tap("Card/Close");
    WaitUntilGone("EventInfoPopup/Card");
    ExpectGerman();
    EXPECT_EQ(TextOf("Player/Avatar/Name"), "X");
    EXPECT_EQ(TextOf("Coins/Amount"), "400");
    EXPECT_EQ(TextOf("Gems/Amount"), "30");
    Tap("Money/Settings");
    EXPECT_TRUE(IsShown("Sound/Switch/Room/Off"));
    EXPECT_TRUE(IsShown("Vibration/Switch/Room/On"));
}

// What keeps him from the login is told in his language, too.
TEST_F(DISABLED_NewPlayer, RefusedStart) {
    areErrorsExpected = true;
    Start();
    WaitFor("Card/Content/Message");
    EXPECT_EQ(TextOf("Card/Title"), "Keine Verbindung");
}

} // namespace
