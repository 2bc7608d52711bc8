#pragma once

namespace Kavrin::Analytics {

struct Event;

// Says when the events that wait are to be sent.
class BatchingStrategy {
public:
    virtual ~BatchingStrategy() = default;

    virtual bool ShouldFlush() = 0;
    // They were sent.
    virtual void OnFlush() = 0;
    virtual void OnEventBatched(const Event& event) = 0;
    // Another one takes its place.
    virtual void Cleanup() = 0;
};

} // namespace Kavrin::Analytics
