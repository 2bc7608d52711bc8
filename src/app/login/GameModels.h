#pragma once

#include <vector>

class IGameModel;

// All models of the player's account, in the order in which a login fills them.
std::vector<IGameModel*> AllGameModels();
