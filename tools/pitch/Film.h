#pragma once

#include <string>
#include <vector>

// Deals a shot, plays a touch script without a window, and puts pictures of some moments side by side. The words are those of
// the command "pitch film". Throws std::invalid_argument.
void Film(const std::vector<std::string>& words);

// A model player's first shots on the pitch: the way to the ball, then six pictures of each, from the kick to the next ball, in files of six shots.
void FilmSession(const std::string& folder, float skill, int seed, int shots);
