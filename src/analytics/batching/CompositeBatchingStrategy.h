#pragma once

#include "analytics/batching/BatchingStrategy.h"
#include "platform/base/Ptr.h"

#include <algorithm>
#include <vector>

namespace Kavrin::Analytics {

// Sends as soon as one of several strategies says so.
class CompositeBatchingStrategy : public BatchingStrategy {
public:
    explicit CompositeBatchingStrategy(std::vector<Ptr<BatchingStrategy>> strategies)
        : strategies(std::move(strategies)) {}

    bool ShouldFlush() override {
        return std::ranges::any_of(strategies, [](const auto& strategy) { return strategy->ShouldFlush(); });
    }
    void OnFlush() override {
        for (const auto& strategy : strategies)
            strategy->OnFlush();
    }
    void OnEventBatched(const Event& event) override {
        for (const auto& strategy : strategies)
            strategy->OnEventBatched(event);
    }
    void Cleanup() override {
        for (const auto& strategy : strategies)
            strategy->Cleanup();
    }

private:
    const std::vector<Ptr<BatchingStrategy>> strategies;
};

} // namespace Kavrin::Analytics
