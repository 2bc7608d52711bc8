#pragma once

#include "platform/base/Callback.h"

#include <algorithm>
#include <memory>
#include <vector>

namespace Kavrin::Util::BaseLib {

// Something to subscribe on: INDelegate<> for handlers without argument, INDelegate<bool> for handlers that take a flag.
template <class... T>
class INDelegate {
public:
    using Handler = Callback<void(T...)>;

    virtual ~INDelegate() = default;

    virtual void Subscribe(Handler handler) = 0;
    virtual void Unsubscribe(const Handler& handler) = 0;
    virtual const Lifetime& GetLifetime() const = 0;
};

class NDelegateBase {
public:
    NDelegateBase(const NDelegateBase&) = delete;
    NDelegateBase& operator=(const NDelegateBase&) = delete;
    virtual ~NDelegateBase() = default;

protected:
    NDelegateBase() = default;

    // For catch (...) blocks.
    static void ReportHandlerException();
};

// An event that lives in a field. Its handlers are a set, called in the order in which they came. What is subscribed or
// unsubscribed while it dispatches counts from the end of the outermost dispatch on. A handler that throws is reported,
// and the others still run. For the main thread.
//
//     NDelegate<> Changed;
//     model->Changed += Bind<&View::Refresh>(this);
template <class... T>
class NDelegate : public NDelegateBase, public INDelegate<T...> {
public:
    using Handler = typename INDelegate<T...>::Handler;

    void Subscribe(Handler handler) override { Change({true, std::move(handler)}); }
    void Unsubscribe(const Handler& handler) override { Change({false, handler}); }
    NDelegate& operator+=(Handler handler) {
        Subscribe(std::move(handler));
        return *this;
    }
    NDelegate& operator-=(const Handler& handler) {
        Unsubscribe(handler);
        return *this;
    }
    // Forgets all handlers.
    void Clear() { subscribers = nullptr; }

    void Dispatch(const T&... value) const {
        if (!subscribers)
            return;
        // A handler may destroy the delegate.
        const std::shared_ptr<Subscribers> current = subscribers;
        const bool isNested = std::exchange(current->isDispatching, true);
        for (const Handler& handler : current->handlers) {
            try {
                handler(value...);
            } catch (...) {
                ReportHandlerException();
            }
        }
        if (isNested)
            return;
        current->isDispatching = false;
        for (DelayedSubscriptionData& change : std::exchange(current->delayed, {}))
            current->Apply(std::move(change));
    }

    const Lifetime& GetLifetime() const override { return lifetime; }

private:
    struct DelayedSubscriptionData {
        bool isSubscribe;
        Handler handler;
    };

    struct Subscribers {
        std::vector<Handler> handlers;
        std::vector<DelayedSubscriptionData> delayed;
        bool isDispatching = false;

        void Apply(DelayedSubscriptionData change) {
            const auto found = std::find(handlers.begin(), handlers.end(), change.handler);
            if (!change.isSubscribe && found != handlers.end())
                handlers.erase(found);
            else if (change.isSubscribe && found == handlers.end())
                Add(std::move(change.handler));
        }
        void Add(Handler handler) {
            // Before it grows, those whose objects are gone leave.
            if (handlers.size() == handlers.capacity())
                std::erase_if(handlers, [](const Handler& other) { return other.IsTargetGone(); });
            handlers.push_back(std::move(handler));
        }
    };

    void Change(DelayedSubscriptionData change) {
        if (!change.handler)
            return;
        if (!subscribers)
            subscribers = std::make_shared<Subscribers>();
        if (subscribers->isDispatching)
            subscribers->delayed.push_back(std::move(change));
        else
            subscribers->Apply(std::move(change));
    }

    std::shared_ptr<Subscribers> subscribers;
    Lifetime lifetime;
};

} // namespace Kavrin::Util::BaseLib
