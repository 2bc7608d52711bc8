/*
 * Runs a routine that waits for a scene operation and then calls one of two callbacks, depending
 * on whether the operation is done.
 */
#include "engine/routines/AsyncUtil.h"

#include "engine/frame/MainThreadInvoker.h"

// Parameters are taken by value because the routine outlives the call.
static Routine Wait(Ptr<SceneOperation> operation, Callback<void()> onComplete, Callback<void()> onFail) {
    co_yield operation;
    if (const Callback<void()>& callback = operation->IsDone() ? onComplete : onFail)
        callback();
}

void AsyncUtil::ExecuteAsync(Ptr<SceneOperation> operation, Callback<void()> onComplete, Callback<void()> onFail) {
    Kavrin::Util::EngineLib::MainThreadInvoker::StartRoutine(
        Wait(std::move(operation), std::move(onComplete), std::move(onFail)));
}
