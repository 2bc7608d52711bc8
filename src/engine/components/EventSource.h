#pragma once

#include "core/events/EventDispatcher.h"
#include "platform/base/Ptr.h"

namespace Kavrin::Util::EventManagement {

// Base of components and services that are event sources, too. Their dispatcher is made at its first use.
class EventSource : public IEventDispatcher {
public:
    void Subscribe(EventType type, GenericEventListener handler) override;
    void Subscribe(EventType type, Callback<void()> handler) override;
    void Unsubscribe(EventType type, const GenericEventListener& handler) override;
    void Unsubscribe(EventType type, const Callback<void()>& handler) override;

    using IEventDispatcher::Dispatch;
    void Dispatch(EventType type) override;
    void Dispatch(EventType type, EventArgs& args) override;

    Ref<IEventDispatcher> ParentEventDispatcher() const override { return nullptr; }

    const Ptr<EventDispatcher>& GetEventDispatcher();

protected:
    // Handlers see this source as the event's target.
    virtual Ptr<EventDispatcher> CreateEventDispatcher();
    // And with it everyone who subscribed.
    void DropEventDispatcher() { eventDispatcher = nullptr; }

private:
    Ptr<EventDispatcher> eventDispatcher;
};

} // namespace Kavrin::Util::EventManagement
