#include "platform/base/Clock.h"
#include "platform/base/Log.h"
#include "platform/scene/FrameLoop.h"
#include "platform/scene/Routine.h"
#include "platform/scene/SceneObject.h"
#include "platform/scene/Time.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

void RunFrames(int count = 1, double seconds = 0.1) {
    Clock::StepByHand();
    for (int i = 0; i < count; ++i) {
        Clock::Advance(seconds);
        FrameLoop::RunFrame();
    }
}

struct Flag : WaitInstruction {
    bool KeepWaiting() override {
        ++asked;
        return !isSet;
    }
    bool isSet = false;
    int asked = 0;
};

struct Tracker {
    explicit Tracker(int& count) : count(++count) {}
    ~Tracker() { --count; }
    int& count;
};

class Worker : public Component {
public:
    std::vector<std::string> log;
    RoutineHandle own;
    int alive = 0;

    Routine CountFrames() {
        log.push_back("one");
        co_yield nullptr;
        log.push_back("two");
        co_yield nullptr;
        log.push_back("three");
    }
    Routine Empty() { co_return; }
    Routine Nested() {
        log.push_back("outer");
        co_yield Empty();
        log.push_back("same frame");
        co_yield CountFrames();
        log.push_back("done");
    }
    Routine Wait(float seconds, bool isReal) {
        if (isReal)
            co_yield WaitForRealSeconds(seconds);
        else
            co_yield WaitForSeconds(seconds);
        log.push_back(isReal ? "real" : "game");
    }
    Routine WaitForFlag(Ptr<Flag> flag) {
        co_yield flag;
        log.push_back("flag");
    }
    Routine WaitForEnd() {
        co_yield WaitForEndOfFrame();
        log.push_back("end");
    }
    Routine WaitFor(RoutineHandle other) {
        co_yield other;
        log.push_back("other ended");
    }
    Routine StopsItself() {
        const Tracker tracker(alive);
        co_yield nullptr;
        StopRoutine(own);
        log.push_back("still here");
        co_yield nullptr;
        log.push_back("never");
    }
    Routine Tracked() {
        const Tracker tracker(alive);
        co_yield WaitForSeconds(1000);
    }
    Routine Fails() {
        co_yield nullptr;
        throw InvalidOperationException("on purpose");
    }
    Routine YieldText() { co_yield "text"; }
};

class RoutineTest : public testing::Test {
protected:
    Ref<Worker> worker = SceneObject::Create("Worker")->AddComponent<Worker>();
};

TEST_F(RoutineTest, StepsOncePerFrameAndFirstInsideTheStart) {
    const RoutineHandle handle = worker->StartRoutine(worker->CountFrames());
    EXPECT_THAT(worker->log, ElementsAre("one"));
    RunFrames();
    EXPECT_THAT(worker->log, ElementsAre("one", "two"));
    EXPECT_TRUE(handle.IsRunning());
    RunFrames();
    EXPECT_THAT(worker->log, ElementsAre("one", "two", "three"));
    EXPECT_FALSE(handle.IsRunning());
}

TEST_F(RoutineTest, WaitsForAnotherAndGoesOnInTheFrameInWhichThatEnds) {
    worker->StartRoutine(worker->Nested());
    EXPECT_THAT(worker->log, ElementsAre("outer", "same frame", "one"));
    RunFrames(2);
    EXPECT_THAT(worker->log, ElementsAre("outer", "same frame", "one", "two", "three", "done"));

    worker->log.clear();
    const RoutineHandle slow = worker->StartRoutine(worker->Wait(0.15f, false));
    worker->StartRoutine(worker->WaitFor(slow));
    RunFrames();
    EXPECT_TRUE(worker->log.empty());
    RunFrames();
    EXPECT_THAT(worker->log, ElementsAre("game", "other ended"));
}

TEST_F(RoutineTest, GameTimeStandsStillWithTheScaleAndRealTimeDoesNot) {
    RunFrames();
    Time::SetScale(0);
    worker->StartRoutine(worker->Wait(0.15f, false));
    worker->StartRoutine(worker->Wait(0.15f, true));
    RunFrames(3);
    EXPECT_THAT(worker->log, ElementsAre("real"));
    Time::SetScale(1);
    RunFrames(2);
    EXPECT_THAT(worker->log, ElementsAre("real", "game"));
}

TEST_F(RoutineTest, AnInstructionIsAskedOncePerFrame) {
    const auto flag = MakePtr<Flag>();
    worker->StartRoutine(worker->WaitForFlag(flag));
    RunFrames(2);
    EXPECT_EQ(flag->asked, 3);
    flag->isSet = true;
    RunFrames();
    EXPECT_THAT(worker->log, ElementsAre("flag"));
}

TEST_F(RoutineTest, TheEndOfTheFrameComesAfterEverythingElse) {
    worker->StartRoutine(worker->WaitForEnd());
    FrameLoop::Add(FrameStage::Drawing, Bind(worker.Get(), [this] { worker->log.push_back("drawn"); }));
    RunFrames();
    EXPECT_THAT(worker->log, ElementsAre("drawn", "end"));
}

TEST_F(RoutineTest, EndsWithItsComponentOrWhenStopped) {
    worker->own = worker->StartRoutine(worker->StopsItself());
    RunFrames();
    EXPECT_THAT(worker->log, ElementsAre("still here"));
    EXPECT_EQ(worker->alive, 0);

    worker->StartRoutine(worker->Tracked());
    EXPECT_EQ(worker->alive, 1);
    worker->StopAllRoutines();
    EXPECT_EQ(worker->alive, 0);

    const RoutineHandle hidden = worker->StartRoutine(worker->Tracked());
    worker->GetSceneObject().SetActive(false);
    EXPECT_FALSE(hidden.IsRunning());
    EXPECT_EQ(worker->alive, 0);
}

class LateStarter : public Worker {
protected:
    void HandleDisable() override { StartRoutine(CountFrames()); }
    void HandleDestroy() override { StartRoutine(Fails()); }
};

TEST_F(RoutineTest, NoneBeginsInADestroyedComponent) {
    LogCollector log;
    const Ref<LateStarter> starter = worker->GetSceneObject().AddComponent<LateStarter>();
    DestroyImmediate(starter);
    RunFrames(3);
    EXPECT_EQ(log.Count(LogLevel::Error), 2);
    EXPECT_FALSE(log.Contains("on purpose"));
}

TEST_F(RoutineTest, EndsWithTheObjectWhoseFunctionItIs) {
    const Ref<Worker> hub = SceneObject::Create("Hub")->AddComponent<Worker>();
    const RoutineHandle handle = hub->StartRoutine(worker->CountFrames());
    DestroyImmediate(worker);
    RunFrames();
    EXPECT_FALSE(handle.IsRunning());
}

TEST_F(RoutineTest, AFailureIsLoggedAndEndsIt) {
    LogCollector log;
    const RoutineHandle handle = worker->StartRoutine(worker->Fails());
    RunFrames();
    EXPECT_FALSE(handle.IsRunning());
    EXPECT_TRUE(log.Contains("on purpose"));
}

TEST_F(RoutineTest, CanBeSteppedByHand) {
    const Routine routine = worker->YieldText();
    EXPECT_TRUE(routine.Step());
    EXPECT_EQ(std::get<Value>(routine.Current()).As<std::string>(), "text");
    EXPECT_FALSE(routine.Step());
    EXPECT_FALSE(routine.Step());
}

} // namespace
