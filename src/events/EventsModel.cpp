#include "events/EventsModel.h"

#include "core/time/TimeUtils.h"
#include "engine/preferences/PreferenceVariables.h"
#include "events/ReferredFriendRegisteredNotification.h"
#include "records/LoginRecords.h"

using Kavrin::Util::BaseLib::TimeUtils;
using Kavrin::Util::EngineLib::PreferenceVariables;

void EventsModel::Initialize(const LoginResponse& response) {
    GameModel::Initialize(response);
    ActiveEvents = response.activeEvents;
    if (!ActiveEvents)
        return;
    // What only a later version of the game knows.
    std::erase_if(*ActiveEvents, [](const Ptr<EventInfo>& event) { return event->typeId > ::EventType::Saga; });
    if (response.justRegistered)
        return;
    for (const Ptr<EventInfo>& event : *ActiveEvents)
        if (event->lives && !event->lives->empty())
            ReferredFriendRegisteredNotification::Show(*event->lives);
}

void EventsModel::Clear() {
    GameModel::Clear();
    if (ActiveEvents)
        ActiveEvents->clear();
}

Ptr<EventInfo> EventsModel::GetEvent(const std::string& eventId) const {
    if (ActiveEvents)
        for (const Ptr<EventInfo>& event : *ActiveEvents)
            if (event->eventId == eventId)
                return event;
    return nullptr;
}

Ptr<EventInfo> EventsModel::NextEventForInformingTheUser() const {
    if (ActiveEvents)
        for (const Ptr<EventInfo>& event : *ActiveEvents) {
            auto& lastTime = PreferenceVariables::GetLong(TimestampKey(event->eventId));
            if (!lastTime.HasValue() || EventInfo::Now() - lastTime.Value() >= TimeUtils::MilisecondsInDay)
                return event;
        }
    return nullptr;
}

void EventsModel::RemoveActiveEvent(const std::string& eventId) {
    if (!ActiveEvents)
        return;
    std::erase_if(*ActiveEvents, [&](const Ptr<EventInfo>& event) { return event->eventId == eventId; });
    Dispatch(EventsUpdated);
}
