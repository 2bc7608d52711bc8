#include "CommonTime.h"
#include "EventWorld.h"
#include "Journey.h"
#include "Videos.h"

#include "events/EventsModel.h"
#include "events/saga/SagaAnnouncementPopup.h"
#include "events/saga/SagaMatchModel.h"
#include "events/saga/SagaProgressPopup.h"
#include "online/models/ResourcesModel.h"
#include "platform/base/Clock.h"
#include "platform/input/TouchScript.h"
#include "platform/scene/FrameLoop.h"
#include "settings/localization/NLocalization.h"
#include "ui/effects/FlyingCurrency.h"

namespace {

// The whole way, in a few minutes: the cup is nearly over, the saga has three stages, two lives, and an empty goal.
class SagaWorld : public EventWorld {
public:
    static constexpr int CupSeconds = 15, SagaSeconds = 240, ClaimSeconds = 120;

    SagaWorld() {
        Json cup = Read("freekick"), event = cup["event"];
        Write("freekick", cup.Set("event", event.Set("endTimestamp", CupSeconds * 1000)));
        Json saga = Read("saga");
        event = saga["event"];
        event.Set("endTimestamp", SagaSeconds * 1000).Set("claimTimestamp", (SagaSeconds + ClaimSeconds) * 1000);
        Json state = saga["sagaEvent"], stages = Json::List(), matches = Json::List();
        for (std::size_t i = 0; i < 3; ++i) {
            stages.Add(state["progressState"]["stages"][i]);
            Json match = saga["matches"][std::size_t(0)]; // a goal is enough
            matches.Add(WithoutGoalkeeper(match.Set("stageId", int(i) + 1)));
        }
        state.Set("lives", 2).Set("progressState", Json::Object().Set("stages", stages));
        Write("saga", saga.Set("event", event).Set("sagaEvent", state).Set("matches", matches));
    }
};

class SagaPlayer : public Journey {
protected:
    void Shoot(const std::string& swipe) {
        const SagaMatchModel& match = SagaMatchModel::Instance();
        ASSERT_TRUE(host->StepUntil([&] { return match.GetMatchStatus() == MatchStatus::Playing; }, 20));
        Rest(0.5);
        Look("saga_aim");
        Do("0 swipe 0.5 0.3 to " + swipe);
        WaitFor("SagaInMatchPopup/Page/Card/Road", 10);
    }
    void Score() { Shoot("0.5 0.53 in 0.2"); }
    void Miss() { Shoot("0.9 0.5 in 0.1"); }
    static int Lives() { return SagaEventModel::Instance().GetSagaEventById("2")->Lives(); }
    static Ptr<EventInfo> Event() { return EventsModel::Instance().GetEvent("2"); }
    // The home screen's card leads through all of it.
    void WaitForPhase(EventPhase phase) {
        const double left = double(Event()->CurrentPhaseEndTimestamp() - EventInfo::Now()) / 1000;
        if (Event()->CurrentPhase() != phase && left > 5)
            Clock::Advance(left - 5); // nothing happens until then
        ASSERT_TRUE(host->StepUntil([&] { return Event()->CurrentPhase() == phase; }, SagaWorld::SagaSeconds + 10));
        ASSERT_TRUE(host->StepUntil([&] { return TextOf("Events/Face/Title") == NLocalization::Get("eventSaga_2_home_notification_title") && IsShown("Events/Face/Time"); }, 10));
        Rest(2);
    }
    void TapCard() { Tap("Home/Main/Events"); }
    void OpenMap() {
        TapCard();
        WaitFor("ItemRenderer000/Open/Play");
    }
    void PlayStage(const std::string& button) {
        Tap(button);
        WaitFor("SagaMatchUI/Intro");
        Look("saga_match");
    }
    // Until the gems are in the air.
    void Collect() {
        Press("Won/Collect/Button");
        ASSERT_TRUE(host->StepUntil([&] { return !FindAll<FlyingCurrency>().empty(); }, 10));
    }
};

class SagaJourney : public SagaPlayer {
protected:
    SagaJourney() {
        OpenServer({.world = world.folder});
    }

