#pragma once

#include "platform/base/Callback.h"
#include "platform/base/Log.h"

#include <algorithm>
#include <vector>

// Those who want to be told of something. Each is called once however often it was added; what one throws is logged,
// and the next one is called.
template <class... A>
class CallbackList {
public:
    void Add(Callback<void(A...)> callback) {
        if (callback && std::find(callbacks.begin(), callbacks.end(), callback) == callbacks.end())
            callbacks.push_back(std::move(callback));
    }
    void Remove(const Callback<void(A...)>& callback) { std::erase(callbacks, callback); }
    bool IsEmpty() const { return callbacks.empty(); }

    // Those added or removed meanwhile make no difference until the next time.
    void Tell(A... arguments) {
        std::erase_if(callbacks, [](const Callback<void(A...)>& callback) { return callback.IsTargetGone(); });
        const auto told = callbacks;
        for (const Callback<void(A...)>& callback : told) {
            try {
                callback(arguments...);
            } catch (...) {
                EngineLog::CurrentException();
            }
        }
    }

private:
    std::vector<Callback<void(A...)>> callbacks;
};
