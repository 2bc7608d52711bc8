#pragma once

#include <algorithm>
#include <memory>
#include <mutex>
#include <vector>

namespace Kavrin::Communication {

// Handlers that any thread may change. Who calls them goes through them as they were when it began.
template <class Handler>
class HandlerList {
public:
    using Handlers = std::vector<Handler>;

    // Never none.
    std::shared_ptr<const Handlers> Get() const {
        const std::lock_guard lock(mutex);
        return handlers;
    }
    bool IsEmpty() const { return Get()->empty(); }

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
