#pragma once

#include "platform/math/Vector2.h"

#include <string>

// Where input comes from: the window, scripts and tests say here what happens, and the next frame takes it in. What
// doesn't fit into one frame, such as a press and a release, goes on in the one after. Places are in pixels from the
// lower left corner.
namespace InputFeed {

// The number is the device's own for the finger; the game gets another one.
void PressFinger(long long finger, const Vector2& place);
void MoveFinger(long long finger, const Vector2& place);
void LiftFinger(long long finger); // where it is
// The device takes its touches away from the game.
void CancelFingers();

void MoveMouse(const Vector2& place);
void PressMouseButton(int button, const Vector2& place);
void ReleaseMouseButton(int button, const Vector2& place);
// In notches, away from the player and to the right positive.
void TurnWheel(const Vector2& notches);

void PressKey(int keyCode);
void ReleaseKey(int keyCode);
// What the keys pressed so far write.
void TypeText(const std::string& text);
// What an input method is still working on, all of it each time; empty when it gives up. It types the text when it is done.
void ComposeText(const std::string& text);

} // namespace InputFeed
