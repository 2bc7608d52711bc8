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
        Remember(Ref<INDelegate<T...>>(&delegate), handler);
        delegate.Subscribe(std::move(handler));
    }
    template <class... T>
    void SafeSubscribe(INOrderedDelegate<T...>& delegate, int order,
                       std::type_identity_t<Callback<void(T...)>> handler) {
        RequireOrderedDelegateBase(dynamic_cast<NOrderedDelegateBase*>(&delegate));
        Remember(Ref<INOrderedDelegate<T...>>(&delegate), handler);
        delegate.Subscribe(order, std::move(handler));
    }

    void UnsubscribeAll();

private:
    static void RequireDelegateBase(bool isOne);
    static void RequireOrderedDelegateBase(bool isOne);

    template <class D, class H>
    void Remember(Ref<D> delegate, H handler) {
        delegateSubscriptions.push_back([delegate = std::move(delegate), handler = std::move(handler)] {
            if (delegate)
                delegate->Unsubscribe(handler);
        });
    }

    std::vector<std::function<void()>> delegateSubscriptions; // each undoes one
};

} // namespace Kavrin::Util::BaseLib
