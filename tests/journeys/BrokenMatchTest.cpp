#include "Journey.h"

#include "match/solo/SingleplayerMatchModel.h"
#include "online/models/ResourcesModel.h"
#include "platform/base/Clock.h"
#include "platform/input/TouchScript.h"
#include "platform/scene/FrameLoop.h"

#include <csignal>
#include <cstdlib>
#include <filesystem>
#include <fstream>

namespace {

// A solo match, and what breaks into it.
class SoloMatch : public Journey {
protected:
    static const SingleplayerMatchModel& Match() { return SingleplayerMatchModel::Instance(); }

    void Enter() {
        Start();
        WaitFor("TabBar");
        Tap("Play/Button");
        Tap("Ways/Solo");
        WaitFor("Header/Pause");
        ASSERT_TRUE(host->StepUntil([] { return Match().GetMatchStatus() == MatchStatus::Playing; }, 20));
    }
    void Shoot(const std::string& swipe) {
        const int number = Match().ShotNumber();
        Do("0 swipe 0.5 0.3 to " + swipe);
        host->StepUntil([&] { return Match().ShotNumber() != number || Match().LostAllLives(); }, 6);
    }
    void WinCoins() {
        for (int shot = 0; shot < 60 && Match().CurrentCoins() == 0 && !Match().LostAllLives(); ++shot)
            Shoot(shot % 2 ? "0.55 0.53 in 0.25" : "0.52 0.53 in 0.2");
        ASSERT_GT(Match().CurrentCoins(), 0);
    }
    void LoseAllLives() {
        while (!Match().LostAllLives())
            Shoot("0.9 0.5 in 0.1");
        Rest();
    }
    // Ends with the finger's lift, whatever follows.
    void Touch(const std::string& touches) {
        TouchScript script(touches);
        for (int frame = 0; frame / 60.0 <= script.Duration() + 0.01; ++frame) {
            script.Feed(frame / 60.0);
            host->Step();
        }
    }
};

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
    void Prepare() {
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
    Touch("0 swipe 0.5 0.3 to 0.9 0.5 in 0.1");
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
TEST_F(DISABLED_Killed, NextStart) {
    Start();
    WaitFor("TabBar");
    std::int64_t coins = 0, gems = 0;
    std::ifstream(Notes()) >> coins >> gems;
    EXPECT_EQ(ResourcesModel::Instance().CoinsAmount(), coins);
    EXPECT_EQ(ResourcesModel::Instance().GemsAmount(), gems);
}

TEST(SoloMatchKilled, ThePurseHoldsWhatWasDue) {
    for (const char* const moment : {"DuringAShot", "WhileALifeIsBought", "AtTheEnd", "WhileCoinsFly", "AfterTheClaim"}) {
        SCOPED_TRACE(moment);
        // The match is played faster than our clock, so the server's runs as fast.
        JourneySteps steps(LocalServer::Options{.game = {.clock = [start = Clock::WallMicroseconds() / 1000] {
            return start + (Clock::WallMicroseconds() / 1000 - start) * 200;
        }}});
        steps.Run(std::string("DISABLED_Killed.") + moment, SIGKILL);
        steps.Run("DISABLED_Killed.NextStart");
    }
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
    WaitFor("TabBar");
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
    Key("Escape"); // the old match is over for the server
    EXPECT_TRUE(IsShown("Content/Menu"));
    Tap("Content/Menu");
    WaitFor("TabBar");
}

TEST_F(SoloMatch, WhoLooksAwayFindsTheMatchPaused) {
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
    WaitFor("TabBar");
}

} // namespace
