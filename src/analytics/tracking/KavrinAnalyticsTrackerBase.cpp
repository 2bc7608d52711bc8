#include "analytics/tracking/KavrinAnalyticsTrackerBase.h"

namespace Kavrin::Analytics {

static std::shared_ptr<ITrackerImpl>& TrackerImpl() {
    static auto& trackerImpl = *new std::shared_ptr<ITrackerImpl>;
    return trackerImpl;
}

void KavrinAnalyticsTrackerBase::SetTrackerImpl(std::shared_ptr<ITrackerImpl> value) {
    TrackerImpl() = std::move(value);
}

bool KavrinAnalyticsTrackerBase::CanTrack() {
    if (!TrackerImpl())
        throw InvalidOperationException("KavrinAnalyticsTrackerBase.trackerImpl is not set. Initialize KavrinAnalytics "
                                        "before trying to track an event.");
    return true;
}

void KavrinAnalyticsTrackerBase::Track(int eventId, std::span<const EventParam> parameters) {
    CanTrack();
    const auto list = EventParam::FetchListFromPool();
    list->insert(list->end(), parameters.begin(), parameters.end());
    TrackerImpl()->Track(eventId, *list);
}

void KavrinAnalyticsTrackerBase::Track(int eventId, std::span<const std::uint8_t> payload) {
    CanTrack();
    TrackerImpl()->Track(eventId, payload);
}

} // namespace Kavrin::Analytics
