#include "EngineTest.h"

#include "engine/frame/MainThreadInvoker.h"
#include "engine/frame/NEngineEvents.h"
#include "engine/frame/NativeCallbacks.h"
#include "platform/scene/FrameLoop.h"

#include <thread>

using namespace Kavrin::Util::EngineLib;
using testing::ElementsAre;

namespace {

std::vector<std::string> events;

template <char Letter>
void Note() {
    events.push_back({Letter});
}

using FrameHub = EngineTest;

TEST_F(FrameHub, SubscribersRunInTheirOrderInEachPlaceOfTheFrame) {
    NEngineEvents::EndOfFrame().Subscribe(Bind<&Note<'e'>>());
    NEngineEvents::LateFrameDelegate().Subscribe(400, Bind<&Note<'p'>>());
    NEngineEvents::LateFrame().Subscribe(Bind<&Note<'l'>>());
    NEngineEvents::UpdateDelegate().Subscribe(5, Bind<&Note<'b'>>());
    NEngineEvents::Update().Subscribe(Bind<&Note<'a'>>());
    MainThreadInvoker::Invoke(&Note<'i'>);
    Step(2);
    EXPECT_THAT(events, ElementsAre("i", "a", "b", "l", "p", "e", "a", "b", "l", "p", "e"));
}

TEST_F(FrameHub, TimesOfBackgroundAndForegroundAreSetBeforeTheirEvents) {
    EXPECT_EQ(NEngineEvents::LastApplicationEnteredBackgroundTime(), DateTime());
    static std::vector<DateTime> times;
    NEngineEvents::ApplicationEnteredBackground().Subscribe(
        [] { times.push_back(NEngineEvents::LastApplicationEnteredBackgroundTime()); });
    NEngineEvents::ApplicationEnteredForeground().Subscribe(
        [] { times.push_back(NEngineEvents::LastApplicationEnteredForegroundTime()); });
    FrameLoop::SetPaused(true);
    Step();
    FrameLoop::SetPaused(false);
    ASSERT_EQ(times.size(), 2u);
    EXPECT_EQ(times[1] - times[0], TimeSpan::FromSeconds(0.1));
}

TEST_F(FrameHub, MessagesFromTheDeviceAreSplitAtTheFirstDollar) {
    for (const char* id : {"Id", "Whole message"})
        NativeCallbacks::Subscribe(id, [](std::string parameter) { events.push_back(parameter); });
    for (const char* message : {"Id$text", "Id$", "Id$a$b", "Whole message", "Unknown$text"})
        EXPECT_TRUE(SceneObject::SendMessage("Kavrin.Util.EngineLib.NEngineProxy", "ExecuteByNativeCode", message));
    EXPECT_THAT(events, ElementsAre("text", "", "a$b", ""));
}

using Invoker = EngineTest;

TEST_F(Invoker, ActionsRunInTheUpdateThatTheyWereMeantFor) {
    static std::map<std::string, int> frameOf;
    static int frame = 0;
    const auto note = [](const char* name) { return [name] { frameOf[name] = frame; }; };
    NEngineEvents::UpdateDelegate().Subscribe(-20, [] { ++frame; });

    MainThreadInvoker::Invoke(note("invoke"));
    MainThreadInvoker::InvokeOnNextUpdate(note("next"));
    MainThreadInvoker::InvokeAfterFrames(2, note("after 2"));
    MainThreadInvoker::InvokeAfterFrames(-1, note("never"));
    frame = 100;
    MainThreadInvoker::InvokeAfterFrames(0, note("after 0"));
    frame = 0;
    MainThreadInvoker::Invoke([note] {
        MainThreadInvoker::Invoke(note("invoke from an action"));
        MainThreadInvoker::InvokeOnNextUpdate(note("next from an action"));
        throw IOException("fails");
    });
    MainThreadInvoker::Invoke(note("after a failure"));
    Step(5);
    EXPECT_THAT(frameOf, ElementsAre(std::pair("after 0", 100), std::pair("after 2", 3), std::pair("after a failure", 1),
                                     std::pair("invoke", 1), std::pair("invoke from an action", 2),
                                     std::pair("next", 2), std::pair("next from an action", 2)));
    EXPECT_TRUE(log.Contains("fails"));
}

TEST_F(Invoker, OtherThreadsWaitForResults) {
    std::atomic<int> result = 0;
    std::atomic<int> failed = 1;
    std::thread worker([&] {
        EXPECT_FALSE(MainThreadInvoker::AmIOnMainThread());
        result = MainThreadInvoker::InvokeBlocking([] { return MainThreadInvoker::AmIOnMainThread() ? 7 : -1; });
        failed = MainThreadInvoker::InvokeBlocking([]() -> int { throw IOException("no result"); });
    });
    EXPECT_TRUE(host.StepUntil([&] { return result == 7 && failed == 0; }));
    worker.join();
    EXPECT_TRUE(log.Contains("no result"));
    EXPECT_EQ(MainThreadInvoker::InvokeBlocking([] { return 3; }), 3);
}

} // namespace
