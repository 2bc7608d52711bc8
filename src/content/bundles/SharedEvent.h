/*
 * Handlers lie in a list that doesn't change once it is published: adding or removing one copies
 * the list, edits the copy and swaps it in atomically. Raising walks the list it found at its
 * start, so a handler may subscribe or unsubscribe meanwhile, and one removed during a raise may
 * still be called by it.
 */
#pragma once

#include "platform/base/Callback.h"

#include <algorithm>
#include <atomic>
#include <memory>
#include <vector>

// An event that every thread may subscribe to. What a handler throws reaches whoever raised the event.
template <class... A>
class SharedEvent {
public:
    using Handler = Callback<void(A...)>;

    void operator+=(const Handler& handler) {
        Change([&](std::vector<Handler>& list) { list.push_back(handler); });
    }
    void operator-=(const Handler& handler) {
        Change([&](std::vector<Handler>& list) {
            // Of a handler added twice the later one goes; base() is one past the match, hence the
            // - 1.
            if (const auto last = std::find(list.rbegin(), list.rend(), handler); last != list.rend())
                list.erase(last.base() - 1);
        });
    }
    void Raise(const A&... arguments) const {
        if (const auto called = handlers.load())
            for (const Handler& handler : *called)
                handler(arguments...);
    }

private:
    using Handlers = std::shared_ptr<const std::vector<Handler>>;

    template <class Edit>
    void Change(Edit edit) {
        Handlers old = handlers;
        for (;;) {
            auto changed = std::make_shared<std::vector<Handler>>(old ? *old : std::vector<Handler>());
            edit(*changed);
            if (handlers.compare_exchange_strong(old, changed))
                return;
        }
    }

    std::atomic<Handlers> handlers;
};
