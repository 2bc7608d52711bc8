#pragma once

#include "platform/base/Callback.h"
#include "platform/base/DateTime.h"
#include "platform/scene/Routine.h"

#include <vector>

namespace Kavrin::Util::Routines {

// Runs a routine with those that it waits for as one, so that they can be stepped and given up together.
class CompositeRoutine : public RoutineObject {
public:
    explicit CompositeRoutine(const Routine& nestedRoutine) : callStack{nestedRoutine.GetObject()} {}

    // Throws when the routine waits for something else than frames, times and routines.
    bool Step() override;

private:
    void Push(const RoutineValue& current);

    std::vector<Ptr<RoutineObject>> callStack;
};

// Waits by the device's clock, from the moment when it was made.
class Wait final : public RoutineObject {
public:
    explicit Wait(TimeSpan waitTime) : endTime(DateTime::Now() + waitTime) {}
    explicit Wait(float waitTimeInSeconds);

    bool Step() override { return DateTime::Now() < endTime; }

private:
    const DateTime endTime;
};

// Gives a routine up when it takes too long.
class TimeoutRoutine final : public CompositeRoutine {
public:
    TimeoutRoutine(const Routine& routine, TimeSpan timeout, Callback<void()> onFail);
    TimeoutRoutine(const Routine& routine, float seconds, Callback<void()> onFail);

    bool Step() override;

private:
    Wait timeout;
    const Callback<void()> onFail;
};

//     co_yield OrTimeout(Connect(), 5, Bind<&Login::Fail>(this));
inline Ptr<TimeoutRoutine> OrTimeout(const Routine& routine, float seconds, Callback<void()> onTimeout) {
    return MakePtr<TimeoutRoutine>(routine, seconds, std::move(onTimeout));
}

} // namespace Kavrin::Util::Routines
