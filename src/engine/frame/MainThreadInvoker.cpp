/*
 * Keeps queues of actions and empties them in OnUpdate, which the update event calls once
 * Initialize has subscribed it. Invoke and InvokeOnNextUpdate choose between a normal and a
 * buffered queue by a shared flag, which StartBufferingActions sets and the next update clears.
 * Calls delayed by a number of frames wait in a plain list without a lock and are counted down at
 * the end of each update.
 */
#include "engine/frame/MainThreadInvoker.h"

#include "core/extensions/ActionExtensions.h"
#include "core/queues/ActionQueue.h"
#include "engine/frame/NEngineEvents.h"
#include "engine/frame/NEngineProxy.h"
#include "engine/startup/AppInitializer.h"

#include <atomic>

namespace Kavrin::Util::EngineLib {

namespace {

struct DelayedInvoke {
    int frames;
    MainThreadInvoker::Action callback;
};

struct State {
    BaseLib::ActionQueue actions;
    BaseLib::ActionQueue delayedActions; // moved to the others after they have run
    BaseLib::ActionQueue bufferedActions;
    BaseLib::ActionQueue bufferedDelayedActions;
    std::atomic<bool> isBuffering = false;
    std::vector<DelayedInvoke> delayedInvokes; // of the main thread
};

State& GetState() {
    // Never deleted, so threads that still run while the program ends can go on using it.
    static State& state = *new State;
    return state;
}

// What the callbacks add is counted in the same walk.
void AdvanceDelayedInvokes() {
    std::vector<DelayedInvoke>& invokes = GetState().delayedInvokes;
    for (std::size_t i = 0; i < invokes.size();) {
        // Compares before it counts down: an entry with 1 becomes 0 in this update and runs in the
        // next.
        if (invokes[i].frames-- >= 1) {
            ++i;
            continue;
        }
        // Taken out of the list before the call, since the callback may add entries and so move
        // the others in memory. The index stays, as the next entry has slid into its place.
        const MainThreadInvoker::Action callback = std::move(invokes[i].callback);
        invokes.erase(invokes.begin() + std::ptrdiff_t(i));
        callback();
    }
}

} // namespace

void MainThreadInvoker::Initialize() {
    constexpr int BeforeOthers = -10;
    NEngineEvents::UpdateDelegate().Subscribe(BeforeOthers, Bind<&MainThreadInvoker::OnUpdate>());
}

void MainThreadInvoker::Invoke(Action action, bool wrap) {
    State& state = GetState();
    (state.isBuffering ? state.bufferedActions : state.actions).Add(std::move(action), wrap, 1);
}

void MainThreadInvoker::InvokeOnNextUpdate(Action action) {
    State& state = GetState();
    (state.isBuffering ? state.bufferedDelayedActions : state.delayedActions).Add(std::move(action), true, 1);
}

void MainThreadInvoker::InvokeAfterFrames(int frames, Action callback) {
    if (frames < 0 || !callback)
        return;
    // Runs on the caller's stack, so a failure goes straight to the caller.
    if (frames == 0)
        return callback();
    GetState().delayedInvokes.push_back(
        {frames, BaseLib::ActionExtensions::WrapWithExternalStackTrace(std::move(callback), 1)});
}

bool MainThreadInvoker::AmIOnMainThread() {
    return AppInitialization::AppInitializer::AmIOnMainThread();
}

void MainThreadInvoker::StartBufferingActions() {
    GetState().isBuffering = true;
}

RoutineHandle MainThreadInvoker::StartRoutine(Routine routine) {
    return NEngineProxy::Instance().StartRoutine(std::move(routine));
}

void MainThreadInvoker::OnUpdate() {
    State& state = GetState();
    // A thread that still saw the flag may add to the buffers later; they are emptied in every update.
    state.isBuffering = false;
    state.bufferedActions.ExecuteQueued();
    state.bufferedDelayedActions.ExecuteQueued();
    // Has to come before the delayed actions are moved over, or they would run in this update
    // instead of the next. They were wrapped when handed over and aren't wrapped again.
    state.actions.ExecuteQueued();
    for (Action& action : state.delayedActions.ToArrayAndClear())
        state.actions.Add(std::move(action), false);
    AdvanceDelayedInvokes();
}

} // namespace Kavrin::Util::EngineLib
