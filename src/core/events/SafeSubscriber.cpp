#include "core/events/SafeSubscriber.h"

namespace Kavrin::Util::EventManagement {

void SafeSubscriber::SafeSubscribe(const Ref<IEventDispatcher>& dispatcher, EventManager::EventType type,
                                   EventManager::GenericEventListener handler) {
    if (!dispatcher)
        return;
    dispatcher->Subscribe(type, handler);
    subscriptions.push_back({dispatcher, type, std::move(handler), nullptr});
}

void SafeSubscriber::SafeSubscribe(const Ref<IEventDispatcher>& dispatcher, EventManager::EventType type,
                                   Callback<void()> handler) {
    if (!dispatcher)
        return;
    dispatcher->Subscribe(type, handler);
    subscriptions.push_back({dispatcher, type, nullptr, std::move(handler)});
}

void SafeSubscriber::UnsubscribeAll() {
    NDelegateSafeSubscriber::UnsubscribeAll();
    for (const Subscription& subscription : std::exchange(subscriptions, {})) {
        if (!subscription.dispatcher)
            continue;
        if (subscription.handlerWithArgs)
            subscription.dispatcher->Unsubscribe(subscription.type, subscription.handlerWithArgs);
        else if (subscription.handlerWithoutArgs)
            subscription.dispatcher->Unsubscribe(subscription.type, subscription.handlerWithoutArgs);
    }
}

} // namespace Kavrin::Util::EventManagement
