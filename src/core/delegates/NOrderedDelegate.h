#pragma once

#include "core/delegates/NDelegate.h"

#include <map>
#include <unordered_map>

namespace Kavrin::Util::BaseLib {

template <class... T>
class INOrderedDelegate {
public:
    using Handler = Callback<void(T...)>;

    virtual ~INOrderedDelegate() = default;

    virtual void Subscribe(int order, Handler handler) = 0;
    virtual void Unsubscribe(const Handler& handler) = 0;
    virtual const Lifetime& GetLifetime() const = 0;
};

class NOrderedDelegateBase {
public:
    NOrderedDelegateBase(const NOrderedDelegateBase&) = delete;
    NOrderedDelegateBase& operator=(const NOrderedDelegateBase&) = delete;
    virtual ~NOrderedDelegateBase() = default;

protected:
    NOrderedDelegateBase() = default;

    [[noreturn]] static void ThrowOtherOrder(int requested, int held);
};

// A delegate whose handlers run by their order, the lower ones first; without one it is 0. A handler has one order.
// Only the order that is running puts changes off: a handler that is added to a later one still runs.
template <class... T>
class NOrderedDelegate : public NOrderedDelegateBase, public INDelegate<T...>, public INOrderedDelegate<T...> {
public:
    using Handler = typename INDelegate<T...>::Handler;

    void Subscribe(int order, Handler handler) override {
        if (!handler)
            return;
        if (!subscribers)
            subscribers = std::make_shared<Subscribers>();
        auto& orders = subscribers->orders;
        // Before it grows, those whose objects are gone leave.
        if (float(orders.size() + 1) > float(orders.bucket_count()) * orders.max_load_factor())
            std::erase_if(orders, [](const auto& entry) { return entry.first.IsTargetGone(); });
        const auto [held, isNew] = orders.try_emplace(handler, order);
        if (held->second != order)
            ThrowOtherOrder(order, held->second);
        subscribers->delegates[order].Subscribe(std::move(handler));
    }
    void Subscribe(Handler handler) override { Subscribe(0, std::move(handler)); }
    void Unsubscribe(const Handler& handler) override {
        if (!subscribers)
            return;
        const auto held = subscribers->orders.find(handler);
        if (held == subscribers->orders.end())
            return;
        subscribers->delegates[held->second].Unsubscribe(handler);
        subscribers->orders.erase(held);
    }
    NOrderedDelegate& operator+=(Handler handler) {
        Subscribe(std::move(handler));
        return *this;
    }
    NOrderedDelegate& operator-=(const Handler& handler) {
        Unsubscribe(handler);
        return *this;
    }

    void Dispatch(const T&... value) const {
        // A handler may destroy the delegate.
        const std::shared_ptr<Subscribers> current = subscribers;
        if (!current)
            return;
        for (const auto& [order, delegate] : current->delegates)
            delegate.Dispatch(value...);
    }

    const Lifetime& GetLifetime() const override { return lifetime; }

private:
    struct Subscribers {
        // One for each order that was ever used.
        std::map<int, NDelegate<T...>> delegates;
        std::unordered_map<Handler, int> orders;
    };

    std::shared_ptr<Subscribers> subscribers;
    Lifetime lifetime;
};

} // namespace Kavrin::Util::BaseLib
