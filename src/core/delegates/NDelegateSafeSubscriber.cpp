#include "core/delegates/NDelegateSafeSubscriber.h"

#include "platform/base/Exception.h"

namespace Kavrin::Util::BaseLib {

void NDelegateSafeSubscriber::UnsubscribeAll() {
    for (const DelegateSubscription& subscription : std::exchange(delegateSubscriptions, {}))
        if (subscription.delegate.IsAlive())
            subscription.unsubscribe();
}

void NDelegateSafeSubscriber::Remember(DelegateSubscription subscription) {
    // Before it grows, those whose delegates are gone leave.
    if (delegateSubscriptions.size() == delegateSubscriptions.capacity())
        std::erase_if(delegateSubscriptions,
                      [](const DelegateSubscription& other) { return !other.delegate.IsAlive(); });
    delegateSubscriptions.push_back(std::move(subscription));
}

void NDelegateSafeSubscriber::RequireDelegateBase(bool isOne) {
    if (!isOne)
        throw ArgumentException("Because of implementation, all INDelegates that are passed to NDelegateSafeSubscriber "
                                "have to extend NDelegateBase or NOrderedDelegateBase");
}

void NDelegateSafeSubscriber::RequireOrderedDelegateBase(bool isOne) {
    if (!isOne)
        throw ArgumentException("Because of implementation, all INOrderedDelegate that are passed to "
                                "NDelegateSafeSubscriber have to extend NOrderedDelegateBase");
}

} // namespace Kavrin::Util::BaseLib
