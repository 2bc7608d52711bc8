#pragma once

#include <string_view>

// Shoots some thousand times without a window, and prints how the ball flies and what goes in.
// All, or one of "flight", "wall", "goalkeepers", "looks", "hands", "saves", "view", "players".
void Measure(std::string_view what);