    const SagaWorld world;
};

TEST_F(SagaJourney, FromTheAnnouncementToTheGems) {
    RewardedVideos::Set(MakePtr<Videos>());
    Start();
    WaitForMenu();
    ASSERT_TRUE(Event());
    SagaAnnouncementPopup::Show(Event()); // whoever comes back on that day gets it by himself
    WaitFor("Saga/Invite/Button");
    Look("saga_soon");
    Tap("Card/Close");
    WaitForPhase(EventPhase::InProgress);
    Look("saga_card");
    OpenMap();
    Look("saga_map");
    PlayStage("ItemRenderer000/Open/Play");
    Score();
    Look("saga_passed");
    EXPECT_EQ(Lives(), 2) << "back again";

    Tap("Continue/Button");
    WaitFor("SagaMatchUI/Intro");
    Miss();
    Look("saga_missed");
    EXPECT_EQ(Lives(), 1);
    Tap("Continue/Button");
    WaitFor("SagaMatchUI/Intro");
    Miss();
    EXPECT_EQ(Lives(), 0);
    EXPECT_FALSE(IsShown("Continue/Button"));
    Tap("Card/Close");

    // Lives from the store.
    WaitFor("ItemRenderer001/Open/Play");
    EXPECT_FALSE(wasMatchSeenBeforeMenu);
    Tap("ItemRenderer001/Open/Play");
    Look("saga_no_lives");
    Tap("Foot/More");
    WaitFor("Offers/List/ItemRenderer001");
    Look("saga_lives");
    Tap("Offers/List/ItemRenderer001/Buy");
    ASSERT_TRUE(host->StepUntil([&] { return Lives() == 3; }, 20));
    Rest(1);
    EXPECT_FALSE(IsShown("SpinnerPopup"));
    Look("saga_lives_bought");
    Tap("GetMoreLivesPopup/Card/Close");

    Tap("ItemRenderer001/Open/Play");
    WaitFor("SagaMatchUI/Intro");
    Score();
    Tap("Continue/Button");
    WaitFor("SagaMatchUI/Intro");
    Score();
    Look("saga_last");
    EXPECT_TRUE(SagaEventModel::Instance().GetSagaEventById("2")->AreAllStagesPassed());
    Tap("Card/Close");
    WaitFor("Foot/Done");
    Look("saga_done");
    Tap("Card/Close");

    // The prize.
    WaitForPhase(EventPhase::Finished);
    const std::int64_t gems = ResourcesModel::Instance().GemsAmount();
    TapCard();
    WaitFor("Won/Collect/Button");
    Look("saga_won");
    const std::int64_t prize = SagaEventModel::Instance().GetSagaEventById("2")->UserReward();
    EXPECT_GT(prize, 0);
    Collect();
    host->Step(10);
    Look("saga_gems_fly");
    Rest(3);
    EXPECT_EQ(ResourcesModel::Instance().GemsAmount(), gems + prize);
    EXPECT_FALSE(IsShown("SagaFinishedPopup"));
    EXPECT_FALSE(Event());
    Look("saga_after");
}

TEST_F(SagaJourney, WhateverIsRefusedThePlayerCanGoOn) {
    areErrorsExpected = true;
    RewardedVideos::Set(MakePtr<Videos>());
    Start();
    WaitForMenu();
    WaitForPhase(EventPhase::InProgress);
    for (const char* const answer : BadAnswers) {
        Answer("get_saga_event", answer);
        TapCard();
        Rest(1.5);
        Look("saga_no_map");
        EXPECT_FALSE(IsShown("SagaProgressPopup")) << answer;
        EXPECT_TRUE(IsShown("Play/Button")) << answer;
    }
    Answer("get_saga_event");
    OpenMap();
    for (const char* const answer : BadAnswers) {
        Answer("start_saga_match", answer);
        Tap("ItemRenderer000/Open/Play");
        Look("saga_not_started");
        EXPECT_TRUE(IsShown("ItemRenderer000/Open/Play")) << answer;
    }
    Answer("start_saga_match");

    Tap("Foot/More");
    WaitFor("Offers/List/ItemRenderer001");
    for (const char* const answer : BadAnswers) {
        Answer("video_ad_free_saga_life", answer);
        Tap("Offers/List/ItemRenderer000/Buy");
        Rest(1);
        EXPECT_FALSE(IsShown("SpinnerPopup")) << answer;
        EXPECT_EQ(Lives(), 2) << answer;
    }
    Look("saga_no_life");
    Answer("video_ad_free_saga_life");
    Tap("Offers/List/ItemRenderer000/Buy");
    Rest(1);
    EXPECT_EQ(Lives(), 3) << "for a video";
    server->Replace("/store/buy", [](const LocalServer::Request&) { return LocalServer::Answer{.body = "refused"}; });
    Tap("Offers/List/ItemRenderer001/Buy");
    Rest(2);
    EXPECT_FALSE(IsShown("SpinnerPopup"));
    Look("saga_not_bought");
    if (IsShown("Buttons/Confirm"))
        Tap("Buttons/Confirm");
    EXPECT_EQ(Lives(), 3);
    Tap("GetMoreLivesPopup/Card/Close");
    WaitUntilGone("GetMoreLivesPopup/Card/Close");

    Tap("ItemRenderer000/Open/Play");
    WaitFor("SagaMatchUI/Intro");
    Answer("saga_match_finish", BadAnswers[2]);
    ASSERT_TRUE(host->StepUntil([&] { return SagaMatchModel::Instance().GetMatchStatus() == MatchStatus::Playing; }, 20));
    Rest(0.5);
    Do("0 swipe 0.5 0.3 to 0.5 0.53 in 0.2");
    WaitForMenu(10);
    WaitFor("ItemRenderer000/Open/Play"); // a life less
    Look("saga_not_judged");
    EXPECT_EQ(Lives(), 2);
    Answer("saga_match_finish");
    for (int stage = 0; stage < 3; ++stage) {
        Tap(stage == 0 ? "ItemRenderer000/Open/Play" : "Continue/Button");
        WaitFor("SagaMatchUI/Intro");
        Score();
    }
    Tap("Card/Close");
    WaitFor("Foot/Done");
    Tap("Card/Close");

    WaitForPhase(EventPhase::Finished);
    TapCard();
    WaitFor("Won/Collect/Button");
    for (const char* const answer : BadAnswers) {
        Answer("saga_event_finished", answer);
        Tap("Won/Collect/Button");
        WaitFor("Toast");
        Look("saga_not_collected");
        EXPECT_TRUE(IsShown("Won/Collect/Button")) << answer;
        WaitUntilGone("Toast");
    }
    Answer("saga_event_finished");
    const std::int64_t gems = ResourcesModel::Instance().GemsAmount();
    Tap("Won/Collect/Button");
    Rest(4);
    EXPECT_GT(ResourcesModel::Instance().GemsAmount(), gems);
}

TEST_F(SagaJourney, LivesAreOfferedUntilItEnds) {
    Start();
    WaitForMenu();
    WaitForPhase(EventPhase::InProgress);
    OpenMap();
    Tap("Foot/More");
    WaitFor("Offers/List/ItemRenderer000");
    Event()->endTimestamp = EventInfo::Now();
    Rest(1.5);
    EXPECT_FALSE(IsShown("Offers/List/ItemRenderer000"));
}

// --- The game is killed again and again ---

// The server's time, which begins an hour ahead of the machine's: no game comes later than that.
std::filesystem::path TimeFile() { return std::filesystem::path(std::getenv("HOME")) / "time"; }
std::filesystem::path Notes() { return std::filesystem::path(std::getenv("HOME")) / "notes"; }

class DISABLED_KilledInSaga : public SagaPlayer {
protected:
    // At the time where the game before was killed.
    void GoOn() {
        Start();
        std::int64_t begin = 0;
        std::ifstream(Notes()) >> begin >> gems;
        Clock::Advance(double(begin + time.Now() - Clock::WallMicroseconds()) / 1e6);
        late = time.Now() - std::int64_t(Clock::SinceStart() * 1e6);
        FrameLoop::Add(FrameStage::Input, Bind(this, [this] { time.Reach(0, late + std::int64_t(Clock::SinceStart() * 1e6)); }));
    }

