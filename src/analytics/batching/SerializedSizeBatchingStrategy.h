#pragma once

#include "analytics/batching/BatchingStrategy.h"

namespace Kavrin::Analytics {

// By the bytes that the events take on their way.
class SerializedSizeBatchingStrategy final : public BatchingStrategy {
public:
    explicit SerializedSizeBatchingStrategy(int batchSizeBytes) : batchSizeBytes(batchSizeBytes) {}

    bool ShouldFlush() override { return currentBatchSize >= batchSizeBytes; }
    void OnFlush() override { currentBatchSize = 0; }
    void OnEventBatched(const Event& event) override;
    void Cleanup() override {}

private:
    const int batchSizeBytes;
    int currentBatchSize = 0;
};

} // namespace Kavrin::Analytics
