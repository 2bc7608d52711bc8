#include "EventWorld.h"
#include "Journey.h"
#include "Videos.h"

#include "events/EventsModel.h"
#include "events/freekick/FreeKickMatchModel.h"
#include "server/LocalServer.h"

namespace {

class CupPlayer : public Journey {
protected:
    const FreeKickMatchModel& match = FreeKickMatchModel::Instance();

    void OpenFirstStage() {
        WaitForMenu();
        Tap("Home/Main/Events");
        WaitFor("EventInfoPopup/Card");
        Tap("Cup/Play/Button");
        WaitFor("ItemRenderer000/Card/Enter/Button");
        Rest(1);
        Look("cup_stages");
        Tap("ItemRenderer000/Card/Enter/Button");
        WaitFor("FreeKickChooseShotsPopup/Card");
        Rest(1);
    }
    void Shoot() {
        WaitFor("FreeKickMatchUI/Header", 20);
        ASSERT_TRUE(host->StepUntil([&] { return match.GetMatchStatus() == MatchStatus::Playing; }, 20));
        Rest(0.5);
        Look("cup_match");
        const int left = match.NumOfShotsLeft();
        Do("0 swipe 0.5 0.3 to 0.5 0.53 in 0.2");
        ASSERT_TRUE(host->StepUntil([&] { return match.NumOfShotsLeft() < left; }, 10));
    }
    // Until the packs have been opened.
    void Claim() {
        WaitFor("FreeKickMatchFinishedPopup/Page/Claim", 10);
        Rest(1);
        Look("cup_finished");
        Tap("FreeKickMatchFinishedPopup/Page/Claim");
        WaitFor("PackOpeningPopup");
        EXPECT_FALSE(IsShown("FreeKickMatchFinishedPopup/Page/Claim")) << "it would come back after the pack";
        OpenPack();
    }
};

class CupJourney : public CupPlayer {
protected:
    CupJourney() {
        world.MakeCupEasy();
        OpenServer({.world = world.folder});
    }

