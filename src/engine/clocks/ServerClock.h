#pragma once

#include "core/events/EventManager.h"
#include "engine/clocks/ServerTime.h"

namespace Kavrin::Communication {

struct ServerClockEvents {
    inline static const Util::EventManagement::EventManager::EventType Updated =
        Util::EventManagement::EventManager::CreateEventType("Synchronization updated event");
};

// Tells the server's time from the device's. Durations and local timestamps are in milliseconds.
class ServerClock {
public:
    using EventManager = Util::EventManagement::EventManager;

    virtual ~ServerClock() = default;

    // By how much its difference to the device's clock may be off in all.
    virtual std::int64_t Accuracy() const = 0;
    virtual bool DesiredAccuracyAchieved() const = 0;
    virtual bool RequiredAccuracyAchieved() const = 0;

    virtual ServerTime CurrentTime() const = 0;
    virtual std::int64_t GetLocalTime(ServerTime serverTime) const = 0;
    virtual ServerTime GetServerTime(std::int64_t localTimestamp) const = 0;
    virtual std::int64_t GetTimeTo(ServerTime serverTime) const = 0;
    virtual std::int64_t GetTimeSince(ServerTime serverTime) const = 0;

    // A safety margin: the proposed one, or what the accuracy asks for when that is more.
    virtual std::int64_t GetMargin(std::int64_t proposition) const = 0;
    virtual std::int64_t InverseMargin() const = 0;

    virtual void Subscribe(EventManager::EventType type, EventManager::GenericEventListener handler) = 0;
    virtual void Unsubscribe(EventManager::EventType type, const EventManager::GenericEventListener& handler) = 0;
};

} // namespace Kavrin::Communication
