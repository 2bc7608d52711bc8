#pragma once

#include "analytics/batching/AnalyticsBatchingStrategyZU.h"
#include "analytics/batching/EventCountBatchingStrategy.h"
#include "analytics/batching/ScheduledBatchingStrategy.h"
#include "analytics/client/KavrinAnalytics.h"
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
        DeviceFacts::Set({.deviceId = "device", .network = NetworkKind::LocalArea});
        Kavrin::Util::AppInitialization::AppInitializer::Start();
    }

    // Every 5 seconds or 20 events.
    static void UseTheGamesStrategy() {
        using namespace Kavrin::Analytics;
        KavrinAnalytics::Instance().SetBatchingStrategy(
            MakePtr<AnalyticsBatchingStrategyZU>(std::vector<Ptr<BatchingStrategy>>{
                MakePtr<ScheduledBatchingStrategy>(5), MakePtr<EventCountBatchingStrategy>(20)}));
    }

    ScratchFolders folders;
    EngineHost host{EngineHost::Options{}};
    LogCollector log;
};
