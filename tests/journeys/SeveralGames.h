#pragma once

#include "CommonTime.h"
#include "Journey.h"

#include "login/user/UserModelTX.h"
#include "match/controllers/MatchControllerManager.h"
#include "online/models/ResourcesModel.h"
#include "platform/base/Clock.h"
#include "platform/scene/FrameLoop.h"
#include "pvp/match/PvPMatchModel.h"
#include "server/subjects/Account.h"
#include "server/subjects/Wallet.h"

#include <csignal>
#include <fstream>

// A game that plays against others, in a process of its own.
class GameAmongOthers : public Journey {
protected:
    GameAmongOthers() {
        Folders own = Folders::Find();
        own.gameData += "-" + std::to_string(game);
        own.temporary += "-" + std::to_string(game);
        Folders::Set(own);
        areErrorsExpected = true; // the other one may be killed
    }

    void Open() {
        Start();
        late = time.Now() - std::int64_t(Clock::SinceStart() * 1e6);
        FrameLoop::Add(FrameStage::Input, Bind<&GameAmongOthers::KeepStep>(this));
    }
    void KeepStep() { time.Reach(game, late + std::int64_t(Clock::SinceStart() * 1e6)); }
    // Both have come so far.
    void Meet() {
        const int all = (time.Arrive() + 1) / 2 * 2;
        ASSERT_TRUE(host->StepUntil([&] { return time.Arrived() >= all; }, 60)) << "the other one doesn't come";
    }

    void OpenWaysToPlay() {
        WaitFor("Play/Button");
        Rest(1);
        if (IsShown("EventInfoPopup/Card")) { // each day's first look at what runs
            Tap("Card/Close");
            WaitUntilGone("EventInfoPopup/Card");
        }
        Tap("Play/Button");
    }
    void EnterArena() {
        OpenWaysToPlay();
        Tap("Ways/Duel");
        WaitFor("ItemRenderer000/Card/Enter");
    }
    void OpenFriends() {
        OpenWaysToPlay();
        Tap("Ways/Friends");
    }

    void Shoot(int shots) {
        for (int shot = 0; shot < shots; ++shot) {
            Do(game == 0 ? "0 swipe 0.5 0.25 to 0.56 0.6 in 0.2" : "0 swipe 0.5 0.25 to 0.47 0.62 in 0.2");
            Rest(3.8);
        }
    }
    // For the director, who compares both.
    void TellResult(const std::string& name) {
        const bool isDuel = MatchControllerManager::MatchMode == MatchMode::PvP;
        WaitFor("Result/MyScore", 120);
        Rest(1.5);
        const int counted = isDuel ? PvPMatchModel::Instance().Score() : ChallengeMatchModel::Instance().Score();
        EXPECT_EQ(TextOf("Result/MyScore"), std::to_string(counted)) << "the server has counted something else";
        Look("two_" + name + "_" + std::to_string(game));
        const Json result = Json::Object()
                                .Set("user", UserModelTX::Instance().UserId())
                                .Set("mine", TextOf("Result/MyScore"))
                                .Set("rival", TextOf("Result/RivalScore"))
                                .Set("coins", ResourcesModel::Instance().CoinsAmount())
                                .Set("trophies", UserModelTX::Instance().Me()->trophiesTotal);
        std::ofstream(std::string(std::getenv("JOURNEY_TIME")) + "." + name + std::to_string(game)) << result.Write();
        Tap("Continue/Button");
        WaitUntilGone("Result/MyScore"); // a climb in the league may follow
    }

    // For the next start of this game.
    static std::filesystem::path Memory() { return Folders::Get().gameData / "remembered"; }
    static void Remember(std::int64_t value) { std::ofstream(Memory()) << value; }
    static std::int64_t Remembered() {
        std::int64_t value = -1;
        std::ifstream(Memory()) >> value;
        return value;
    }
    static std::int64_t Coins() { return ResourcesModel::Instance().CoinsAmount(); }
    // As the phone ends it, unless something went wrong before.
    static void Die() {
        if (!HasFailure())
            raise(SIGKILL);
    }

    const int game = std::atoi(std::getenv("JOURNEY_GAME"));
    CommonTime time{std::getenv("JOURNEY_TIME")};
    std::int64_t late = 0; // when it came
};

// Starts the games, each with a test of the suite, and knows what all must agree on.
class SeveralGames : public testing::Test {
protected:
    explicit SeveralGames(std::string suite) : suite(std::move(suite)) {}

    int Begin(const char* step, int game) {
        time.Join(game);
        return games.Begin(suite + "." + step,
                           {"JOURNEY_GAME=" + std::to_string(game), "JOURNEY_TIME=" + file.string()});
    }
    bool End(int process, int game) {
        const bool isFine = JourneySteps::End(process) == 0;
        time.Leave(game);
        return isFine;
    }
    Json ResultOf(const std::string& name, int game) const {
        std::ifstream result(file.string() + "." + name + std::to_string(game));
        return Json::Parse(std::string(std::istreambuf_iterator<char>(result), {}));
    }
    // Each result is the mirror of the other, and the server agrees.
    void Compare(const std::string& name) {
        const Json results[] = {ResultOf(name, 0), ResultOf(name, 1)};
        EXPECT_EQ(results[0]["mine"], results[1]["rival"]);
        EXPECT_EQ(results[0]["rival"], results[1]["mine"]);
        games.Server().WithGame([&](GameServer& server) {
            server.Transact([&] {
                for (const Json& result : results) {
                    ServedPlayer& player = *server.Find(result["user"].Integer());
                    EXPECT_EQ(result["coins"].Integer(), Wallet(player).Amounts().coins);
                    EXPECT_EQ(result["trophies"].Integer(), AccountOf(player).trophiesTotal);
                }
            });
        });
    }

    const std::string suite;
    const std::filesystem::path file = std::filesystem::temp_directory_path() / ("games-" + std::to_string(getpid()));
    CommonTime time{file};
    JourneySteps games{LocalServer::Options{
        .game = {.clock = [this, begin = Clock::WallMicroseconds()] { return (begin + time.Now()) / 1000; }}}};
};
