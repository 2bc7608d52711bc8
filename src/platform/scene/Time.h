#pragma once

// The frame's time. Main thread only.
namespace Time {

// Length of a physics step, in game time.
constexpr float FixedDelta = 0.02f;

// Seconds since the last frame: of game time, and without the scale. A stall counts as at most a third of a second.
float Delta();
float UnscaledDelta();

// Seconds of game time, and the same without the scale, at the start of this frame.
double Now();
double UnscaledNow();
// Seconds since the program started; goes on during a frame.
double SinceStart();
// The game time that the physics have reached, and the part of a step between that and Now, 0 to 1.
double FixedNow();
float FixedRemainder();

int FrameCount();

// 1 at normal speed, 0 when the game stands still.
float Scale();
void SetScale(float value);

} // namespace Time
