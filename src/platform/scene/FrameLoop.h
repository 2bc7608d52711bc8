#pragma once

#include "platform/base/Callback.h"

#include <chrono>

// Places in the frame that other parts of the platform fill, in the order in which they run.
enum class FrameStage {
    PhysicsStep, // once per 0.02 s of game time, none or several times in a frame
    Physics,     // once, after the steps
    Input,
    Animation,
    Drawing,
};

// Runs the game frame by frame. The same code serves the window, tests and tools: they differ in who calls RunFrame, and
// in the clock. Main thread only.
namespace FrameLoop {

// Runs in its place of every frame from now on, after those that were added before.
void Add(FrameStage stage, Callback<void()> work);
void Remove(FrameStage stage, const Callback<void()>& work);

// Nothing happens while the game is paused.
void RunFrame();
bool IsInFrame();

// Sleeps until the next frame is due. True when there were news before: then it may run at once.
bool SleepUntil(std::chrono::steady_clock::time_point due);
// Something has arrived for the main thread, such as a server's answer. Any thread.
void WakeUp();

// Told to every component.
void SetFocus(bool value);
void SetPaused(bool value);
bool IsPaused();

// The game ends after this frame.
void RequestQuit();
bool IsQuitRequested();
// Tells every component that the game ends. Once; for whoever calls RunFrame, after the last one.
void Quit();

} // namespace FrameLoop
