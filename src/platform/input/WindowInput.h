#pragma once

// Turns what happens to the window into input.
namespace WindowInput {

void Start();
// Keys write text from now on, or no longer.
void SetWritingText(bool value);

} // namespace WindowInput
