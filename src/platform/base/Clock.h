#pragma once

#include <cstdint>

// What time it is, for the game, its timers and its date. Tests and tools step it by hand. Usable from every thread.
namespace Clock {

// Seconds since the program started, also those that the device slept. Never goes back.
double SinceStart();
// The device's date in UTC: microseconds since 1970.
std::int64_t WallMicroseconds();

// From here on the clock stands still, but for Advance. The date goes on from where it is.
void StepByHand();
bool IsSteppedByHand();
void Advance(double seconds);
// As somebody does on the device: the clock goes on as if nothing had happened.
void SetDate(std::int64_t microseconds);

} // namespace Clock
