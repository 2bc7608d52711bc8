#include "SoloMatch.h"

#include "online/models/ResourcesModel.h"
#include "platform/scene/FrameLoop.h"
#include "store/payments/PaidPremiumCurrencyModelTX.h"
#include "store/shop/NotEnoughResourcesPopup.h"

#include <csignal>
#include <cstdlib>
#include <filesystem>
#include <fstream>

namespace {

// --- The game is killed, and started again ---

// What the purse has to hold at the next start.
std::filesystem::path Notes() { return std::filesystem::path(std::getenv("HOME")) / "purse"; }

class DISABLED_Killed : public SoloMatch {
protected:
    DISABLED_Killed() { areErrorsExpected = true; }

    [[noreturn]] void Die() {
        std::ofstream(Notes()) << ResourcesModel::Instance().CoinsAmount() + coinsOnTheWay << " " << 30;
        std::raise(SIGKILL);
        std::abort();
    }
    // What the match before had brought is there, once.
    void Begin() {
        Start();
        WaitForMenu();
        std::int64_t coins = 400, gems = 30;
        std::ifstream(Notes()) >> coins >> gems;
        EXPECT_EQ(ResourcesModel::Instance().CoinsAmount(), coins);
        EXPECT_EQ(ResourcesModel::Instance().GemsAmount(), gems);
        ASSERT_FALSE(HasFailure());
        Rest(1);
        if (IsShown("EventInfoPopup/Card")) // what runs now
            Tap("Card/Close");
    }
    void Prepare() {
        Begin();
        Enter();
        WinCoins();
        coinsOnTheWay = Match().CurrentCoins();
    }
    void OpenTheEnd() {
        Prepare();
        LoseAllLives();
        Tap("Card/Close"); // no life more
        WaitFor("Claim/Button");
    }

    std::int64_t coinsOnTheWay = 0;
};

TEST_F(DISABLED_Killed, DuringAShot) {
    Prepare();
    Touch(Marksman::Out());
    Die();
}
TEST_F(DISABLED_Killed, WhileALifeIsBought) {
    Prepare();
    LoseAllLives();
    Press("Gems/Button");
    ASSERT_TRUE(host->StepUntil([] { return Match().IsBuyingLife() || Match().Lives() > 0; }, 2));
    Die();
}
TEST_F(DISABLED_Killed, AtTheEnd) {
    OpenTheEnd();
    Die();
}
TEST_F(DISABLED_Killed, WhileCoinsFly) {
    OpenTheEnd();
    Press("Claim/Button");
    for (int frame = 0; frame < 20; ++frame)
        host->Step();
    EXPECT_FALSE(Match().IsClosed());
    Die();
}
TEST_F(DISABLED_Killed, AfterTheClaim) {
    OpenTheEnd();
    Press("Claim/Button");
    ASSERT_TRUE(host->StepUntil([] { return Match().IsClosed(); }, 10));
    Die();
}
TEST_F(DISABLED_Killed, NextStart) { Begin(); }

TEST(SoloMatchKilled, ThePurseHoldsWhatWasDue) {
    JourneySteps steps({.game = {.clock = QuickClock()}});
    for (const char* const moment : {"DuringAShot", "WhileALifeIsBought", "AtTheEnd", "WhileCoinsFly", "AfterTheClaim"})
        steps.Run(std::string("DISABLED_Killed.") + moment, SIGKILL);
    steps.Run("DISABLED_Killed.NextStart");
}

// --- What the server refuses, and who looks away ---

TEST_F(SoloMatch, ARefusedStartTellsItAndLeavesTheMenuInUse) {
    areErrorsExpected = true;
    const auto refuse = [this] {
        server->WithGame([](GameServer& game) {
            game.Replace("start_single_match", [](const Json&) { return std::optional<std::string>(R"(["ERROR"])"); });
        });
    };
    refuse();
    Start();
    WaitForMenu();
    Tap("Play/Button");
    Tap("Ways/Solo");
    Rest(1);
    Look("solo_refused");
    EXPECT_TRUE(IsShown("Ways/Solo"));
    server->WithGame([](GameServer& game) { game.Restore("start_single_match"); });
    Tap("Ways/Solo");
    WaitFor("Header/Pause");

    refuse();
    Tap("Header/Pause");
    Tap("Content/Restart");
    Rest(1);
    Look("solo_restart_refused");
    EXPECT_TRUE(IsShown("Header/Pause"));
    Key("Escape"); // the old match is over for the server
    Look("solo_pause_after_refusal");
    EXPECT_TRUE(IsShown("Content/Menu"));
    EXPECT_FALSE(IsShown("Resume/Halo"));
    Tap("Content/Menu");
    WaitForMenu();
}

TEST_F(SoloMatch, WhoLooksAwayFindsTheMatchPaused) {
    Start();
    WaitForMenu();
    Enter();
    const auto lookAway = [this] {
        FrameLoop::SetPaused(true);
        FrameLoop::SetPaused(false);
        Rest();
    };
    lookAway();
    EXPECT_TRUE(IsShown("Resume/Button"));
    EXPECT_EQ(Match().GetMatchStatus(), MatchStatus::Paused);
    lookAway(); // no second one
    Tap("Resume/Button");
    EXPECT_FALSE(IsShown("Resume/Button"));
    EXPECT_TRUE(IsShown("Header/Pause"));
    EXPECT_EQ(Match().GetMatchStatus(), MatchStatus::Playing);

    LoseAllLives();
    lookAway();
    EXPECT_FALSE(IsShown("Resume/Button")) << "none over the extra life";
    WaitFor("Claim/Button", 15);
    lookAway();
    EXPECT_FALSE(IsShown("Resume/Button"));
    Tap("Claim/Button");
    WaitForMenu();
}

// What a match still has to offer can't be had any more, and would hide the alert for good.
TEST_F(SoloMatch, NothingOpensOverALostConnection) {
    Start();
    WaitForMenu();
    Enter();
    MissTheLastBall();
    server->WithGame([](GameServer& game) { game.CloseConnections(); });
    ASSERT_TRUE(host->StepUntil([] { return Match().LostAllLives(); }, 6));
    Rest(2);
    Look("solo_lost_connection");
    EXPECT_FALSE(IsShown("Gems/Button"));
    Press("Buttons/Confirm");
    WaitForMenu();
}

// When he comes back, the menu is due in the very frame in which the connection is found dead.
TEST_F(SoloMatch, WhoPutsThePhoneAwayWithHisCoinsComesBackToAMenuThatAnswers) {
    Start();
    WaitForMenu();
    Enter();
    WinCoins();
    LoseAllLives();
    Tap("Card/Close"); // no life more
    WaitFor("Claim/Button");
    Press("Claim/Button");
    PutAway(1);
    CloseNews();
    Tap("Tabs/ItemRenderer000");
    EXPECT_TRUE(IsShown("Screens/Squad"));
}

TEST_F(SoloMatch, MissingGemsWithoutPricesDontPointToAShopThatIsFarAway) {
    Start();
    WaitForMenu();
    Enter();
    for (const auto& offer : Kavrin::Payments::PaidPremiumCurrencyModel::Instance().InAppPurchases())
        offer->Price.clear();
    NotEnoughResourcesPopup::Show(CurrencyType::Gems, nullptr, nullptr, true);
    WaitFor("NotEnoughResourcesPopup/Card");
    Look("solo_missing_gems");
    EXPECT_FALSE(IsShown("Shop/Button"));
}

} // namespace
