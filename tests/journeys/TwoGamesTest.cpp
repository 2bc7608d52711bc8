#include "CommonTime.h"
#include "Journey.h"

#include "login/user/UserModelTX.h"
#include "online/models/ResourcesModel.h"
#include "platform/base/Clock.h"
#include "platform/scene/FrameLoop.h"
#include "server/subjects/Account.h"
#include "server/subjects/Wallet.h"

#include <csignal>
#include <fstream>

namespace {

// A game that plays against another one, in a process of its own.
class DISABLED_TwoGames : public Journey {
protected:
    DISABLED_TwoGames() {
        Folders own = Folders::Find();
        own.gameData += "-" + std::to_string(game);
        own.temporary += "-" + std::to_string(game);
        Folders::Set(own);
        areErrorsExpected = true; // the other one may be killed
    }

    void Open() {
        Start();
        late = time.Now() - std::int64_t(Clock::SinceStart() * 1e6);
        FrameLoop::Add(FrameStage::Input, Bind<&DISABLED_TwoGames::KeepStep>(this));
    }
    void KeepStep() { time.Reach(game, late + std::int64_t(Clock::SinceStart() * 1e6)); }
    // Both have come so far.
    void Meet() {
        const int all = (time.Arrive() + 1) / 2 * 2;
        ASSERT_TRUE(host->StepUntil([&] { return time.Arrived() >= all; }, 60)) << "the other one doesn't come";
    }

    void Shoot(int shots) {
        for (int shot = 0; shot < shots; ++shot) {
            Do(game == 0 ? "0 swipe 0.5 0.25 to 0.56 0.6 in 0.2" : "0 swipe 0.5 0.25 to 0.47 0.62 in 0.2");
            Rest(3.8);
        }
    }
    // For the director, who compares both.
    void TellResult(const std::string& name) {
        WaitFor("Result/MyScore", 120);
        Rest(1.5);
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

    const int game = std::atoi(std::getenv("JOURNEY_GAME"));
    CommonTime time{std::getenv("JOURNEY_TIME")};
    std::int64_t late = 0; // when it came
};

// Starts the games, and knows what both must agree on.
class TwoGames : public testing::Test {
protected:
    int Begin(const char* step, int game) {
        time.Join(game);
        return games.Begin(std::string("DISABLED_TwoGames.") + step,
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

    const std::filesystem::path file = std::filesystem::temp_directory_path() / ("two-games-" + std::to_string(getpid()));
    CommonTime time{file};
    JourneySteps games{LocalServer::Options{
        .game = {.clock = [this, begin = Clock::WallMicroseconds()] { return (begin + time.Now()) / 1000; }}}};
};

TEST_F(TwoGames, PlayersMeetInAnArenaAndOneIsKilled) {
    const int first = Begin("Duel", 0);
    const int killed = Begin("DuelThatIsKilled", 1);
    EXPECT_FALSE(End(killed, 1));
    const int second = Begin("Return", 1);
    EXPECT_TRUE(End(first, 0));
    EXPECT_TRUE(End(second, 1));
    Compare("duel");
}

TEST_F(DISABLED_TwoGames, Duel) {
    Open();
    WaitFor("Play/Button");
    Tap("Play/Button");
    Tap("Ways/Duel");
    WaitFor("ItemRenderer000/Card/Enter");
    Meet();
    Tap("ItemRenderer000/Card/Enter");
    WaitFor("PvPMatchUI/Header", 40);
    Shoot(9);
    TellResult("duel");
}

TEST_F(DISABLED_TwoGames, DuelThatIsKilled) {
    Open();
    WaitFor("Play/Button");
    Tap("Play/Button");
    Tap("Ways/Duel");
    WaitFor("ItemRenderer000/Card/Enter");
    Meet();
    Tap("ItemRenderer000/Card/Enter");
    WaitFor("PvPMatchUI/Header", 40);
    Shoot(3);
    raise(SIGKILL);
}

TEST_F(DISABLED_TwoGames, Return) {
    Open();
    WaitFor("PvPMatchUI/Header", 40);
    Look("two_resumed");
    Shoot(3);
    TellResult("duel");
}

TEST_F(TwoGames, FriendsChallengeEachOther) {
    const int games[] = {Begin("Challenge", 0), Begin("Accept", 1)};
    EXPECT_TRUE(End(games[0], 0));
    EXPECT_TRUE(End(games[1], 1));
    Compare("friends");
}

TEST_F(DISABLED_TwoGames, Challenge) {
    Open();
    WaitFor("Play/Button");
    Tap("Play/Button");
    Tap("Ways/Friends");
    WaitFor("Content/Connect/Button");
    Tap("Content/Connect/Button");
    Meet();
    WaitFor("Online/There/List/ItemRenderer000");
    Tap("Online/There/List/ItemRenderer000/Keys/Play");
    WaitFor("Search/Cancel");
    Look("two_invited");
    WaitFor("PvPMatchUI/Header", 60);
    Shoot(4);
    TellResult("friends");
}

TEST_F(DISABLED_TwoGames, Accept) {
    Open();
    WaitFor("Play/Button");
    Tap("Play/Button");
    Tap("Ways/Friends");
    WaitFor("Content/Connect/Button");
    Tap("Content/Connect/Button");
    Meet();
    WaitFor("Card/Accept");
    Look("two_challenged");
    Tap("Card/Accept");
    WaitFor("PvPMatchUI/Header", 60);
    Shoot(5);
    TellResult("friends");
}

} // namespace
