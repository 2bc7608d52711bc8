/*
 * Gives a class the event source interface by forwarding to an EventDispatcher it owns. Each call
 * goes through GetEventDispatcher, which makes the dispatcher when there is none. After a drop the
 * source therefore still works, but starts again without subscribers.
 */
#include "engine/components/EventSource.h"

namespace Kavrin::Util::EventManagement {

const Ptr<EventDispatcher>& EventSource::GetEventDispatcher() {
    if (!eventDispatcher)
        eventDispatcher = CreateEventDispatcher();
    return eventDispatcher;
}

Ptr<EventDispatcher> EventSource::CreateEventDispatcher() {
    return MakePtr<EventDispatcher>(this);
}

void EventSource::Subscribe(EventType type, GenericEventListener handler) {
    GetEventDispatcher()->Subscribe(type, std::move(handler));
}

void EventSource::Subscribe(EventType type, Callback<void()> handler) {
    GetEventDispatcher()->Subscribe(type, std::move(handler));
}

void EventSource::Unsubscribe(EventType type, const GenericEventListener& handler) {
    GetEventDispatcher()->Unsubscribe(type, handler);
}

void EventSource::Unsubscribe(EventType type, const Callback<void()>& handler) {
    GetEventDispatcher()->Unsubscribe(type, handler);
}

// A handler may drop the dispatcher.

void EventSource::Dispatch(EventType type) {
    // A copy of the pointer, not a reference to the member: it keeps the dispatcher alive until
    // Dispatch returns, even if a handler calls DropEventDispatcher.
    const Ptr<EventDispatcher> dispatcher = GetEventDispatcher();
    dispatcher->Dispatch(type);
}

void EventSource::Dispatch(EventType type, EventArgs& args) {
    const Ptr<EventDispatcher> dispatcher = GetEventDispatcher();
    dispatcher->Dispatch(type, args);
}

} // namespace Kavrin::Util::EventManagement
