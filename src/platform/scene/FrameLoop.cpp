/*
 * Drives one frame at a time: it advances the clock, runs physics in fixed steps, then input,
 * updates, routines, animation, late updates and drawing, and finally destroys objects and changes
 * scenes. Other parts hook into the stages through callback lists, and the Time functions read the
 * state that AdvanceTime writes. Between frames the caller can sleep in SleepUntil, which WakeUp
 * cuts short from any thread.
 */
#include "platform/scene/FrameLoop.h"

#include "platform/base/CallbackList.h"
#include "platform/base/Clock.h"
#include "platform/base/Exception.h"
#include "platform/device/Preferences.h"
#include "platform/scene/ComponentCalls.h"
#include "platform/scene/Destruction.h"
#include "platform/scene/RoutineRunner.h"
#include "platform/scene/SceneManager.h"
#include "platform/scene/Time.h"

#include <algorithm>
#include <array>
#include <condition_variable>
#include <cstdint>
#include <mutex>

namespace {

constexpr double LongestStall = 1.0 / 3;
constexpr double StepLength = 0.02; // Time::FixedDelta

struct TimeState {
    double lastFrame = 0; // by the clock
    double delta = 0;
    double unscaledDelta = 0;
    double now = 0;
    double unscaledNow = 0;
    // Counted, not added up: the same frames meet the steps in the same way however long the game has run.
    std::int64_t fixedSteps = 0;
    float scale = 1;
    int frameCount = 0;
};

struct LoopState {
    // Indexed by FrameStage, so the size must match the number of its enumerators.
    std::array<CallbackList<>, 5> stages;
    bool isInFrame = false;
    bool hasFocus = true;
    bool isPaused = false;
    bool isQuitRequested = false;
    bool hasQuit = false;
};

struct News {
    std::mutex mutex;
    std::condition_variable came;
    bool areThere = false;
};

News& GetNews() {
    // Never deleted, so a thread that still calls WakeUp while the program exits finds a live
    // mutex.
    static News& news = *new News;
    return news;
}

TimeState& GetTime() {
    // Starts at the clock's present reading, so that the time before the first use doesn't count
    // as part of a frame.
    static TimeState& time = *new TimeState{.lastFrame = Clock::SinceStart()};
    return time;
}

LoopState& GetLoop() {
    static LoopState& loop = *new LoopState;
    return loop;
}

void Run(FrameStage stage) {
    GetLoop().stages[std::size_t(stage)].Tell();
}

void AdvanceTime() {
    TimeState& time = GetTime();
    const double clock = Clock::SinceStart();
    time.unscaledDelta = std::min(clock - time.lastFrame, LongestStall);
    // The full clock is stored, not the capped one: after a stall of 2 s the frame advances by a
    // third of a second and the rest is dropped instead of caught up later.
    time.lastFrame = clock;
    time.delta = time.unscaledDelta * time.scale;
    time.now += time.delta;
    time.unscaledNow += time.unscaledDelta;
    ++time.frameCount;
}

void RunPhysics() {
    TimeState& time = GetTime();
    constexpr double Rounding = 1e-7;
    // The tolerance lets a step run when the summed time falls a hair short of it. With 2 steps
    // done and now at 0.07, the step at 0.06 runs and the one at 0.08 waits.
    while (double(time.fixedSteps + 1) * StepLength <= time.now + Rounding) {
        // Counted before the callbacks run, so that FixedNow gives them the time of their own
        // step.
        ++time.fixedSteps;
        Run(FrameStage::PhysicsStep);
    }
    Run(FrameStage::Physics);
}

} // namespace

float Time::Delta() {
    return float(GetTime().delta);
}

float Time::UnscaledDelta() {
    return float(GetTime().unscaledDelta);
}

double Time::Now() {
    return GetTime().now;
}

double Time::UnscaledNow() {
    return GetTime().unscaledNow;
}

double Time::SinceStart() {
    return Clock::SinceStart();
}

double Time::FixedNow() {
    return double(GetTime().fixedSteps) * StepLength;
}

float Time::FixedRemainder() {
    // How far the game is between two steps: 0.5 for now at 0.07 and the last step at 0.06. The
    // tolerance in RunPhysics can put the last step slightly ahead of now, hence the lower bound
    // of 0.
    return std::max(float((Now() - FixedNow()) / StepLength), 0.0f);
}

int Time::FrameCount() {
    return GetTime().frameCount;
}

float Time::Scale() {
    return GetTime().scale;
}

void Time::SetScale(float value) {
    // At 0 game time stands still and no physics steps come due, while unscaled time goes on. A
    // new value counts from the next AdvanceTime.
    GetTime().scale = std::max(value, 0.0f);
}

void FrameLoop::Add(FrameStage stage, Callback<void()> work) {
    GetLoop().stages[std::size_t(stage)].Add(std::move(work));
}

void FrameLoop::Remove(FrameStage stage, const Callback<void()>& work) {
    GetLoop().stages[std::size_t(stage)].Remove(work);
}

void FrameLoop::RunFrame() {
    LoopState& loop = GetLoop();
    if (loop.isInFrame)
        throw InvalidOperationException("A frame can't run inside another one");
    // The clock isn't read here, so the first frame after a pause sees the whole pause, capped at
    // LongestStall.
    if (loop.isPaused)
        return;

    loop.isInFrame = true;
    AdvanceTime();
    ComponentCalls::Start();
    RunPhysics();
    Run(FrameStage::Input);
    // Once more, for components that came in during physics or input, ahead of the updates.
    ComponentCalls::Start();
    ComponentCalls::Update();
    RoutineRunner::ContinueDue();
    Run(FrameStage::Animation);
    ComponentCalls::LateUpdate();
    Run(FrameStage::Drawing);
    RoutineRunner::ContinueAtEndOfFrame();
    // After the routines at the end of the frame, so that what they destroy still goes in this
    // frame.
    Destruction::DestroyPending();
    SceneManager::ChangeScenes();
    loop.isInFrame = false;
    Destruction::FreeMemory();
}

bool FrameLoop::IsInFrame() {
    return GetLoop().isInFrame;
}

bool FrameLoop::SleepUntil(std::chrono::steady_clock::time_point due) {
    News& news = GetNews();
    std::unique_lock lock(news.mutex);
    // The flag is checked under the lock, so a WakeUp that came before the sleep isn't lost and a
    // spurious wake-up doesn't end it.
    news.came.wait_until(lock, due, [&news] { return news.areThere; });
    // Taking the news resets it; several WakeUp calls before this count as one.
    return std::exchange(news.areThere, false);
}

void FrameLoop::WakeUp() {
    News& news = GetNews();
    {
        const std::lock_guard lock(news.mutex);
        news.areThere = true;
    }
    news.came.notify_one();
}

void FrameLoop::SetFocus(bool value) {
    if (std::exchange(GetLoop().hasFocus, value) != value)
        ComponentCalls::Focus(value);
}

void FrameLoop::SetPaused(bool value) {
    if (std::exchange(GetLoop().isPaused, value) == value)
        return;
    // Told before saving, so that preferences which components set in response are written too.
    ComponentCalls::Pause(value);
    if (value)
        Preferences::Save();
}

bool FrameLoop::IsPaused() {
    return GetLoop().isPaused;
}

void FrameLoop::RequestQuit() {
    GetLoop().isQuitRequested = true;
}

bool FrameLoop::IsQuitRequested() {
    return GetLoop().isQuitRequested;
}

void FrameLoop::Quit() {
    if (std::exchange(GetLoop().hasQuit, true))
        return;
    ComponentCalls::Quit();
    Preferences::Save();
}
