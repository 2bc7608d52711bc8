/*
 * Steps nested routines by hand with a stack: the top one runs, what it yields goes on top of it,
 * and when that ends the one below goes on. Waits for seconds become Wait objects on the same
 * stack, so nothing is left to an outside scheduler. The timeout variant checks its clock before
 * each step of the stack.
 */
#include "engine/routines/CompositeRoutine.h"

#include "core/extensions/ActionExtensions.h"
#include "platform/base/Log.h"

#include <cmath>

namespace Kavrin::Util::Routines {

namespace {

// Rounded to whole milliseconds: 0.0006 seconds become 1.
TimeSpan ToMilliseconds(float seconds) {
    return TimeSpan::FromMilliseconds(std::round(double(seconds) * 1000));
}

} // namespace

Wait::Wait(float waitTimeInSeconds) : Wait(ToMilliseconds(waitTimeInSeconds)) {}

bool CompositeRoutine::Step() {
    while (!callStack.empty()) {
        // A copy, not a reference into the vector: Push may reallocate it while the yielded value,
        // which belongs to this routine, is still being read.
        const Ptr<RoutineObject> top = callStack.back();
        if (!top->Step()) {
            callStack.pop_back();
            // The routine below resumes within the same step, so an ending costs no extra frame.
            continue;
        }
        const RoutineValue& current = top->Current();
        // A yield without a value means the next frame, so the stack stays as it is.
        if (std::holds_alternative<std::monostate>(current))
            return true;
        Push(current);
    }
    return false;
}

void CompositeRoutine::Push(const RoutineValue& current) {
    if (const auto* routine = std::get_if<Ptr<RoutineObject>>(&current)) {
        // The loop gives it its first step at once, in the same frame.
        callStack.push_back(*routine);
    } else if (const auto* realWait = std::get_if<WaitForRealSeconds>(&current)) {
        callStack.push_back(MakePtr<Wait>(realWait->seconds));
    } else if (const auto* wait = std::get_if<WaitForSeconds>(&current)) {
        EngineLog::Warning("A composite routine doesn't follow the game's time: use Wait in place of WaitForSeconds.");
        callStack.push_back(MakePtr<Wait>(wait->seconds));
    } else {
        const auto* other = std::get_if<Value>(&current);
        const std::string& type = other                                                  ? other->GetType().FullName()
                                  : std::holds_alternative<WaitForEndOfFrame>(current) ? FullNameOf<WaitForEndOfFrame>()
                                                                                       : FullNameOf<RoutineHandle>();
        throw NotSupportedException("Type not supported! : " + type);
    }
}

TimeoutRoutine::TimeoutRoutine(const Routine& routine, TimeSpan timeout, Callback<void()> onFail)
    : CompositeRoutine(routine), timeout(timeout), onFail(std::move(onFail)) {}

TimeoutRoutine::TimeoutRoutine(const Routine& routine, float seconds, Callback<void()> onFail)
    : TimeoutRoutine(routine, ToMilliseconds(seconds), std::move(onFail)) {}

bool TimeoutRoutine::Step() {
    // Once time is up, the nested routine isn't stepped again. One that ends earlier returns false
    // from here, and onFail isn't called.
    if (timeout.Step())
        return CompositeRoutine::Step();
    BaseLib::ActionExtensions::CallIfNotNull(onFail);
    return false;
}

} // namespace Kavrin::Util::Routines
