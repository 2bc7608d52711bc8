/*
 * Creates event types and walks the sources that an event has passed.
 */
#include "core/events/EventManager.h"

namespace Kavrin::Util::EventManagement {

EventManager::EventType EventManager::CreateEventType(std::string eventName) {
    // Called while the program's constants are made, in any order.
    static int lastID = 0;
    // Never deleted: types are compared by this address and copied as plain pointers. IDs start at
    // 1, so the hash can use 0 for none.
    return EventType(new EventType::Data{++lastID, std::move(eventName)});
}

EventManager::EventArgs::EventArgs(Ref<IEventDispatcher> target, bool bubbles, bool cancelable)
    : cancelable(cancelable), bubbles(bubbles), originalTarget(std::move(target)) {}

void EventManager::EventArgs::VisitPropagationChain(const std::function<bool(IEventDispatcher&)>& visit) const {
    // The current target is visited too, then the walk ends.
    for (Ref<IEventDispatcher> source = originalTarget; source; source = source->ParentEventDispatcher())
        if (!visit(*source) || source == currentTarget)
            return;
}

} // namespace Kavrin::Util::EventManagement
