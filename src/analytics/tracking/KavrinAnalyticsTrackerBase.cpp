#include "analytics/tracking/KavrinAnalyticsTrackerBase.h"

#include "analytics/tracking/CommonEventParams.h"

namespace Kavrin::Analytics {

DESCRIBE(KavrinAnalyticsTrackerBase) {}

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
    CommonEventParams::Instance().AddMandatoryParams(*list);
    list->insert(list->end(), parameters.begin(), parameters.end());
    TrackerImpl()->Track(eventId, *list);
}

void KavrinAnalyticsTrackerBase::Track(int eventId, std::span<const std::uint8_t> payload) {
    CanTrack();
    TrackerImpl()->Track(eventId, payload);
}

const EventParam& KavrinAnalyticsTrackerBase::AnalyticsUniqueId() {
    return CommonEventParams::Instance().AnalyticsUniqueId();
}

const std::vector<EventParam>& KavrinAnalyticsTrackerBase::AppStartParams() {
    return CommonEventParams::Instance().AppStartParams();
}

} // namespace Kavrin::Analytics
