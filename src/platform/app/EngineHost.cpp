/*
 * Sets up the platform for a game and drives its frames, either from the window until a quit is
 * requested or step by step with a clock moved by hand. Run and Step both read the window's events
 * before a frame, so the frame sees the current focus, pause and input. StepUntil and Rest are
 * built on Step and sleep briefly between frames, which lets worker threads finish.
 */
#include "platform/app/EngineHost.h"

#include "platform/app/WindowEvents.h"
#include "platform/base/Clock.h"
#include "platform/base/Culture.h"
#include "platform/base/Exception.h"
#include "platform/device/DeviceFacts.h"
#include "platform/input/Input.h"
#include "platform/scene/FrameLoop.h"
#include "platform/scene/SceneManager.h"

#include <SDL2/SDL.h>

#include <chrono>
#include <thread>

static void LetThreadsWork() { std::this_thread::sleep_for(std::chrono::milliseconds(1)); }

CallbackList<const SDL_Event&>& WindowEvents() {
    // Never destroyed, so it can still be reached while other static objects are torn down.
    static auto& events = *new CallbackList<const SDL_Event&>;
    return events;
}

EngineHost::EngineHost(const Options& options) {
    if (options.isSteppedByHand)
        Clock::StepByHand();
    else
        Culture::SetCurrent(DeviceFacts::Get().locale);
    if (options.screen)
        Screen::Open(*options.screen);
    Input::Start();
    if (options.scene.empty())
        return;
    if (!SceneManager::Load(options.scene))
        throw IOException("There is no scene called " + options.scene);
    SceneManager::ChangeScenes();
}

EngineHost::~EngineHost() {
    FrameLoop::Quit();
}

void EngineHost::Run() {
    // Events are read before each check, so closing the window prevents another frame.
    for (ReadWindow(); !FrameLoop::IsQuitRequested(); ReadWindow()) {
        // With no event to fill in, SDL leaves what arrives in its queue for ReadWindow. The wait
        // ends after 100 milliseconds at the latest, and then the pause is checked again.
        if (FrameLoop::IsPaused())
            SDL_WaitEventTimeout(nullptr, 100);
        else
            FrameLoop::RunFrame();
    }
}

// Runs its frames whether or not the game is paused or asked to quit.
void EngineHost::Step(int frames, double secondsPerFrame) {
    for (int i = 0; i < frames; ++i) {
        ReadWindow();
        Clock::Advance(secondsPerFrame);
        FrameLoop::RunFrame();
    }
}

bool EngineHost::StepUntil(const std::function<bool()>& condition, double seconds) {
    constexpr double HardlyAnyTime = 0.0001;
    const double end = Clock::SinceStart() + seconds;
    const auto threadsEnd = std::chrono::steady_clock::now() + std::chrono::duration<double>(seconds);
    // The condition comes first, so one that already holds costs no frame.
    while (!condition()) {
        const bool isOver = Clock::SinceStart() >= end;
        if (isOver && std::chrono::steady_clock::now() >= threadsEnd)
            return false;
        LetThreadsWork();
        // Once the game time is used up, frames go on with tiny steps. Ten seconds may be over
        // after 600 frames and far less real time; the threads then get the rest of their ten
        // seconds while the game's clock hardly moves.
        isOver ? Step(1, HardlyAnyTime) : Step();
    }
    return true;
}

void EngineHost::Rest(double seconds) {
    for (const double end = Clock::SinceStart() + seconds; Clock::SinceStart() < end; Step())
        LetThreadsWork();
}

void EngineHost::ReadWindow() {
    if (!Screen::IsOpen())
        return;
    SDL_Event event;
    while (SDL_PollEvent(&event)) {
        if (event.type == SDL_QUIT)
            FrameLoop::RequestQuit();
        if (event.type == SDL_WINDOWEVENT) {
            // For window events of whatever kind, also those that the switch passes over.
            Screen::ForgetPicture();
            switch (event.window.event) {
            case SDL_WINDOWEVENT_FOCUS_GAINED: FrameLoop::SetFocus(true); break;
            case SDL_WINDOWEVENT_FOCUS_LOST: FrameLoop::SetFocus(false); break;
            case SDL_WINDOWEVENT_MINIMIZED: FrameLoop::SetPaused(true); break;
            case SDL_WINDOWEVENT_RESTORED: FrameLoop::SetPaused(false); break;
            }
        }
        // Listeners get each event, including those handled above, after focus and pause have been
        // updated.
        WindowEvents().Tell(event);
    }
}
