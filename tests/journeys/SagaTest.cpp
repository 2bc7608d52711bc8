#include "Journey.h"

#include "events/EventsModel.h"
#include "events/saga/SagaAnnouncementPopup.h"
#include "events/saga/SagaFinishedPopup.h"
#include "events/saga/SagaMatchModel.h"
#include "events/saga/SagaProgressPopup.h"
#include "online/models/ResourcesModel.h"
#include "platform/base/Clock.h"
#include "platform/input/TouchScript.h"
#include "server/LocalServer.h"
#include "ui/effects/FlyingCurrency.h"
#include "settings/deployment/Deployment.h"

#include <filesystem>
#include <fstream>

namespace fs = std::filesystem;

namespace {

Json Read(const fs::path& file) {
    std::ifstream stream(file);
    return Json::Parse(std::string(std::istreambuf_iterator<char>(stream), {}));
}

// The whole way, in a few minutes: the cup is nearly over, the saga has three stages, two lives, and an empty goal.
class SagaJourney : public Journey {
protected:
    static constexpr int CupSeconds = 15, SagaSeconds = 240, ClaimSeconds = 120;

    SagaJourney() {
        fs::copy("server/data/world", world);
        Json cup = Read(world / "freekick.json");
        Json event = cup["event"];
        cup.Set("event", event.Set("endTimestamp", CupSeconds * 1000));
        Json saga = Read(world / "saga.json");
        event = saga["event"];
        event.Set("endTimestamp", SagaSeconds * 1000).Set("claimTimestamp", (SagaSeconds + ClaimSeconds) * 1000);
        Json state = saga["sagaEvent"];
        Json stages = Json::List(), matches = Json::List();
        for (std::size_t i = 0; i < 3; ++i) {
            stages.Add(state["progressState"]["stages"][i]);
            Json match = saga["matches"][std::size_t(0)]; // a goal is enough
            Json level = match["levelInfo"], keeper = level["goalkeeper"];
            keeper.Set("position", Json::Object().Set("x", 12).Set("y", 0).Set("z", 0));
            matches.Add(match.Set("stageId", int(i) + 1).Set("levelInfo", level.Set("goalkeeper", keeper)));
        }
        state.Set("lives", 2).Set("progressState", Json::Object().Set("stages", stages));
        saga.Set("event", event).Set("sagaEvent", state).Set("matches", matches);
        std::ofstream(world / "freekick.json") << cup.Write();
        std::ofstream(world / "saga.json") << saga.Write();
        server = std::make_unique<LocalServer>(
            LocalServer::Options{.game = {.world = world, .clock = [] { return Clock::WallMicroseconds() / 1000; }}});
        Deployment::Set({.localPort = server->Port()});
    }
    ~SagaJourney() override { fs::remove_all(world); }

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

