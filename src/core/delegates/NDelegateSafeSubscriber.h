#pragma once

#include "core/delegates/NOrderedDelegate.h"

#include <functional>

namespace Kavrin::Util::BaseLib {

// Remembers what its owner subscribed on, so that the owner can drop it all at once.
class NDelegateSafeSubscriber {
public:
    template <class... T>
    void SafeSubscribe(INDelegate<T...>& delegate, std::type_identity_t<Callback<void(T...)>> handler) {
        RequireDelegateBase(dynamic_cast<NDelegateBase*>(&delegate) || dynamic_cast<NOrderedDelegateBase*>(&delegate));
        Remember(delegate, handler);
        delegate.Subscribe(std::move(handler));
    }
    template <class... T>
    void SafeSubscribe(INOrderedDelegate<T...>& delegate, int order,
                       std::type_identity_t<Callback<void(T...)>> handler) {
        RequireOrderedDelegateBase(dynamic_cast<NOrderedDelegateBase*>(&delegate));
        Remember(delegate, handler);
        delegate.Subscribe(order, std::move(handler));
    }

    void UnsubscribeAll();

private:
    static void RequireDelegateBase(bool isOne);
    static void RequireOrderedDelegateBase(bool isOne);

    struct DelegateSubscription {
        Link delegate;
        std::function<void()> unsubscribe;
    };

    template <class D, class H>
    void Remember(D& delegate, const H& handler) {
        Remember({delegate.GetLifetime().GetLink(), [&delegate, handler] { delegate.Unsubscribe(handler); }});
    }
    void Remember(DelegateSubscription subscription);

    std::vector<DelegateSubscription> delegateSubscriptions;
};

} // namespace Kavrin::Util::BaseLib
