#pragma once

#include "platform/math/Rect.h"

// Turns what happens to the window into input.
namespace WindowInput {

void Start();
// Keys write text from now on, or no longer.
void SetWritingText(bool value);
// In pixels of the screen from its lower left corner.
void SetPlaceOfText(const Rect& place);

} // namespace WindowInput
