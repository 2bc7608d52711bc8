/*
 * Runs the routines of components, each as a stack in which a routine that waits for another lies
 * below it. Start runs a new one at once up to its first wait; after that ContinueDue and
 * ContinueAtEndOfFrame, called once per frame, continue those whose wait is over. The list of
 * routines is shared, and ended ones leave it only at the end of ContinueDue, so indexes stay
 * valid while routines start or stop others.
 */
#include "platform/scene/RoutineRunner.h"

#include "platform/base/Clock.h"
#include "platform/base/Log.h"
#include "platform/scene/SceneObject.h"
#include "platform/scene/Time.h"

#include <algorithm>

namespace {

std::vector<Ptr<RunningRoutine>>& GetRoutines() {
    static auto& routines = *new std::vector<Ptr<RunningRoutine>>;
    return routines;
}

} // namespace

bool RoutineHandle::IsRunning() const {
    return running && running->IsRunning();
}

void RoutineHandle::Stop() const {
    if (running)
        running->Stop();
}

void RunningRoutine::End() {
    // May be called repeatedly; the owner's count goes down once, and so stays the number of its
    // routines that haven't ended.
    if (!std::exchange(hasEnded, true))
        --owner->routineCount;
}

void RunningRoutine::Stop() {
    End();
    awaited = nullptr;
    // A routine that stops itself goes once it has come to its next wait.
    if (!isStepping)
        const auto freed = std::move(stack);
}

bool RunningRoutine::IsDue(bool isEndOfFrame) const {
    if (hasEnded || isStepping || waitsForEndOfFrame != isEndOfFrame)
        return false;
    if (awaited)
        return !awaited->IsRunning();
    // The frame check keeps a routine from continuing twice in one frame. After
    // WaitForSeconds(0.5f) at 2.0 s, gameTime is 2.5 and the first later frame at or past that is
    // due; the unused realTime is 0 and always passes.
    return isEndOfFrame || (frame < Time::FrameCount() && gameTime <= Time::Now() && realTime <= Clock::SinceStart());
}

void RunningRoutine::Continue() {
    isStepping = true;
    try {
        StepUntilWait();
    } catch (const RoutineAbandoned&) {
        End();
    } catch (...) {
        End();
        EngineLog::CurrentException(owner);
    }
    isStepping = false;
    if (hasEnded)
        const auto freed = std::move(stack);
}

void RunningRoutine::StepUntilWait() {
    while (!stack.empty()) {
        // A copy, since the step can change the stack.
        const Ptr<RoutineObject> top = stack.back();
        const bool goesOn = top->Step();
        if (hasEnded)
            return;
        // The routine below goes on in the same frame, without losing one to the return.
        if (!goesOn)
            stack.pop_back();
        else if (Wait(top->Current()))
            return;
    }
    End();
}

bool RunningRoutine::Wait(const RoutineValue& value) {
    frame = Time::FrameCount();
    gameTime = realTime = 0;
    waitsForEndOfFrame = false;
    awaited = nullptr;
    // The inner routine gets its first step at once, as false keeps the loop in StepUntilWait
    // going. An empty pointer falls through and waits for the next frame.
    if (const auto* routine = std::get_if<Ptr<RoutineObject>>(&value); routine && *routine) {
        stack.push_back(*routine);
        return false;
    }
    if (const auto* running = std::get_if<Ptr<RunningRoutine>>(&value); running && *running) {
        awaited = *running;
        // If that one has already ended there is nothing to wait for, and the caller steps on.
        return awaited->IsRunning();
    }
    if (const auto* wait = std::get_if<WaitForSeconds>(&value))
        gameTime = Time::Now() + wait->seconds;
    else if (const auto* real = std::get_if<WaitForRealSeconds>(&value))
        realTime = Clock::SinceStart() + real->seconds;
    waitsForEndOfFrame = std::holds_alternative<WaitForEndOfFrame>(value);
    return true;
}

RoutineHandle RoutineRunner::Start(Component& owner, Routine routine) {
    if (!owner.GetSceneObject().IsActiveInHierarchy() || owner.life == Component::Life::Ended) {
        EngineLog::Error("A routine wasn't started, since " + owner.Name() + " is hidden or destroyed", &owner);
        return {};
    }
    auto running = MakePtr<RunningRoutine>(owner);
    running->stack.push_back(routine.GetObject());
    // Count and list come before the first step, because that step may already end the routine or
    // call StopAll.
    ++owner.routineCount;
    GetRoutines().push_back(running);
    running->Continue();
    return RoutineHandle(running);
}

void RoutineRunner::StopAll(Component& owner) {
    // Stopping one may start others, which stay, or stop some.
    const std::vector<Ptr<RunningRoutine>>& routines = GetRoutines();
    const std::size_t count = routines.size();
    for (std::size_t i = 0; i < count && owner.routineCount > 0; ++i)
        if (routines[i]->owner == &owner)
            Ptr<RunningRoutine>(routines[i])->Stop();
}

void RoutineRunner::ContinueDue() {
    std::vector<Ptr<RunningRoutine>>& routines = GetRoutines();
    const std::size_t count = routines.size();
    // Routines started during this pass lie beyond count; Start has already run their first part.
    for (std::size_t i = 0; i < count; ++i)
        if (const Ptr<RunningRoutine> routine = routines[i]; routine->IsDue(false))
            routine->Continue();

    // Whoever waited for one that ended just now goes on in the same frame.
    for (bool isAnyDue = true; isAnyDue;) {
        // If routine 0 waits for routine 1, the pass above skips 0 and then ends 1; this one
        // continues 0. It repeats, since 0 may end in turn and release another.
        isAnyDue = false;
        for (std::size_t i = 0; i < routines.size(); ++i) {
            const Ptr<RunningRoutine> routine = routines[i];
            if (routine->awaited && routine->IsDue(false)) {
                isAnyDue = true;
                routine->Continue();
            }
        }
    }
    std::erase_if(routines, [](const Ptr<RunningRoutine>& routine) { return !routine->IsRunning(); });
}

void RoutineRunner::ContinueAtEndOfFrame() {
    std::vector<Ptr<RunningRoutine>>& routines = GetRoutines();
    // A routine that asks for the end of the frame again in this pass waits for the next frame, as
    // each index is visited once. Those waiting for one that ends here go on in the next
    // ContinueDue.
    const std::size_t count = routines.size();
    for (std::size_t i = 0; i < count; ++i)
        if (const Ptr<RunningRoutine> routine = routines[i]; routine->IsDue(true))
            routine->Continue();
}