    const fs::path world = fs::temp_directory_path() / ("world-" + std::to_string(getpid()));
};

TEST_F(SagaJourney, FromTheAnnouncementToTheGems) {
    Start();
    WaitFor("TabBar");
    const Ptr<EventInfo> event = EventsModel::Instance().GetEvent("2");
    ASSERT_TRUE(event);
    SagaAnnouncementPopup::Show(event);
    WaitFor("Saga/Invite/Button");
    Look("saga_soon");
    Tap("Card/Close");
    ASSERT_TRUE(host->StepUntil([&] { return event->CurrentPhase() == EventPhase::InProgress; }, 60));

    SagaProgressPopup::Show(event);
    WaitFor("ItemRenderer000/Open/Play");
    Look("saga_map");
    Tap("ItemRenderer000/Open/Play");
    WaitFor("SagaMatchUI/Intro");
    Look("saga_match");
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
    Tap("ItemRenderer001/Open/Play");
    Look("saga_no_lives");
    Tap("Foot/More");
    WaitFor("Offers/List/ItemRenderer000");
    Look("saga_lives");
    Tap("Offers/List/ItemRenderer000/Buy");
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
    ASSERT_TRUE(host->StepUntil([&] { return event->CurrentPhase() == EventPhase::Finished; }, SagaSeconds));
    const std::int64_t gems = ResourcesModel::Instance().GemsAmount();
    SagaFinishedPopup::Show(event);
    WaitFor("Won/Collect/Button");
    Look("saga_won");
    const std::int64_t prize = SagaEventModel::Instance().GetSagaEventById("2")->UserReward();
    EXPECT_GT(prize, 0);
    TouchScript tap("0 tap 0.5 0.153");
    for (int frame = 0; frame < 8; ++frame) {
        tap.Feed(frame / 60.0);
        host->Step();
    }
    ASSERT_TRUE(host->StepUntil([&] { return !FindAll<FlyingCurrency>().empty(); }, 10));
    host->Step(10);
    Look("saga_gems_fly");
    Rest(3);
    EXPECT_EQ(ResourcesModel::Instance().GemsAmount(), gems + prize);
    EXPECT_FALSE(IsShown("SagaFinishedPopup"));
    EXPECT_FALSE(EventsModel::Instance().GetEvent("2"));
    Look("saga_after");
}

TEST_F(SagaJourney, WhateverIsRefusedThePlayerCanGoOn) {
    areErrorsExpected = true;
    Start();
    WaitFor("TabBar");
    const Ptr<EventInfo> event = EventsModel::Instance().GetEvent("2");
    ASSERT_TRUE(host->StepUntil([&] { return event->CurrentPhase() == EventPhase::InProgress; }, 60));
    for (const char* const answer : BadAnswers) {
        Answer("get_saga_event", answer);
        SagaProgressPopup::Show(event);
        Rest(1.5);
        Look("saga_no_map");
        EXPECT_FALSE(IsShown("SagaProgressPopup")) << answer;
        EXPECT_TRUE(IsShown("Play/Button")) << answer;
    }
    Answer("get_saga_event");
    SagaProgressPopup::Show(event);
    WaitFor("ItemRenderer000/Open/Play");
    for (const char* const answer : BadAnswers) {
        Answer("start_saga_match", answer);
        Tap("ItemRenderer000/Open/Play");
        Look("saga_not_started");
        EXPECT_TRUE(IsShown("ItemRenderer000/Open/Play")) << answer;
    }
    Answer("start_saga_match");
    Tap("ItemRenderer000/Open/Play");
    WaitFor("SagaMatchUI/Intro");
    Answer("saga_match_finish", BadAnswers[1]);
    ASSERT_TRUE(host->StepUntil([&] { return SagaMatchModel::Instance().GetMatchStatus() == MatchStatus::Playing; }, 20));
    Rest(0.5);
    Do("0 swipe 0.5 0.3 to 0.5 0.53 in 0.2");
    WaitFor("TabBar", 10);
    WaitFor("ItemRenderer000/Open/Play"); // a life less
    Look("saga_not_judged");
    EXPECT_EQ(Lives(), 1);
    Answer("saga_match_finish");
    for (int stage = 0; stage < 3; ++stage) {
        Tap(stage == 0 ? "ItemRenderer000/Open/Play" : "Continue/Button");
        WaitFor("SagaMatchUI/Intro");
        Score();
    }
    Tap("Card/Close");
    WaitFor("Foot/Done");
    Tap("Card/Close");

    ASSERT_TRUE(host->StepUntil([&] { return event->CurrentPhase() == EventPhase::Finished; }, SagaSeconds));
    SagaFinishedPopup::Show(event);
    WaitFor("Won/Collect/Button");
    for (const char* const answer : BadAnswers) {
        Answer("saga_event_finished", answer);
        Tap("Won/Collect/Button");
        Rest(1);
        Look("saga_not_collected");
        EXPECT_TRUE(IsShown("Won/Collect/Button")) << answer;
    }
    Answer("saga_event_finished");
    const std::int64_t gems = ResourcesModel::Instance().GemsAmount();
    Tap("Won/Collect/Button");
    Rest(4);
    EXPECT_GT(ResourcesModel::Instance().GemsAmount(), gems);
}

} // namespace
