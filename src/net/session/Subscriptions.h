#pragma once

#include "core/logger/NLog.h"
#include "core/logger/StackTraceUtil.h"

#include <algorithm>
#include <vector>

namespace Kavrin::Communication {

// A handler, and who handed it over: reported with what the handler throws.
template <class Handler>
struct Subscription {
    Handler handler;
    StackTrace subscriber;

    template <class... A>
    void Call(const char* failure, const A&... arguments) const {
        try {
            handler(arguments...);
        } catch (...) {
            NLog::CurrentFatalError(failure, "Session", nullptr, subscriber);
        }
    }

    friend bool operator==(const Subscription& left, const Subscription& right) {
        return left.handler == right.handler;
    }
};

// The three frames from the caller of the calling method on.
inline StackTrace TraceSubscriber() {
    constexpr int ThisAndTheMethod = 1;
    return Util::Logger::StackTraceUtil::GetCurrentExecutionStackTrace(ThisAndTheMethod, 3);
}

} // namespace Kavrin::Communication
