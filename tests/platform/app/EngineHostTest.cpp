#include "platform/app/EngineHost.h"
#include "platform/base/Log.h"
#include "platform/scene/FrameLoop.h"
#include "platform/scene/SceneObject.h"
#include "platform/scene/Time.h"

#include <SDL2/SDL.h>
#include <gmock/gmock.h>

#include <thread>

using testing::ElementsAre;

namespace {

std::vector<std::string> events;

class Listener : public Component {
protected:
    void HandleFocus(bool hasFocus) override { events.push_back(hasFocus ? "focus" : "no focus"); }
    void HandlePause(bool isPaused) override { events.push_back(isPaused ? "background" : "foreground"); }
    void HandleUpdate() override { events.push_back("update"); }
    void HandleQuit() override { events.push_back("quit"); }
};

TEST(EngineHost, GameTimeFollowsTheStepsTheScaleAndTheCap) {
    EngineHost host({});
    host.Step(3, 0.1);
    EXPECT_FLOAT_EQ(Time::Delta(), 0.1f);
    Time::SetScale(0.00001f);
    const double before = Time::Now();
    host.Step(10, 0.1);
    EXPECT_NEAR(Time::Now() - before, 0.00001, 1e-9);
    EXPECT_FLOAT_EQ(Time::UnscaledDelta(), 0.1f);
    Time::SetScale(1);
    host.Step(1, 20);
    EXPECT_FLOAT_EQ(Time::Delta(), 1.0f / 3);
}

TEST(EngineHost, PhysicsStepsHaveOneLength) {
    static int steps = 0;
    EngineHost host({});
    FrameLoop::Add(FrameStage::PhysicsStep, [] { ++steps; });
    host.Step(60, 1.0 / 60);
    EXPECT_NEAR(steps, 50, 1);
    EXPECT_GE(Time::FixedRemainder(), 0);
    EXPECT_LE(Time::FixedRemainder(), 1);
}

TEST(EngineHost, WaitsForOtherThreads) {
    EngineHost host({});
    std::atomic<bool> isDone = false;
    std::thread worker([&isDone] {
        std::this_thread::sleep_for(std::chrono::milliseconds(500));
        isDone = true;
    });
    // Its frames take a tenth of that.
    EXPECT_TRUE(host.StepUntil([&isDone] { return isDone.load(); }, 2));
    worker.join();
    EXPECT_FALSE(host.StepUntil([] { return false; }, 0.1));
}

TEST(EngineHost, MinimisingPausesAndClosingEndsTheGame) {
    const auto send = [](int type, int windowEvent) {
        SDL_Event event{};
        event.type = Uint32(type);
        event.window.event = Uint8(windowEvent);
        SDL_PushEvent(&event);
    };
    {
        EngineHost host({.screen = Screen::Options{.width = 60, .height = 100, .headless = true}});
        SceneObject::Create("Listener")->AddComponent<Listener>();
        host.Step();
        events.clear();
        send(SDL_WINDOWEVENT, SDL_WINDOWEVENT_MINIMIZED);
        host.Step(3);
        send(SDL_WINDOWEVENT, SDL_WINDOWEVENT_RESTORED);
        host.Step();
        send(SDL_QUIT, 0);
        host.Run();
    }
    EXPECT_THAT(events, ElementsAre("background", "foreground", "update", "quit"));
}

} // namespace
