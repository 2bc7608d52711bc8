#pragma once

#include <string>

// What every button of the game's screens does beside its work: it clicks, and the makers learn of it. The names of screen
// and button are those that their reports know.
void TellButtonClick(const std::string& screen, const std::string& button);
void PlayButtonClick();
