#include "EngineTest.h"

#include "engine/components/BehaviourProxy.h"
#include "engine/frame/MainThreadInvoker.h"
#include "engine/frame/NEngineEvents.h"
#include "engine/scenes/NSceneManager.h"
#include "platform/assets/AssetStore.h"

#include <SDL2/SDL.h>

#include <thread>

using namespace Kavrin::Util::EngineLib;
using Kavrin::Util::Easing::EasingFunctions;
using testing::ElementsAre;

namespace {

std::vector<std::string> events;

Callback<void()> Note(const char* event) {
    return Bind([event] { events.push_back(event); });
}

} // namespace

// Does a little of everything that components of the game do.
class Striker : public BehaviourProxy {
public:
    Vector3 target;
    float seconds = 1;

    inline static std::thread worker;

protected:
    void HandleStart() override {
        AddAnimation(Bind<&Transform::SetLocalPosition>(&GetTransform()), EasingFunctions::Linear,
                     GetTransform().LocalPosition(), target, seconds, 0, 0, AnimationType::Once, Note("arrived"));
        InvokeAfterSeconds(0.2, Note("timer"));
        Repeat(1, Note("repeated"));
        StartRoutine(WaitForOther());
        worker = std::thread([] { MainThreadInvoker::Invoke(Note("worker")); });
    }

private:
    Routine WaitForOther() {
        co_yield Other();
        events.push_back("routine");
        co_yield WaitForSeconds(2);
        events.push_back("too late");
    }
    Routine Other() {
        co_yield WaitForSeconds(0.3f);
        events.push_back("other routine");
    }

    REFLECTED(Striker);
};

DESCRIBE(Striker) {
    type.Base<BehaviourProxy>().Field("target", &Striker::target).Field("seconds", &Striker::seconds);
}

namespace {

void SendWindowEvent(int type, int windowEvent = 0) {
    SDL_Event event{};
    event.type = Uint32(type);
    event.window.event = Uint8(windowEvent);
    SDL_PushEvent(&event);
}

TEST(SmallGame, ASceneRunsEndsWithItsCallbacksAndFollowsTheWindow) {
    AssetStore::SetFolder("tests/engine/files");
    Kavrin::Util::AppInitialization::AppInitializer::Start();
    LogCollector log;
    {
        EngineHost host({.scene = "Small", .screen = Screen::Options{.width = 60, .height = 100, .headless = true}});
        host.Step();
        Striker::worker.join();
        host.Step(12, 0.05);
        EXPECT_THAT(events, ElementsAre("worker", "timer", "other routine", "routine", "arrived"));
        EXPECT_EQ(SceneObject::Find("/Ball")->GetTransform().Position(), Vector3(10, 1, 0));

        const Ref<SceneObject> ball = SceneObject::Find("/Ball");
        NSceneManager::Instance().SceneUnload().Subscribe(
            Bind([](Ref<Scene> scene) { events.push_back("leaves " + scene->Name()); }));
        events.clear();
        NSceneManager::Instance().LoadScene("Next", SceneLoadMode::Single);
        host.Step(30, 0.1);
        EXPECT_FALSE(ball);
        EXPECT_TRUE(SceneObject::Find("/Ball"));
        EXPECT_THAT(events, ElementsAre("leaves Small"));

        events.clear();
        NEngineEvents::ApplicationEnteredBackground().Subscribe(Note("background"));
        NEngineEvents::ApplicationEnteredForeground().Subscribe(Note("foreground"));
        NEngineEvents::ApplicationQuitDelegate().Subscribe(10000, Note("last of all"));
        NEngineEvents::ApplicationQuit().Subscribe([] {
            EXPECT_FALSE(NEngineProxy::PeekInstance());
            events.push_back("quit");
        });
        SendWindowEvent(SDL_WINDOWEVENT, SDL_WINDOWEVENT_MINIMIZED);
        host.Step(3);
        SendWindowEvent(SDL_WINDOWEVENT, SDL_WINDOWEVENT_RESTORED);
        host.Step();
        SendWindowEvent(SDL_QUIT);
        host.Run();
    }
    EXPECT_THAT(events, ElementsAre("background", "foreground", "quit", "last of all"));
    EXPECT_EQ(log.Lines().size(), 0u);
}

} // namespace
