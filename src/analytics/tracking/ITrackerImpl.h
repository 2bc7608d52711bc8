#pragma once

#include "analytics/tracking/EventParam.h"

#include <cstdint>
#include <span>

namespace Kavrin::Analytics {

// Takes the events of all trackers. It copies what it needs before it returns.
class ITrackerImpl {
public:
    virtual ~ITrackerImpl() = default;

    virtual void Track(int eventId, const std::vector<EventParam>& parameters) = 0;
    virtual void Track(int eventId, std::span<const std::uint8_t> payload) = 0;
};

} // namespace Kavrin::Analytics
