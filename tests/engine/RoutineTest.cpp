#include "EngineTest.h"

#include "engine/frame/MainThreadInvoker.h"
#include "engine/routines/AnimationRoutine.h"
#include "engine/routines/CompositeRoutine.h"
#include "engine/routines/RoutineFlag.h"
#include "engine/routines/RoutineSemaphore.h"
#include "engine/tools/NTools.h"
#include "platform/scene/Time.h"

#include <thread>

using namespace Kavrin::Util::EngineLib;
using namespace Kavrin::Util::Routines;
using testing::ElementsAre;

namespace {

std::vector<std::string> events;

Routine Nested(Ptr<RoutineFlag> flag) {
    co_yield flag;
    events.push_back("flag");
}

Routine Outer(Ptr<RoutineFlag> flag) {
    co_yield Nested(flag);
    events.push_back("outer");
    co_yield nullptr;
    co_yield WaitForSeconds(0.25f);
    events.push_back("waited");
    co_yield "a text";
}

using Routines = EngineTest;

TEST_F(Routines, AnAnimationTellsBothEndsAndMayIgnoreTheTimeScale) {
    Step(1, 0.5);
    std::vector<float> values;
    const auto routine = MakePtr<AnimationRoutine>(Bind([&values](float value) { values.push_back(value); }), 2.0f);
    MainThreadInvoker::StartRoutine(routine);
    Step(2, 0.25);
    Time::SetScale(0);
    routine->ignoreTimeScale = true;
    Step(20, 0.25);
    EXPECT_THAT(values, ElementsAre(0, 0.125f, 0.25f, 0.375f, 0.5f, 0.625f, 0.75f, 0.875f, 1));
}

TEST_F(Routines, ACompositeOneRunsWhatItWaitsForWithinItsOwnSteps) {
    const auto flag = MakePtr<RoutineFlag>();
    CompositeRoutine composite(Outer(flag));
    EXPECT_TRUE(composite.Step());
    EXPECT_THAT(events, ElementsAre());
    flag->Signal();
    EXPECT_TRUE(composite.Step());
    EXPECT_THAT(events, ElementsAre("flag", "outer"));
    EXPECT_TRUE(composite.Step());
    EXPECT_TRUE(log.Contains("use Wait in place of WaitForSeconds"));
    Step(3);
    EXPECT_THROW(composite.Step(), NotSupportedException);
    EXPECT_THAT(events, ElementsAre("flag", "outer", "waited"));
}

TEST_F(Routines, ATimeoutGivesUpOnce) {
    const auto fail = Bind([] { events.push_back("timeout"); });
    const auto flag = MakePtr<RoutineFlag>();
    const RoutineHandle late = MainThreadInvoker::StartRoutine(OrTimeout(Nested(MakePtr<RoutineFlag>()), 1, fail));
    const RoutineHandle inTime = MainThreadInvoker::StartRoutine(OrTimeout(Nested(flag), 1, fail));
    flag->Signal();
    Step(9);
    EXPECT_TRUE(late.IsRunning());
    EXPECT_FALSE(inTime.IsRunning());
    Step(5);
    EXPECT_FALSE(late.IsRunning());
    EXPECT_THAT(events, ElementsAre("flag", "timeout"));
}

TEST_F(Routines, ASemaphoreWaitsForAllWork) {
    const auto semaphore = MakePtr<RoutineSemaphore>(0);
    EXPECT_FALSE(semaphore->KeepWaiting());
    semaphore->Wait()->WaitFor(2);
    for (int i = 0; i < 3; ++i) {
        EXPECT_TRUE(semaphore->KeepWaiting());
        NotifyIfNotNull(semaphore);
    }
    EXPECT_FALSE(semaphore->KeepWaiting());
}

TEST_F(Routines, StartFromOtherThreads) {
    std::thread([] {
        NTools::CallOnNextUpdate([] { events.push_back(MainThreadInvoker::AmIOnMainThread() ? "main" : "other"); });
    }).join();
    Step();
    EXPECT_TRUE(events.empty());
    Step();
    EXPECT_THAT(events, ElementsAre("main"));
}

} // namespace
