#pragma once

#include "analytics/batching/CompositeBatchingStrategy.h"
#include "platform/base/Lifetime.h"

// The game's: asks its strategies each frame, too.
class AnalyticsBatchingStrategyZU final : public Kavrin::Analytics::CompositeBatchingStrategy {
public:
    explicit AnalyticsBatchingStrategyZU(std::vector<Ptr<Kavrin::Analytics::BatchingStrategy>> strategies);

    void Cleanup() override;

    const Lifetime& GetLifetime() const { return lifetime; }

private:
    void OnUpdate();

    Lifetime lifetime;
};
