#pragma once

#include "core/logger/NLog.h"
#include "engine/startup/AppInitializer.h"
#include "platform/app/EngineHost.h"
#include "platform/base/Log.h"
#include "platform/base/Reflect.h"
#include "platform/device/Folders.h"
#include "server/LocalServer.h"

#include <gmock/gmock.h>

// The start-up of these tests. The whole game's lies above them.
class AppInitializerExecutor {
public:
    static void InitializeNonMainThreadStuff();
    static void InitializeMainThreadStuff();

    REFLECTED(AppInitializerExecutor);
};

// The engine with its services, and a content network on this machine.
class ContentTest : public testing::Test {
protected:
    ContentTest() { Kavrin::Util::AppInitialization::AppInitializer::Start(); }

    ScratchFolders folders;
    LocalServer server;
    EngineHost host{EngineHost::Options{}};
    LogCollector log;
};
