#pragma once

#include "platform/base/Callback.h"
#include "platform/base/DateTime.h"
#include "platform/base/Ptr.h"

namespace Kavrin::Util::EngineLib {

// Calls back at a time of the game's clock, in the update of the frame in which it has come. Timers are started and
// stopped on any thread; the callbacks run on the main thread.
class NTimer {
public:
    class ITimerInfo {
    public:
        virtual ~ITimerInfo() = default;

        // Until it has run, or was stopped, or failed.
        virtual bool IsAlive() const = 0;
        // Stops it. The callback can be run now, on this thread; what it throws reaches the caller.
        virtual void Terminate(bool executeCallback) = 0;
    };

    // All of them throw when the callback is none. Durations are in seconds.
    static Ptr<ITimerInfo> Start(double delay, Callback<void()> callback);
    static Ptr<ITimerInfo> StartAt(DateTime time, Callback<void()> callback);
    // Every so many seconds, the first time after one such period. After a stall it makes up for the missed times, one in
    // each frame.
    static Ptr<ITimerInfo> Repeat(double duration, Callback<void()> callback);

    // Stops the timer that the variable holds, if any, and makes it none.
    static void TerminateAndClear(Ptr<ITimerInfo>& timer, bool executeCallback);

private:
    friend class NEngineProxy;
    class NTimerInfo;
    class NRepeatTimerInfo;
    struct State;

    static State& GetState();
    static Ptr<ITimerInfo> Add(Ptr<NTimerInfo> info);
    static void Initialize();
    static void OnUpdate();
};

} // namespace Kavrin::Util::EngineLib
