#pragma once

#include "platform/app/EngineHost.h"

// The game in its window. What it shows first is decoded while the window opens.
class GameHost : public EngineHost {
public:
    GameHost();
};
