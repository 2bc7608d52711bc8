#pragma once

#include "analytics/batching/BatchingStrategy.h"
#include "core/time/NTime.h"

namespace Kavrin::Analytics {

class ScheduledBatchingStrategy final : public BatchingStrategy {
public:
    explicit ScheduledBatchingStrategy(float flushIntervalSeconds) : flushIntervalSeconds(flushIntervalSeconds) {}

    bool ShouldFlush() override {
        return (Util::BaseLib::NTime::UtcNow() - timeOfLastFlush).TotalSeconds() >= flushIntervalSeconds;
    }
    void OnFlush() override { timeOfLastFlush = Util::BaseLib::NTime::UtcNow(); }
    void OnEventBatched(const Event&) override {}
    void Cleanup() override {}

private:
    const float flushIntervalSeconds;
    DateTime timeOfLastFlush = Util::BaseLib::NTime::UtcNow();
};

} // namespace Kavrin::Analytics
