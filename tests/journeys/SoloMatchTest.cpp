#include "Journey.h"
#include "Videos.h"

#include "match/ball/BallController.h"
#include "match/level/TXRandom.h"
#include "match/solo/SingleplayerMatchModel.h"
#include "online/models/ResourcesModel.h"
#include "online/scenes/SceneManagerTX.h"
#include "platform/base/Clock.h"
#include "platform/base/Exception.h"
#include "platform/base/Format.h"
#include "platform/input/TouchScript.h"
#include "platform/math/Random.h"
#include "platform/scene/SceneObject.h"
#include "server/LocalServer.h"
#include "settings/deployment/Deployment.h"

#include <cstdlib>
#include <filesystem>

namespace {

// From the menu into a solo match and back.
using SoloMatchJourney = Journey;

TEST_F(SoloMatchJourney, AMatchBringsCoins) {
    Start();
    WaitFor("TabBar");
    Look("solo_menu");
    const std::int64_t coinsBefore = ResourcesModel::Instance().CoinsAmount();
    Tap("Play/Button");
    Look("solo_choice");
    Tap("Ways/Solo");
    const SingleplayerMatchModel& match = SingleplayerMatchModel::Instance();
    WaitFor("Header/Pause");
    Look("solo_intro");
    ASSERT_TRUE(host->StepUntil([&] { return match.GetMatchStatus() == MatchStatus::Playing; }, 20));
    Look("solo_rest");

    Tap("Header/Pause");
    Look("solo_pause");
    Tap("Resume/Button");
    EXPECT_EQ(match.GetMatchStatus(), MatchStatus::Playing);

    // Ways across the screen: straight, and far to the side.
    const auto shoot = [&](const std::string& swipe) {
        const int number = match.ShotNumber();
        Do("0 swipe 0.5 0.3 to " + swipe);
        host->StepUntil([&] { return match.ShotNumber() != number || match.LostAllLives(); }, 6);
    };
    for (int shot = 0; shot < 60 && match.CurrentCoins() == 0 && !match.LostAllLives(); ++shot) {
        shoot(shot % 2 ? "0.55 0.53 in 0.25" : "0.52 0.53 in 0.2");
        if (shot == 1)
            Look("solo_goal");
    }
    while (!match.LostAllLives())
        shoot("0.9 0.5 in 0.1");
    Rest();
    Look("solo_extra_life");
    Tap("Gems/Button");
    WaitFor("Header/Pause");
    EXPECT_EQ(match.Lives(), 1);
    EXPECT_EQ(ResourcesModel::Instance().GemsAmount(), 25);
    shoot("0.9 0.5 in 0.1");
    WaitFor("Claim/Button", 15);
    Look("solo_end");
    const std::int64_t earned = match.CurrentCoins();
    Tap("Claim/Button");
    Look("solo_coins");
    WaitFor("TabBar");
    Rest(1);
    Look("solo_menu_after");
    EXPECT_EQ(ResourcesModel::Instance().CoinsAmount(), coinsBefore + earned);
}

// The life comes at once, the video when the match is over.
TEST_F(SoloMatchJourney, AVideoPaysForALife) {
    RewardedVideos::Set(MakePtr<Videos>());
    Start();
    WaitFor("TabBar");
    const SingleplayerMatchModel& match = SingleplayerMatchModel::Instance();
    Tap("Play/Button");
    Tap("Ways/Solo");
    WaitFor("Header/Pause");
    ASSERT_TRUE(host->StepUntil([&] { return match.GetMatchStatus() == MatchStatus::Playing; }, 20));
    const auto loseAllLives = [&] {
        while (!match.LostAllLives()) {
            const int number = match.ShotNumber();
            Do("0 swipe 0.5 0.3 to 0.9 0.5 in 0.1");
            host->StepUntil([&] { return match.ShotNumber() != number || match.LostAllLives(); }, 6);
        }
        Rest();
    };
    loseAllLives();
    Look("solo_extra_life_video");
    Tap("Buttons/Video");
    EXPECT_EQ(match.Lives(), 1);
    EXPECT_EQ(Video::shown, 0);
    loseAllLives();
    EXPECT_FALSE(IsShown("Buttons/Video"));
    Tap("Card/Close");
    WaitFor("Claim/Button");
    EXPECT_EQ(Video::shown, 1);
    Tap("Claim/Button");
    WaitFor("TabBar");
}

// What a match had brought when the connection broke isn't lost.
TEST_F(SoloMatchJourney, ABrokenMatchIsPaidAtTheNextLogin) {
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
    WaitFor("TabBar");
    const SingleplayerMatchModel& match = SingleplayerMatchModel::Instance();
    Tap("Play/Button");
    Tap("Ways/Solo");
    WaitFor("Header/Pause");
    ASSERT_TRUE(host->StepUntil([&] { return match.GetMatchStatus() == MatchStatus::Playing; }, 20));
    for (int shot = 0; shot < 60 && match.CurrentCoins() == 0 && !match.LostAllLives(); ++shot) {
        const int number = match.ShotNumber();
        Do(shot % 2 ? "0 swipe 0.5 0.3 to 0.55 0.53 in 0.25" : "0 swipe 0.5 0.3 to 0.52 0.53 in 0.2");
        host->StepUntil([&] { return match.ShotNumber() != number || match.LostAllLives(); }, 6);
    }
    const std::int64_t earned = match.CurrentCoins();
    if (earned == 0)
        GTEST_SKIP() << "he lost his lives before the first coins";
    Rest(1);
    server.reset();
    WaitFor("Card/Content/Message");
    Look("solo_connection_lost");
    openServer(port);
    Tap("Buttons/Confirm");
    WaitFor("TabBar");
    EXPECT_EQ(ResourcesModel::Instance().CoinsAmount(), 400 + earned);
}

// The same seed and the same swipes: the same match, shot by shot.
TEST_F(SoloMatchJourney, OneSeedMakesOneMatch) {
    Start();
    WaitFor("TabBar");
    SingleplayerMatchModel& match = SingleplayerMatchModel::Instance();
    const auto until = [&](const std::function<bool()>& condition) {
        if (!host->StepUntil(condition, 120))
            throw InvalidOperationException("the match doesn't begin");
    };
    const auto play = [&] {
        bool hasStarted = false;
        match.PlaySingle(Bind(host.get(), [&](bool isStarted) { hasStarted = isStarted; }));
        until([&] { return hasStarted; });
        // Frames and the steps of the physics meet again every tenth of a second.
        while (std::lround(Clock::SinceStart() * 60) % 6 != 0)
            host->Step();
        TXRandom::Initialize(7);
        Random::Shared() = Random(7);
        Kavrin::Torvane::SceneManagerTX::OpenBattleScene();
        until([&] { return match.GetMatchStatus() == MatchStatus::Playing; });
        const Ref<BallController> ball = FindAny<BallController>();
        std::string course;
        for (int shot = 1; shot <= 6 && !match.LostAllLives(); ++shot) {
            TouchScript swipe(shot % 2 ? "0.1 swipe 0.5 0.3 to 0.55 0.53 in 0.25" : "0.1 swipe 0.5 0.3 to 0.48 0.53 in 0.2 curve 0.1");
            Vector3 place;
            for (int frame = 0; match.ShotNumber() == shot && !match.LostAllLives() && frame < 600; ++frame) {
                swipe.Feed(frame / 60.0);
                host->Step();
                if (frame == 60)
                    place = ball->GetTransform().Position();
            }
            course += FormatInvariant("{0} {1} {2} {3}, ", match.Score(), match.Lives(), place.x, place.y);
        }
        match.ExitSingleMatch(false);
        Kavrin::Torvane::SceneManagerTX::OpenMainScene();
        WaitFor("TabBar");
        return course;
    };
    const std::string first = play();
    EXPECT_EQ(play(), first);
}

// Away from a running match, and back into one.
TEST_F(SoloMatchJourney, APauseLeadsEverywhere) {
    Start();
    WaitFor("TabBar");
    const SingleplayerMatchModel& match = SingleplayerMatchModel::Instance();
    Tap("Play/Button");
    Tap("Ways/Solo");
    WaitFor("Header/Pause");
    // During the way to the ball nobody can shoot, also after a pause.
    Key("Escape");
    WaitFor("Resume/Button");
    EXPECT_FALSE(IsShown("Header/Pause"));
    Key("Escape");
    WaitFor("Header/Pause");
    EXPECT_NE(match.GetMatchStatus(), MatchStatus::Paused);
    ASSERT_TRUE(host->StepUntil([&] { return match.GetMatchStatus() == MatchStatus::Playing; }, 20));

    // A shot goes on behind the pause, and the next one waits.
    Do("0 swipe 0.5 0.3 to 0.9 0.5 in 0.1");
    Key("Escape");
    ASSERT_TRUE(host->StepUntil([&] { return match.ShotNumber() == 2; }, 6));
    EXPECT_EQ(match.GetMatchStatus(), MatchStatus::Paused);
    EXPECT_TRUE(IsShown("Resume/Button"));

    const std::string firstMatch = match.MatchId();
    Tap("Content/Restart");
    ASSERT_TRUE(host->StepUntil([&] { return match.MatchId() != firstMatch; }, 20));
    WaitFor("Header/Pause");
    EXPECT_EQ(match.Lives(), match.MaxLives());
    Tap("Header/Pause");
    Tap("Content/Menu");
    WaitFor("TabBar");
    EXPECT_TRUE(match.IsClosed());
    EXPECT_TRUE(IsShown("Play/Button"));
}

} // namespace
