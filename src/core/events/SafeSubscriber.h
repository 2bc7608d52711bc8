#pragma once

#include "core/delegates/NDelegateSafeSubscriber.h"
#include "core/events/EventManager.h"

namespace Kavrin::Util::EventManagement {

// Remembers event subscriptions, too. Unsubscribing twice, or from a source that is gone, does nothing.
class SafeSubscriber : public BaseLib::NDelegateSafeSubscriber {
public:
    using NDelegateSafeSubscriber::SafeSubscribe;
    void SafeSubscribe(const Ref<IEventDispatcher>& dispatcher, EventManager::EventType type,
                       EventManager::GenericEventListener handler);
    void SafeSubscribe(const Ref<IEventDispatcher>& dispatcher, EventManager::EventType type, Callback<void()> handler);

    void UnsubscribeAll();

private:
    struct Subscription {
        Ref<IEventDispatcher> dispatcher;
        EventManager::EventType type;
        EventManager::GenericEventListener handlerWithArgs; // one of the two
        Callback<void()> handlerWithoutArgs;
    };

    void Remember(Subscription subscription);

    std::vector<Subscription> subscriptions;
};

} // namespace Kavrin::Util::EventManagement
