#include "Journey.h"

#include "home/menu/HomeScreen.h"
#include "home/resources/NotEnoughResourcesPopup.h"
#include "home/settings/LanguageModel.h"
#include "online/models/ResourcesModel.h"
#include "platform/base/Clock.h"
#include "platform/scene/FrameLoop.h"
#include "platform/scene/SceneObject.h"
#include "pvp/arenas/ArenasModel.h"
#include "pvp/arenas/WaitingForFriendPopup.h"
#include "pvp/match/PvPMatchModel.h"
#include "settings/deployment/Deployment.h"
#include "settings/localization/LanguageUtil.h"

#include <cstdlib>
#include <filesystem>

namespace {

class DuelJourney : public Journey {
protected:
    void EnterArena() {
        WaitFor("TabBar");
        Tap("Play/Button");
        Tap("Ways/Duel");
        WaitFor("ItemRenderer000/Card/Enter");
        Rest();
    }
};

TEST_F(DuelJourney, ANewPlayerLooksForARival) {
    Start();
    WaitFor("TabBar");
    Tap("Play/Button");
    Tap("Ways/Duel");
    WaitFor("List/Panel/Content/ItemRenderer000");
    Rest();
    Look("duel_arenas");
    Do("0 swipe 0.8 0.6 to 0.2 0.6 in 0.3");
    Rest(1);
    Look("duel_locked");
    Do("0 swipe 0.2 0.6 to 0.8 0.6 in 0.3");
    Rest(1);
    Tap("ItemRenderer000/Card/Enter");
    WaitFor("Page/Search/Cancel");
    Look("duel_search");
    Tap("Page/Search/Cancel");
    WaitUntilGone("WaitingForUnknownOpponentPopup");
    Rest();
    Look("duel_cancelled");
    Tap("ItemRenderer000/Card/Enter");
    WaitFor("Page/Pot");
    Rest(0.2);
    Look("duel_versus");
    EXPECT_FALSE(IsShown("Page/Search/Cancel")) << "too late";
    for (const char* const moment : {"1", "2", "3", "4", "5"}) {
        Rest(2.6);
        Look(std::string("duel_intro_") + moment);
    }
    WaitFor("PvPMatchUI/Header");
    Look("duel_kickoff");
    for (int shot = 0; shot < 12; ++shot) {
        Do("0 swipe 0.5 0.25 to 0.56 0.6 in 0.2");
        Rest(4);
        if (shot % 4 == 1)
            Look("duel_shot_" + std::to_string(shot));
    }
    WaitFor("EndGamePopup/Page/Continue", 60);
    Rest(1.5);
    Look("duel_result");
    Tap("Continue/Button");
    WaitUntilGone("EndGamePopup");
    Rest(1.5);
    Look("duel_after");
}

TEST_F(DuelJourney, AMatchGoesOnAfterALostConnection) {
    areErrorsExpected = true;
    Start();
    WaitFor("TabBar");
    Tap("Play/Button");
    Tap("Ways/Duel");
    WaitFor("ItemRenderer000/Card/Enter");
    Rest();
    Tap("ItemRenderer000/Card/Enter");
    WaitFor("PvPMatchUI/Header", 40);
    Do("0 swipe 0.5 0.25 to 0.56 0.6 in 0.2");
    Rest(6);
    const std::string score = TextOf("Mine/Points");
    server->WithGame([](GameServer& game) { game.CloseConnections(); });
    WaitFor("Buttons/Confirm");
    Tap("Buttons/Confirm");
    WaitFor("PvPMatchUI/Header", 40);
    Rest(2);
    Look("duel_resumed");
    EXPECT_EQ(TextOf("Mine/Points"), score);
    WaitFor("EndGamePopup/Page/Continue", 80);
}

// Each time it comes back into the running match with the right score, or to the menu with what is due.
TEST_F(DuelJourney, TheConnectionBreaksAtEachMoment) {
    areErrorsExpected = true;
    const PvPMatchModel& match = PvPMatchModel::Instance();
    const auto coins = [] { return ResourcesModel::Instance().CoinsAmount(); };
    const auto breakOff = [&](const char* backAt) {
        server->WithGame([](GameServer& game) { game.CloseConnections(); });
        WaitFor("Buttons/Confirm");
        Tap("Buttons/Confirm");
        if (backAt)
            WaitFor(backAt, 60);
    };
    const auto enter = [&] {
        Rest(2);
        if (IsShown("EventInfoPopup/Card")) { // each day's first look at what runs
            Tap("Card/Close");
            WaitUntilGone("EventInfoPopup/Card");
        }
        Tap("Play/Button");
        Tap("Ways/Duel");
        WaitFor("ItemRenderer000/Card/Enter");
        Rest();
        Tap("ItemRenderer000/Card/Enter");
    };
    Start();
    WaitFor("TabBar");
    const std::int64_t before = coins();
    enter();
    WaitFor("Page/Search/Cancel");
    breakOff("TabBar");
    Rest(10);
    EXPECT_FALSE(match.MatchInfo()) << "nobody searches for him any more";
    EXPECT_EQ(coins(), before);

    enter();
    WaitFor("Page/Pot");
    const ArenaInfo arena = *ArenasModel::Instance().Arenas.front();
    server->WithGame([](GameServer& game) { game.CloseConnections(); });
    Rest(3);
    EXPECT_TRUE(IsShown("Buttons/Confirm")) << "the match doesn't open over what he has to know";
    Tap("Buttons/Confirm");
    ASSERT_TRUE(host->StepUntil([&] { return match.MatchInfo() && match.GetMatchStatus() == MatchStatus::Intro; }, 20));
    Rest(1);
    breakOff("PvPMatchUI/Header");
    EXPECT_EQ(coins(), before - arena.coinsEntryFee);
    Do("0 swipe 0.5 0.25 to 0.56 0.6 in 0.2");
    ASSERT_TRUE(host->StepUntil([&] { return match.ShotNumber() == 2; }, 10));
    Rest(0.5);
    const int score = match.Score();
    Do("0 swipe 0.5 0.25 to 0.56 0.6 in 0.2");
    breakOff("PvPMatchUI/Header"); // the ball in the air is lost
    EXPECT_EQ(match.Score(), score);
    ASSERT_TRUE(host->StepUntil([&] { return match.IsMatchFinished(); }, 70));
    breakOff("TabBar");
    Rest(10); // he is told in his purse alone
    breakOff("TabBar");
    const std::int64_t after = coins();
    EXPECT_TRUE(after == before - arena.coinsEntryFee || after == before || after == before - arena.coinsEntryFee + arena.coinsPrize) << after;
    EXPECT_FALSE(match.MatchInfo());

    // The result is seen once, and paid once.
    enter();
    WaitFor("EndGamePopup/Page/Continue", 120);
    const std::int64_t paid = coins();
    breakOff("TabBar");
    EXPECT_EQ(coins(), paid);
    EXPECT_FALSE(IsShown("EndGamePopup/Page/Continue"));
}

// What the match has cost is paid back: it lived in the server's memory.
TEST_F(DuelJourney, AServerThatDiesTakesNothing) {
    areErrorsExpected = true;
    const auto openServer = [this](int port) {
        server.reset();
        server = std::make_unique<LocalServer>(LocalServer::Options{
            .port = port,
            .game = {.players = std::filesystem::path(std::getenv("HOME")) / "players.db",
                     .clock = [] { return Clock::WallMicroseconds() / 1000; }}});
        return server->Port();
    };
    const int port = openServer(0);
    Deployment::Set({.localPort = port});
    Start();
    EnterArena();
    const std::int64_t coins = ResourcesModel::Instance().CoinsAmount();
    Tap("ItemRenderer000/Card/Enter");
    WaitFor("PvPMatchUI/Header", 40);
    Do("0 swipe 0.5 0.25 to 0.56 0.6 in 0.2");
    Rest(4);
    EXPECT_EQ(ResourcesModel::Instance().CoinsAmount(), coins - 50);
    openServer(port);
    WaitFor("Buttons/Confirm");
    Tap("Buttons/Confirm");
    WaitFor("TabBar");
    EXPECT_EQ(ResourcesModel::Instance().CoinsAmount(), coins);
    EXPECT_FALSE(PvPMatchModel::Instance().MatchInfo());
}

// Its messages wait, and come all at once.
TEST_F(DuelJourney, AMinimisedGameComesBackToTheRightTime) {
    const PvPMatchModel& match = PvPMatchModel::Instance();
    Start();
    EnterArena();
    Tap("ItemRenderer000/Card/Enter");
    WaitFor("PvPMatchUI/Header", 40);
    const auto minimise = [this](double seconds) {
        FrameLoop::SetPaused(true);
        Rest(seconds);
        FrameLoop::SetPaused(false);
    };
    Rest(2);
    const int before = match.RemainingSeconds();
    minimise(20);
    Rest(2);
    Look("duel_minimised");
    EXPECT_NEAR(match.RemainingSeconds(), before - 22, 1);
    EXPECT_EQ(TextOf("Clock/Seconds"), std::to_string(match.RemainingSeconds()));
    EXPECT_EQ(TextOf("Rival/Points"), std::to_string(match.MatchInfo()->OpponentScore));
    // The end is among them, too.
    Do("0 swipe 0.5 0.25 to 0.56 0.6 in 0.2");
    minimise(70);
    WaitFor("EndGamePopup/Page/Continue");
    Look("duel_minimised_result");
}

TEST_F(DuelJourney, WhoLacksCoinsPlaysSolo) {
    Start();
    WaitFor("TabBar");
    NotEnoughResourcesPopup::Show(CurrencyType::Coins);
    WaitFor("Buttons/Solo");
    Rest();
    Look("no_coins");
    Tap("Buttons/Solo");
    WaitFor("Header/Pause");
}

// For somebody who looks, with --gtest_also_run_disabled_tests.
TEST_F(DuelJourney, DISABLED_InGerman) {
    Start();
    WaitFor("TabBar");
    LanguageModel::Instance().ChangeLanguage(Kavrin::Util::Localization::LanguageUtil::FindLanguageBasedOnLocale("de_DE"));
    Rest();
    const auto home = SceneObject::Find("Home")->GetComponent<HomeScreen>();
    home->InitializeSubScreen(HomeScreen::SubScreen::ChooseArena);
    WaitFor("List/Panel/Content/ItemRenderer000");
    Rest();
    Look("duel_german");
    Do("0 swipe 0.8 0.6 to 0.2 0.6 in 0.3");
    Rest(1);
    Look("duel_german_locked");
    WaitingForFriendPopup::ShowWaitingForFriendPopup();
    Rest(1.2);
    Look("duel_german_friend");
}

} // namespace
