#pragma once

#include "analytics/tracking/EventParam.h"
#include "core/logger/NLog.h"
#include "engine/frame/NEngineProxy.h"
#include "engine/startup/AppInitializer.h"
#include "platform/app/EngineHost.h"
#include "platform/base/Log.h"
#include "platform/device/DeviceFacts.h"
#include "platform/device/Folders.h"

#include <gmock/gmock.h>

// The start-up of these tests. The whole game's lies above them.
class AppInitializerExecutor {
public:
    static void InitializeNonMainThreadStuff();
    static void InitializeMainThreadStuff();

    REFLECTED(AppInitializerExecutor);
};

// The engine with its services, on a clock that only Step moves.
class AnalyticsTest : public testing::Test {
protected:
    AnalyticsTest() {
        DeviceFacts::Set({.model = "Slate 8", .systemVersion = "6.1", .deviceId = "device", .network = NetworkKind::LocalArea});
        Kavrin::Util::AppInitialization::AppInitializer::Start();
    }

    ScratchFolders folders;
    EngineHost host{EngineHost::Options{}};
    LogCollector log;
};
