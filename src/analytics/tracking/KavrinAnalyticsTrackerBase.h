#pragma once

#include "analytics/tracking/ITrackerImpl.h"
#include "platform/base/Reflect.h"

#include <memory>

namespace Kavrin::Analytics {

// Where every event enters. The typed trackers derive from it. For the main thread.
class KavrinAnalyticsTrackerBase {
public:
    static void SetTrackerImpl(std::shared_ptr<ITrackerImpl> value);
    // Throws while nobody takes the events.
    static bool CanTrack();

    // What every event tells comes first.
    static void Track(int eventId) { Track(eventId, std::span<const EventParam>()); }
    static void Track(int eventId, const EventParam& parameter) { Track(eventId, std::span(&parameter, 1)); }
    static void Track(int eventId, const std::vector<EventParam>& parameters) { Track(eventId, std::span(parameters)); }
    static void Track(int eventId, std::initializer_list<EventParam> parameters) {
        Track(eventId, std::span(parameters.begin(), parameters.size()));
    }
    // As it is, without what every event tells.
    static void Track(int eventId, std::span<const std::uint8_t> payload);

    // See CommonEventParams.
    static const EventParam& AnalyticsUniqueId();
    static const std::vector<EventParam>& AppStartParams();

private:
    static void Track(int eventId, std::span<const EventParam> parameters);

    REFLECTED(KavrinAnalyticsTrackerBase);
};

} // namespace Kavrin::Analytics
