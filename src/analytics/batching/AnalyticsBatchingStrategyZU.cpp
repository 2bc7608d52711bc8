#include "analytics/batching/AnalyticsBatchingStrategyZU.h"

#include "analytics/client/KavrinAnalytics.h"
#include "engine/frame/NEngineEvents.h"

using Kavrin::Util::EngineLib::NEngineEvents;

AnalyticsBatchingStrategyZU::AnalyticsBatchingStrategyZU(
    std::vector<Ptr<Kavrin::Analytics::BatchingStrategy>> strategies)
    : CompositeBatchingStrategy(std::move(strategies)) {
    NEngineEvents::Update().Subscribe(Bind<&AnalyticsBatchingStrategyZU::OnUpdate>(this));
}

void AnalyticsBatchingStrategyZU::Cleanup() {
    NEngineEvents::Update().Unsubscribe(Bind<&AnalyticsBatchingStrategyZU::OnUpdate>(this));
    CompositeBatchingStrategy::Cleanup();
}

void AnalyticsBatchingStrategyZU::OnUpdate() {
    if (ShouldFlush())
        Kavrin::Analytics::KavrinAnalytics::Instance().Flush();
}
