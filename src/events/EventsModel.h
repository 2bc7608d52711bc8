#pragma once

#include "online/models/GameModel.h"
#include "records/events/EventInfo.h"

// The events that run for the player, or are announced, or have something to collect.
class EventsModel final : public GameModel<EventsModel> {
public:
    // One has left the list.
    inline static const EventType EventsUpdated = Kavrin::Util::EventManagement::EventManager::CreateEventType("EventsUpdated");

    // In the server's order. None before the first login.
    std::optional<std::vector<Ptr<EventInfo>>> ActiveEvents;

    void Initialize(const LoginResponse& response) override;
    void Clear() override;

    bool HasAnyEvent() const { return ActiveEvents && !ActiveEvents->empty(); }
    // Nullptr when there is no such event.
    Ptr<EventInfo> GetEvent(const std::string& eventId) const;
    // The first one of which the player hasn't been told for a day.
    Ptr<EventInfo> NextEventForInformingTheUser() const;
    // Under which the device keeps when that was, in milliseconds since 1970.
    static std::string TimestampKey(const std::string& eventId) { return "EventTimestamp" + eventId; }

    void RemoveActiveEvent(const std::string& eventId);
    void EventExpired(const EventInfo& event) { RemoveActiveEvent(event.eventId); }
    void EventClaimed(const EventInfo& event) { RemoveActiveEvent(event.eventId); }
};
