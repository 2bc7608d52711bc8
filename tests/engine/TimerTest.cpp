#include "EngineTest.h"

#include "engine/timers/NTimer.h"
#include "engine/timers/Ticker.h"

#include <thread>

using namespace Kavrin::Util::EngineLib;
using testing::ElementsAre;

namespace {

class Timer : public EngineTest {
protected:
    Callback<void()> Note(int value) {
        return Bind([this, value] { calls.push_back(value); });
    }

    std::vector<int> calls;
};

TEST_F(Timer, RunOnceInTheOrderOfTheirTimes) {
    std::thread([this] {
        for (const int delay : {2, 1, 3, 0})
            NTimer::Start(delay * 0.1, Note(delay));
    }).join();
    EXPECT_TRUE(calls.empty());
    Step(1, 0.25);
    EXPECT_THAT(calls, ElementsAre(0, 1, 2));
    Step(10);
    EXPECT_THAT(calls, ElementsAre(0, 1, 2, 3));
    EXPECT_THROW(NTimer::Start(1, nullptr), ArgumentNullException);
}

TEST_F(Timer, ARepeatingOneMakesUpForAStallAFrameAtATime) {
    Ptr<NTimer::ITimerInfo> timer = NTimer::Repeat(1, Note(1));
    Step(1, 3.5);
    EXPECT_EQ(calls.size(), 1u);
    Step(4, 0.001);
    EXPECT_EQ(calls.size(), 3u);
    Step(1, 0.5);
    EXPECT_EQ(calls.size(), 4u);

    NTimer::TerminateAndClear(timer, true);
    EXPECT_EQ(calls.size(), 5u);
    EXPECT_EQ(timer, nullptr);
    Step(5, 1);
    EXPECT_EQ(calls.size(), 5u);
}

TEST_F(Timer, CallbacksMayStopTimersAndFail) {
    Ptr<NTimer::ITimerInfo> own;
    Ptr<NTimer::ITimerInfo> other;
    own = NTimer::Repeat(0.1, Bind([&] {
        calls.push_back(1);
        own->Terminate(false);
        other->Terminate(false);
    }));
    other = NTimer::Start(0.15, Note(2));
    const auto failing = NTimer::Repeat(0.1, Bind([this] {
        calls.push_back(3);
        throw IOException("broken");
    }));
    Step(1, 0.2);
    Step(5);
    EXPECT_THAT(calls, ElementsAre(1, 3));
    EXPECT_FALSE(own->IsAlive() || other->IsAlive() || failing->IsAlive());
    EXPECT_TRUE(log.Contains("Exception thrown while executing NTimer callback."));

    // It fails in the caller's hands, and is gone all the same.
    const auto stopped = NTimer::Start(0.1, [] { throw IOException("broken"); });
    EXPECT_THROW(stopped->Terminate(true), IOException);
    log.Clear();
    Step(3);
    EXPECT_EQ(log.Lines().size(), 0u);
}

TEST_F(Timer, TheTickerCountsWholeSeconds) {
    Ticker::Instance().Subscribe(Ticker::TickEvent, Bind([this](Ticker::EventArgs& args) {
        calls.push_back(static_cast<Ticker::TickEventArgs&>(args).elapsedTicks);
    }));
    Step(1, 2.7);
    EXPECT_THAT(calls, ElementsAre(2));
    Step(6, 0.4);
    EXPECT_THAT(calls, ElementsAre(2, 1, 1));
}

} // namespace
