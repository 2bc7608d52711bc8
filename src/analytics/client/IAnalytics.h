#pragma once

#include "analytics/batching/BatchingStrategy.h"
#include "analytics/tracking/ITrackerImpl.h"
#include "platform/base/Ptr.h"

namespace Kavrin::Analytics {

class IAnalytics : public ITrackerImpl {
public:
    virtual void StartAnalytics(const std::string& serverAddress, int serverPort) = 0;
    // Sends what waits. False while that isn't possible.
    virtual bool Flush() = 0;

    virtual Ptr<BatchingStrategy> GetBatchingStrategy() const = 0;
    // None: each event is sent at once. What waits is sent before the change.
    virtual void SetBatchingStrategy(Ptr<BatchingStrategy> value) = 0;

    // Batches say when they were sent and for which game.
    virtual bool BatchCompressionEnabled() const = 0;
    virtual void SetBatchCompressionEnabled(bool value) = 0;
};

} // namespace Kavrin::Analytics
