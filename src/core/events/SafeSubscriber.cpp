/*
 * Subscribes handlers to event sources and remembers each subscription, so that UnsubscribeAll can
 * undo them together. Empty slots tell which of the two handler kinds an entry holds.
 */
#include "core/events/SafeSubscriber.h"

namespace Kavrin::Util::EventManagement {

void SafeSubscriber::SafeSubscribe(const Ref<IEventDispatcher>& dispatcher, EventManager::EventType type,
                                   EventManager::GenericEventListener handler) {
    if (!dispatcher)
        return;
    // The source gets a copy, because the same handler is needed later to unsubscribe.
    dispatcher->Subscribe(type, handler);
    Remember({dispatcher, type, std::move(handler), nullptr});
}

void SafeSubscriber::SafeSubscribe(const Ref<IEventDispatcher>& dispatcher, EventManager::EventType type,
                                   Callback<void()> handler) {
    if (!dispatcher)
        return;
    dispatcher->Subscribe(type, handler);
    Remember({dispatcher, type, nullptr, std::move(handler)});
}

void SafeSubscriber::Remember(Subscription subscription) {
    // Before it grows, those whose sources are gone leave.
    if (subscriptions.size() == subscriptions.capacity())
        std::erase_if(subscriptions, [](const Subscription& other) { return !other.dispatcher; });
    subscriptions.push_back(std::move(subscription));
}

void SafeSubscriber::UnsubscribeAll() {
    NDelegateSafeSubscriber::UnsubscribeAll();
    // The member is emptied before the loop, so a second call finds nothing, and subscriptions
    // made meanwhile go into a fresh list.
    for (const Subscription& subscription : std::exchange(subscriptions, {})) {
        if (!subscription.dispatcher)
            continue;
        // Both are empty if an empty handler was passed in; then there is nothing to undo.
        if (subscription.handlerWithArgs)
            subscription.dispatcher->Unsubscribe(subscription.type, subscription.handlerWithArgs);
        else if (subscription.handlerWithoutArgs)
            subscription.dispatcher->Unsubscribe(subscription.type, subscription.handlerWithoutArgs);
    }
}

} // namespace Kavrin::Util::EventManagement
