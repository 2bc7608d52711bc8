#pragma once

#include "core/logger/NLog.h"
#include "engine/frame/NEngineProxy.h"
#include "engine/startup/AppInitializer.h"
#include "platform/app/EngineHost.h"
#include "platform/assets/AssetStore.h"
#include "platform/base/Log.h"

#include <gmock/gmock.h>

// The start-up of these tests. The game's own lies above the engine's services.
class AppInitializerExecutor {
public:
    static void InitializeNonMainThreadStuff();
    static void InitializeMainThreadStuff();

    REFLECTED(AppInitializerExecutor);
};

// Frames of the real engine with its services, on a clock that only Step moves.
class EngineTest : public testing::Test {
protected:
    EngineTest() {
        AssetStore::SetFolder("tests/engine/files");
        Kavrin::Util::AppInitialization::AppInitializer::Start();
    }

    void Step(int frames = 1, double secondsPerFrame = 0.1) { host.Step(frames, secondsPerFrame); }

    EngineHost host{EngineHost::Options{}};
    LogCollector log;
};
