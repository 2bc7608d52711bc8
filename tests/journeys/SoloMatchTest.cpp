#include "SoloMatch.h"
#include "Videos.h"

#include "analytics/tracking/KavrinAnalyticsTrackerBase.h"
#include "engine/audio/AudioClipBank.h"
#include "match/ball/BallController.h"
#include "match/keeper/GoalkeeperController.h"
#include "match/level/WallPlayerController.h"
#include "online/models/ResourcesModel.h"
#include "platform/audio/AudioSource.h"
#include "platform/base/Clock.h"
#include "platform/base/Format.h"
#include "platform/scene/SceneObject.h"
#include "server/LocalServer.h"
#include "server/subjects/Wallet.h"
#include "settings/deployment/Deployment.h"

#include <cstdlib>
#include <filesystem>
#include <future>
#include <map>
#include <set>
#include <thread>

namespace {

using Event = std::map<std::string, std::string>;

// What the game tells of its use.
struct Receiver final : Kavrin::Analytics::ITrackerImpl {
    void Track(int eventId, const std::vector<Kavrin::Analytics::EventParam>& parameters) override {
        Event& event = events[eventId].emplace_back();
        for (const Kavrin::Analytics::EventParam& parameter : parameters)
            event[parameter.Key()] = parameter.Value();
    }
    void Track(int, std::span<const std::uint8_t>) override {}

