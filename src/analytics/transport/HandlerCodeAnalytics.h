#pragma once

namespace Kavrin::Analytics {

// What the analytics server takes.
struct HandlerCodeAnalytics {
    static constexpr int Track = 12000;      // an Event
    static constexpr int TrackBatch = 12002; // a BatchEventRequest
};

} // namespace Kavrin::Analytics
