#pragma once

#include "core/logger/NLog.h"
#include "engine/frame/NEngineProxy.h"
#include "engine/startup/AppInitializer.h"
#include "platform/app/EngineHost.h"
#include "platform/base/Log.h"
#include "platform/device/DeviceFacts.h"
#include "platform/device/Folders.h"
#include "server/LocalServer.h"
#include "settings/deployment/Deployment.h"

#include <gmock/gmock.h>

#include <thread>

// The start-up of these tests, with the game's settings. The whole game's lies above them.
class AppInitializerExecutor {
public:
    static void InitializeNonMainThreadStuff();
    static void InitializeMainThreadStuff();

    REFLECTED(AppInitializerExecutor);
};

// The engine with its services, the game's settings, and the remote services on this machine.
class SettingsTest : public testing::Test {
protected:
    SettingsTest() {
        DeviceFacts::Set({.manufacturer = "Acme", .model = "Slate 8", .locale = "de_DE", .screenDpi = 320});
        Deployment::Set({.localPort = server.Port()});
        Kavrin::Util::AppInitialization::AppInitializer::Start();
    }

    // Time hardly passes for the game, however busy the machine is.
    bool WaitUntil(const std::function<bool()>& condition) {
        for (int i = 0; i < 30000 && !condition(); ++i) {
            host.Step(1, 0.0001);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return condition();
    }

    ScratchFolders folders;
    LocalServer server;
    EngineHost host{EngineHost::Options{}};
    LogCollector log;
};