    std::map<int, std::vector<Event>> events;
};

class SoloMatchJourney : public SoloMatch {
protected:
    Currencies PurseOnTheServer() {
        Currencies purse;
        server->WithGame([&](GameServer& game) {
            game.Transact([&] { purse = Wallet(*game.Find(game.Store().Players().front())).Amounts(); });
        });
        return purse;
    }
    // A shot that goes in, with a picture of its flight and one of what it brings.
    static bool IsWhistleHeard() {
        const Ref<Sound>& whistle = Kavrin::Audio::AudioClipBank::I()->Whistle;
        for (const Ref<AudioSource>& source : FindAll<AudioSource>())
            for (const Ref<Sound>& sound : source->OneShots())
                if (sound == whistle)
                    return true;
        return false;
    }
    void Film(const std::string& swipe, const std::string& name) {
        const int number = Match().ShotNumber(), score = Match().Score();
        Touch(swipe);
        host->Step(8);
        Look(name + "_flight");
        ASSERT_TRUE(host->StepUntil([&] { return Match().Score() > score; }, 2));
        host->Step(25);
        Look(name);
        ASSERT_TRUE(host->StepUntil([&] { return Match().ShotNumber() > number; }, 5));
    }
};

TEST_F(SoloMatchJourney, AMatchBringsCoins) {
    Start();
    const auto receiver = std::make_shared<Receiver>();
    Kavrin::Analytics::KavrinAnalyticsTrackerBase::SetTrackerImpl(receiver);
    WaitForMenu();
    Look("solo_menu");
    const std::int64_t coinsBefore = ResourcesModel::Instance().CoinsAmount();
    Tap("Play/Button");
    Look("solo_choice");
    Open();
    host->Step(20);
    Look("solo_intro");
    ASSERT_TRUE(host->StepUntil([] { return Match().GetMatchStatus() == MatchStatus::Playing; }, 20));
    Rest(1);
    Look("solo_rest");
    int postHits = 0;
    FindAny<BallController>()->OnPostHit += Bind(this, [&] { ++postHits; });

    Tap("Header/Pause");
    Look("solo_pause");
    Tap("Resume/Button");
    EXPECT_EQ(Match().GetMatchStatus(), MatchStatus::Playing);

    // Everything that can become of a shot, until the match has everything that it grows by.
    Film(Aim().Goal(), "solo_goal");
    EXPECT_FALSE(IsWhistleHeard()) << "into the cheer";
    EXPECT_TRUE(host->StepUntil(IsWhistleHeard, 1));
    Film(Aim().GoalThroughTarget(), "solo_target");
    Film(Aim().GoalThroughTarget(), "solo_streak");
    Shoot(Aim().To({3.76f, 1.2f, 0}));
    EXPECT_EQ(postHits, 1);
    Shoot(Marksman::Out());
    while (Match().ShotNumber() < 15 && !Match().LostAllLives())
        Shoot(Match().ShotNumber() % 2 ? Aim().GoalThroughTarget() : Aim().Goal());
    ASSERT_FALSE(Match().LostAllLives());
    EXPECT_FALSE(FindAll<WallPlayerController>().empty());
    EXPECT_TRUE(FindAny<GoalkeeperController>());
    Shoot(Aim().To({FindAny<GoalkeeperController>()->GetTransform().Position().x, 1, 0}));
    while (!Match().LostAllLives())
        Shoot(Marksman::Out());
    Rest();
    Look("solo_extra_life");
    Tap("Gems/Button");
    WaitFor("Header/Pause");
    EXPECT_EQ(Match().Lives(), 1);
    EXPECT_EQ(ResourcesModel::Instance().GemsAmount(), 25);
    Shoot(Marksman::Out());
    WaitFor("Claim/Button", 15);
    Look("solo_end");
    EXPECT_EQ(TextOf("Score/Points"), std::to_string(Match().Score()));
    EXPECT_TRUE(IsShown("Score/Best"));
    const std::int64_t earned = Match().CurrentCoins();
    EXPECT_GT(earned, 0);
    const int shots = Match().ShotNumber();
    Press("Claim/Button");
    host->Step(20);
    Look("solo_coins");
    EXPECT_EQ(TextOf("Coins/Amount"), std::to_string(coinsBefore));
    WaitForMenu();
    EXPECT_FALSE(wasMatchSeenBeforeMenu);
    Rest(1);
    Look("solo_menu_after");
    EXPECT_EQ(TextOf("Coins/Amount"), std::to_string(coinsBefore + earned));
    EXPECT_EQ(PurseOnTheServer().coins, coinsBefore + earned);
    EXPECT_EQ(PurseOnTheServer().gems, 25);
    // What comes next: duels, which fill the places for packs.
    for (const char* const place : {"Goal/Hint", "Slots/First/Empty"}) {
        Tap(place);
        EXPECT_TRUE(IsShown("Toast")) << place;
        Look(std::string("solo_hint_") + place[0]);
        WaitUntilGone("Toast");
    }
    Tap("Play/Button");
    EXPECT_TRUE(IsShown("Duel/Glow"));
    EXPECT_FALSE(IsShown("Solo/Glow"));
    Look("solo_choice_after");
    Key("Escape");
    Tap("Page/Player/Avatar");
    WaitFor("Card/Content/Rows");
    EXPECT_EQ(TextOf("Solo/Value"), std::to_string(Match().Score()));

    // Each shot once, how long the match was, and how the scenes ran that were left.
    std::set<std::string> ids;
    for (const Event& shot : receiver->events[6000]) {
        ids.insert(shot.at("shot_id"));
    }
    EXPECT_EQ(ids.size(), std::size_t(shots));
    EXPECT_EQ(receiver->events[6000].size(), std::size_t(shots));
    ASSERT_EQ(receiver->events[5].size(), 1u);
    EXPECT_GT(std::stod(receiver->events[5][0].at("time")), 30);
    std::set<std::string> scenes;
    for (const Event& window : receiver->events[6101])
        scenes.insert(window.at("scene"));
    EXPECT_EQ(scenes, (std::set<std::string>{"NewRoot", "NewMainMenu", "NewBattle"}));
}

// The life comes at once, the video when the match is over.
TEST_F(SoloMatchJourney, AVideoPaysForALife) {
    RewardedVideos::Set(MakePtr<Videos>());
    Start();
    WaitForMenu();
    Enter();
    LoseAllLives();
    Look("solo_extra_life_video");
    Tap("Buttons/Video");
    EXPECT_EQ(Match().Lives(), 1);
    EXPECT_EQ(Video::shown, 0);
    LoseAllLives();
    EXPECT_FALSE(IsShown("Buttons/Video"));
    Press("Card/Close");
    ASSERT_TRUE(host->StepUntil([this] {
        EXPECT_FALSE(IsShown("Header/Pause")); // the match doesn't come back in between
        return IsShown("Claim/Button");
    }));
    Rest();
    Look("solo_end_empty");
    EXPECT_EQ(Video::shown, 1);
    Tap("Claim/Button");
    WaitForMenu();
}

// What a match had brought when the connection broke isn't lost.
TEST_F(SoloMatchJourney, ABrokenMatchIsPaidAtTheNextLogin) {
    areErrorsExpected = true;
    OpenLastingServer();
    Start();
    WaitForMenu();
    Enter();
    WinCoins();
    const std::int64_t earned = Match().CurrentCoins();
    host->Step(2); // the server hears of the last shot
    server.reset();
    WaitFor("Card/Content/Message");
    Look("solo_connection_lost");
    OpenLastingServer();
    Press("Buttons/Confirm");
    WaitForMenu();
    EXPECT_EQ(ResourcesModel::Instance().CoinsAmount(), 400 + earned);
}

// The same seed and the same swipes: the same match, shot by shot, with a life that was bought.
TEST_F(SoloMatchJourney, OneSeedMakesOneMatch) {
    Start();
    WaitForMenu();
    std::vector<std::string> swipes;
    const auto play = [&](const std::function<std::string()>& swipe) {
        Enter();
        std::string course;
        bool hasBought = false;
        while (!Match().LostAllLives()) {
            Shoot(swipe());
            course += FormatInvariant("{0} {1}, ", Match().Score(), Match().Lives());
            if (Match().LostAllLives() && !std::exchange(hasBought, true)) {
                Rest();
                Press("Gems/Button");
                host->Step(20);
                EXPECT_EQ(Match().Lives(), 1);
            }
        }
        WaitFor("Claim/Button", 15);
        Tap("Claim/Button");
        WaitForMenu();
        return course;
    };
    const std::string first = play([&] {
        const bool isMissed = Match().ShotNumber() > 12 || Match().ShotNumber() % 4 == 0;
        return swipes.emplace_back(isMissed ? Marksman::Out() : Aim().Goal());
    });
    EXPECT_EQ(play([&, next = 0u]() mutable { return swipes.at(next++); }), first);
}

// Away from a running match, and back into one.
TEST_F(SoloMatchJourney, APauseLeadsEverywhere) {
    Start();
    WaitForMenu();
    Tap("Play/Button");
    Key("Escape");
    WaitFor("Play/Button"); // home again
    EXPECT_FALSE(IsShown("Ways/Solo"));
    Open();
    WaitFor("Header/Pause");
    // During the way to the ball nobody can shoot, also after a pause.
    Key("Escape");
    WaitFor("Resume/Button");
    EXPECT_FALSE(IsShown("Header/Pause"));
    Key("Escape");
    WaitFor("Header/Pause");
    EXPECT_NE(Match().GetMatchStatus(), MatchStatus::Paused);
    ASSERT_TRUE(host->StepUntil([] { return Match().GetMatchStatus() == MatchStatus::Playing; }, 20));

    // A shot goes on behind the pause, and the next one waits.
    Do(Marksman::Out());
    Key("Escape");
    ASSERT_TRUE(host->StepUntil([] { return Match().ShotNumber() == 2; }, 6));
    EXPECT_EQ(Match().GetMatchStatus(), MatchStatus::Paused);
    EXPECT_TRUE(IsShown("Resume/Button"));

    const std::string firstMatch = Match().MatchId();
    Tap("Content/Restart");
    ASSERT_TRUE(host->StepUntil([&] { return Match().MatchId() != firstMatch; }, 20));
    WaitFor("Header/Pause");
    EXPECT_EQ(Match().Lives(), Match().MaxLives());
    Tap("Header/Pause");
    Tap("Content/Menu");
    WaitForMenu();
    EXPECT_FALSE(wasMatchSeenBeforeMenu);
    EXPECT_TRUE(Match().IsClosed());
    EXPECT_TRUE(IsShown("Play/Button"));
}

// Else he could leave for the menu, and the new match would fetch him back from there.
TEST_F(SoloMatchJourney, WhoBeginsAnewWaitsForASlowServer) {
    Start();
    WaitForMenu();
    Enter();
    Tap("Header/Pause");
    const std::string firstMatch = Match().MatchId();
    std::promise<void> thinks, answers;
    std::thread thinking([&] {
        server->WithGame([&](GameServer&) {
            thinks.set_value();
            answers.get_future().wait();
        });
    });
    thinks.get_future().wait();
    Press("Content/Restart");
    host->Step(30);
    EXPECT_TRUE(IsShown("SpinnerPopup"));
    EXPECT_FALSE(IsShown("Header/Pause")); // the old match stays away
    Key("Escape");
    EXPECT_FALSE(IsShown("Content/Menu"));
    answers.set_value();
    thinking.join();
    ASSERT_TRUE(host->StepUntil([&] { return Match().MatchId() != firstMatch; }, 20));
    WaitFor("Header/Pause");
}

// When it was the last one, what follows it waits, too.
TEST_F(SoloMatchJourney, APauseWhileTheLastBallFliesKeepsTheOffer) {
    Start();
    WaitForMenu();
    Enter();
    MissTheLastBall();
    Key("Escape");
    ASSERT_TRUE(host->StepUntil([] { return Match().LostAllLives(); }, 6));
    Rest(6);
    EXPECT_TRUE(IsShown("Resume/Button"));
    EXPECT_FALSE(IsShown("Gems/Button"));
    Tap("Resume/Button");
    WaitFor("Gems/Button");
    EXPECT_FALSE(IsShown("Resume/Button"));
    Tap("Gems/Button");
    WaitFor("Header/Pause");
    EXPECT_EQ(Match().Lives(), 1);
}

} // namespace
