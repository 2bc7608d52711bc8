#pragma once

#include "analytics/batching/BatchingStrategy.h"

namespace Kavrin::Analytics {

class EventCountBatchingStrategy final : public BatchingStrategy {
public:
    explicit EventCountBatchingStrategy(int batchEventCount) : batchEventCount(batchEventCount) {}

    bool ShouldFlush() override { return eventCount >= batchEventCount; }
    void OnFlush() override { eventCount = 0; }
    void OnEventBatched(const Event&) override { ++eventCount; }
    void Cleanup() override {}

private:
    const int batchEventCount;
    int eventCount = 0;
};

} // namespace Kavrin::Analytics
