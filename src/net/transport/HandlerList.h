#pragma once

#include <algorithm>
#include <memory>
#include <mutex>
#include <vector>

namespace Kavrin::Communication {

// Handlers that any thread may change, also while they are called.
template <class Handler>
class HandlerList {
public:
    bool IsEmpty() const { return Get()->empty(); }
    bool Contains(const Handler& handler) const {
        const auto known = Get();
        return std::find(known->begin(), known->end(), handler) != known->end();
    }
    // As they are when it begins.
    void ForEach(const auto& call) const {
        const auto called = Get(); // a loop over the call's result wouldn't keep them
        for (const Handler& handler : *called)
            call(handler);
    }

    void Add(Handler handler) {
        Change([&](Handlers& changed) { changed.push_back(std::move(handler)); });
    }
    void Remove(const Handler& handler) {
        Change([&](Handlers& changed) {
            const auto found = std::find(changed.begin(), changed.end(), handler);
            if (found != changed.end())
                changed.erase(found);
        });
    }

private:
    using Handlers = std::vector<Handler>;

    std::shared_ptr<const Handlers> Get() const {
        const std::lock_guard lock(mutex);
        return handlers;
    }
    void Change(const auto& change) {
        const std::lock_guard lock(mutex);
        const auto changed = std::make_shared<Handlers>(*handlers);
        change(*changed);
        handlers = changed;
    }

    mutable std::mutex mutex;
    std::shared_ptr<const Handlers> handlers = std::make_shared<Handlers>();
};

} // namespace Kavrin::Communication
