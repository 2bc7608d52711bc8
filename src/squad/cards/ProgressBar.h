#pragma once

#include "platform/base/Ref.h"

class UISprite;

// The filled part of a bar, 0 to 1: its sprite knows the amount, and is as long, but never shorter than it is high.
// With a `least` part nothing looks like it, too: the rest of the bar tells the amount.
void SetBarFill(const Ref<UISprite>& bar, float amount, float least = 0);

// One in a row of stars.
void ShowStar(UISprite& star, bool isReached);
