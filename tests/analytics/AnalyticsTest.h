/*
 * Gives the analytics tests a running engine, fixed device facts and a collected log. The members
 * are made before the constructor's body runs, so the application initializer starts with the host
 * already there.
 */
#pragma once

#include "../engine/EngineTest.h"
#include "analytics/batching/AnalyticsBatchingStrategyZU.h"
#include "analytics/batching/EventCountBatchingStrategy.h"
#include "analytics/batching/ScheduledBatchingStrategy.h"
#include "analytics/client/KavrinAnalytics.h"
#include "platform/device/DeviceFacts.h"
#include "platform/device/Folders.h"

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

    // Stands before the host, as members are made in this order and the engine should find the
    // scratch folders in place.
    ScratchFolders folders;
    EngineHost host{EngineHost::Options{}};
    LogCollector log;
};
