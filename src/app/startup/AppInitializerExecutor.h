#pragma once

#include "platform/base/Reflect.h"

// The steps of the game's start, in their order. AppInitializer finds them by name.
class AppInitializerExecutor {
private:
    // Says which of the game's classes stand in for those of the framework. Nothing may be asked for meanwhile.
    static void InitializeNonMainThreadStuff();
    static void InitializeMainThreadStuff();

    REFLECTED(AppInitializerExecutor);
};