    CommonTime time{TimeFile()};
    std::int64_t late = 0;
    std::int64_t gems = 0; // at the beginning
};

TEST(SagaSteps, WhatWasWonIsThereOnce) {
    const SagaWorld world;
    std::shared_ptr<CommonTime> time;
    const std::int64_t begin = Clock::WallMicroseconds() + 3600'000'000;
    JourneySteps steps({.game = {.world = world.folder, .clock = [&] { return (begin + (time ? time->Now() : 0)) / 1000; }}});
    time = std::make_shared<CommonTime>(TimeFile());
    std::ofstream(Notes()) << begin << " " << 30;
    for (const char* const step : {"AfterAShot", "InAShot", "AtThePrize", "WhileGemsFly", "ThenItIsOver"}) {
        time->Join(0);
        steps.Run(std::string("DISABLED_KilledInSaga.") + step);
        time->Leave(0);
    }
}
TEST_F(DISABLED_KilledInSaga, AfterAShot) {
    GoOn();
    WaitForMenu();
    WaitForPhase(EventPhase::InProgress);
    OpenMap();
    PlayStage("ItemRenderer000/Open/Play");
    Score();
    Kill();
}
TEST_F(DISABLED_KilledInSaga, InAShot) {
    GoOn();
    WaitFor("ItemRenderer001/Open/Play"); // by itself, for whoever comes back
    Look("saga_came_back");
    EXPECT_EQ(Lives(), 2);
    PlayStage("ItemRenderer001/Open/Play");
    ASSERT_TRUE(host->StepUntil([&] { return SagaMatchModel::Instance().GetMatchStatus() == MatchStatus::Playing; }, 20));
    Do("0.5 swipe 0.5 0.3 to 0.5 0.53 in 0.2");
    Kill();
}
TEST_F(DISABLED_KilledInSaga, AtThePrize) {
    GoOn();
    WaitForMenu();
    Rest(2);
    TapCard();
    WaitFor("ItemRenderer001/Open/Play");
    EXPECT_EQ(Lives(), 1) << "the started stage has cost one";
    PlayStage("ItemRenderer001/Open/Play");
    Score();
    PlayStage("Continue/Button");
    Score();
    Tap("Card/Close");
    WaitFor("Foot/Done");
    Tap("Card/Close");
    WaitForPhase(EventPhase::Finished);
    TapCard();
    WaitFor("Won/Collect/Button");
    Kill();
}
TEST_F(DISABLED_KilledInSaga, WhileGemsFly) {
    GoOn();
    WaitForMenu();
    Rest(2);
    TapCard();
    WaitFor("Won/Collect/Button");
    const std::int64_t prize = SagaEventModel::Instance().GetSagaEventById("2")->UserReward();
    EXPECT_GT(prize, 0);
    EXPECT_EQ(ResourcesModel::Instance().GemsAmount(), gems);
    Collect();
    std::int64_t begin = 0;
    std::ifstream(Notes()) >> begin;
    std::ofstream(Notes()) << begin << " " << gems + prize;
    Kill();
}
TEST_F(DISABLED_KilledInSaga, ThenItIsOver) {
    GoOn();
    WaitForMenu();
    Rest(2);
    EXPECT_EQ(ResourcesModel::Instance().GemsAmount(), gems);
    EXPECT_FALSE(Event());
    Kill();
}

} // namespace