    const EventWorld world;
};

// The free shot, one for a video and three from the store; each way fails once before.
TEST_F(CupJourney, ShotsComeFromVideosAndTheStore) {
    areErrorsExpected = true;
    RewardedVideos::Set(MakePtr<Videos>());
    Start();
    OpenFirstStage();
    Look("cup_shots");
    Tap("Offers/ItemRenderer000/Buy");
    Shoot();
    EXPECT_EQ(match.goalType, FreeKickGoalType::GreenTarget);
    EXPECT_TRUE(match.IsMatchFinished());
    WaitFor("FreeKickMatchFinishedPopup/Page/Claim", 10);
    server->WithGame([](GameServer& game) { game.Replace("free_kick_match_finish", [](const Json&) { return std::nullopt; }); });
    Tap("FreeKickMatchFinishedPopup/Page/Claim"); // the answer never comes
    Answer("free_kick_match_finish");
    Claim();

    WaitFor("FreeKickChooseShotsPopup/Card");
    Rest(1);
    Look("cup_more_shots");
    for (const char* const answer : BadAnswers) {
        Answer("video_ad_free_kick_shot", answer);
        Tap("Offers/ItemRenderer000/Buy");
        Rest(1);
        EXPECT_TRUE(IsShown("FreeKickChooseShotsPopup/Card")) << answer;
        EXPECT_FALSE(IsShown("SpinnerPopup")) << answer;
    }
    Answer("video_ad_free_kick_shot");
    Tap("Offers/ItemRenderer000/Buy");
    Shoot();
    EXPECT_EQ(match.MaxNumOfShots(), 1);
    Claim();

    WaitFor("FreeKickChooseShotsPopup/Card");
    Rest(1);
    server->Replace("/store/buy", [](const LocalServer::Request&) { return LocalServer::Answer{.body = "refused"}; });
    Tap("Offers/ItemRenderer001/Buy");
    Rest(2);
    Look("cup_not_bought");
    if (IsShown("Buttons/Confirm"))
        Tap("Buttons/Confirm");
    server->Replace("/store/buy", nullptr);
    Tap("Offers/ItemRenderer001/Buy");
    Shoot();
    EXPECT_EQ(match.NumOfShotsLeft(), 2);
    Shoot();
    Shoot();
    Claim();
    WaitFor("FreeKickChooseShotsPopup/Card");
    Tap("FreeKickChooseShotsPopup/Card/Close");
    WaitFor("Stages/List");
    EXPECT_FALSE(wasMatchSeenBeforeMenu);
}

// Nobody pays for a match that can't begin any more.
TEST_F(CupJourney, ShotsAreOfferedUntilTheCupEnds) {
    Start();
    OpenFirstStage();
    EXPECT_TRUE(IsShown("Offers/ItemRenderer000/Buy"));
    EventsModel::Instance().ActiveEvents->front()->endTimestamp = EventInfo::Now();
    Rest(1.5);
    EXPECT_FALSE(IsShown("Offers/ItemRenderer000/Buy"));
}

// Neither a spinner nor an empty window.
TEST_F(CupJourney, WithoutAStoreThereAreFreeShots) {
    areErrorsExpected = true;
    server->Replace("/store/prices", [](const LocalServer::Request&) { return std::nullopt; });
    Start();
    OpenFirstStage();
    Look("cup_free_shots");
    EXPECT_FALSE(IsShown("Offers/ItemRenderer001"));
    Tap("Offers/ItemRenderer000/Buy");
    Shoot();
    Claim();
    WaitFor("Stages/List");
    EXPECT_FALSE(wasMatchSeenBeforeMenu);
    EXPECT_FALSE(IsShown("FreeKickChooseShotsPopup/Card"));
    WaitFor("ItemRenderer001/Card/Free");
    Look("cup_stages_after");
    EXPECT_FALSE(IsShown("ItemRenderer000/Card/Free")) << "it has been taken";
    Key("Escape");
    WaitFor("Play/Button"); // home again
}

// The shot's report is lost, so the match isn't over for the server: the next login leads back to it.
TEST_F(CupJourney, AShotOfWhichNobodyHeardIsTakenAgain) {
    areErrorsExpected = true;
    Start();
    OpenFirstStage();
    Answer("update_free_kick_match_status", BadAnswers[0]);
    Tap("Offers/ItemRenderer000/Buy");
    Shoot();
    WaitFor("FreeKickMatchFinishedPopup/Page/Claim", 10);
    Answer("update_free_kick_match_status");
    Tap("FreeKickMatchFinishedPopup/Page/Claim");
    WaitForMenu();
    server->WithGame([](GameServer& game) { game.CloseConnections(); });
    WaitFor("Buttons/Confirm");
    Tap("Buttons/Confirm");
    Shoot();
    Claim();
}

// Its result must not hide what tells that.
TEST_F(CupJourney, WhoLosesTheConnectionInTheLastShotCanGoOn) {
    Start();
    OpenFirstStage();
    Tap("Offers/ItemRenderer000/Buy");
    WaitFor("FreeKickMatchUI/Header", 20);
    ASSERT_TRUE(host->StepUntil([&] { return match.GetMatchStatus() == MatchStatus::Playing; }, 20));
    Rest(0.5);
    Touch("0 swipe 0.5 0.3 to 0.5 0.53 in 0.2", 0.3);
    server->WithGame([](GameServer& game) { game.CloseConnections(); });
    ASSERT_TRUE(host->StepUntil([&] { return match.IsMatchFinished(); }, 10));
    Rest(2);
    Look("cup_lost_connection");
    Tap("Buttons/Confirm");
    Shoot();
    Claim();
}

TEST_F(CupJourney, WhateverIsRefusedThePlayerCanGoOn) {
    areErrorsExpected = true;
    Start();
    WaitForMenu();
    for (const char* const answer : BadAnswers) {
        Answer("get_free_kick_event", answer);
        Tap("Home/Main/Events");
        WaitFor("EventInfoPopup/Card");
        Tap("Cup/Play/Button");
        Rest(1);
        Look("cup_no_stages");
        EXPECT_TRUE(IsShown("Play/Button")) << answer;
    }
    Answer("get_free_kick_event");
    OpenFirstStage();
    for (const char* const answer : BadAnswers) {
        Answer("start_free_kick_match", answer);
        Tap("Offers/ItemRenderer000/Buy");
        Look("cup_not_started");
        EXPECT_TRUE(IsShown("FreeKickChooseShotsPopup/Card")) << answer;
    }
    Answer("start_free_kick_match", R"([{"success":true}])");
    Rest(4); // a message lies over the button
    Tap("Offers/ItemRenderer000/Buy");
    server->WithGame([](GameServer& game) { game.SendToAll(R"(42["free_kick_match_starting",{}])"); });
    Rest(1);
    EXPECT_TRUE(IsShown("FreeKickChooseShotsPopup/Card"));
    Answer("start_free_kick_match");
    Rest(4);
    Tap("Offers/ItemRenderer000/Buy");
    Shoot();
    WaitFor("FreeKickMatchFinishedPopup/Page/Claim");
    Answer("free_kick_match_finish", BadAnswers[2]);
    Tap("FreeKickMatchFinishedPopup/Page/Claim");
    WaitForMenu();
    Look("cup_not_claimed");
    Answer("get_free_kick_event", BadAnswers[2]); // they are known from before
    // For the server that match isn't over: bought shots have to wait.
    OpenFirstStage();
    Tap("Offers/ItemRenderer000/Buy");
    Rest(7);
    Look("cup_shots_kept");
    Tap("FreeKickChooseShotsPopup/Card/Close");
    WaitUntilGone("FreeKickChooseShotsPopup/Card");
}

// The game is killed again and again.
class DISABLED_KilledInCup : public CupPlayer {};

TEST(CupSteps, AMatchGoesOnAfterEachStart) {
    const EventWorld world;
    world.MakeCupEasy();
    JourneySteps steps({.game = {.world = world.folder, .clock = QuickClock()}});
    for (const char* const step : {"AfterAShot", "AtTheEnd", "AfterTheClaim", "ThenItIsOver"})
        steps.Run(std::string("DISABLED_KilledInCup.") + step);
}
TEST_F(DISABLED_KilledInCup, AfterAShot) {
    Start();
    OpenFirstStage();
    Tap("Offers/ItemRenderer001/Buy");
    Shoot();
    EXPECT_EQ(match.NumOfShotsLeft(), 2);
    Rest(1);
    Kill();
}
TEST_F(DISABLED_KilledInCup, AtTheEnd) {
    Start();
    WaitFor("FreeKickMatchUI/Header");
    EXPECT_EQ(match.NumOfShotsLeft(), 2);
    EXPECT_EQ(match.WonRewards().size(), 1u);
    Shoot();
    Shoot();
    WaitFor("FreeKickMatchFinishedPopup/Page/Claim");
    EXPECT_EQ(match.WonRewards().size(), 3u);
    Kill();
}
TEST_F(DISABLED_KilledInCup, AfterTheClaim) {
    Start();
    WaitFor("FreeKickMatchFinishedPopup/Page/Claim");
    Look("cup_end_again");
    EXPECT_EQ(match.WonRewards().size(), 3u);
    Tap("FreeKickMatchFinishedPopup/Page/Claim");
    WaitFor("PackOpeningPopup");
    Kill();
}
TEST_F(DISABLED_KilledInCup, ThenItIsOver) {
    Start();
    WaitForMenu();
    Rest(2);
    Look("cup_over_again");
    EXPECT_FALSE(IsShown("FreeKickMatchUI/Header"));
    Kill();
}

} // namespace
