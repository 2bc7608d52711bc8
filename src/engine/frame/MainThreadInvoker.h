#pragma once

#include "platform/base/Log.h"
#include "platform/scene/Routine.h"

#include <functional>
#include <memory>
#include <semaphore>
#include <type_traits>

namespace Kavrin::Util::EngineLib {

// Moves work onto the main thread: from other threads, or to a later frame. It runs at the beginning of a frame's update.
// An action that fails is reported together with whoever handed it over, and the next one runs.
//
//     MainThreadInvoker::Invoke([answer] { Show(answer); });
class MainThreadInvoker {
public:
    using Action = std::function<void()>;

    // At the next update. Any thread. Without wrap a failure doesn't tell who handed it over.
    static void Invoke(Action action, bool wrap = true);
    // One update later than that. Any thread.
    static void InvokeOnNextUpdate(Action action);
    // At once for 0, never for less, else in the update after so many others.
    static void InvokeAfterFrames(int frames, Action callback);

    // Waits for the function's result; the empty value when it fails. Any thread.
    template <class Function>
    static std::invoke_result_t<Function> InvokeBlocking(Function function);

    static bool AmIOnMainThread();

    // What any thread hands over until the next update runs before everything else then.
    static void StartBufferingActions();

    // Outlives scene changes.
    static RoutineHandle StartRoutine(Routine routine);

private:
    friend class NEngineProxy;

    static void Initialize();
    static void OnUpdate();
};

template <class Function>
std::invoke_result_t<Function> MainThreadInvoker::InvokeBlocking(Function function) {
    if (AmIOnMainThread())
        return function();
    std::invoke_result_t<Function> result{};
    const auto isDone = std::make_shared<std::binary_semaphore>(0);
    InvokeOnNextUpdate([&function, &result, isDone] {
        try {
            result = function();
        } catch (...) {
            EngineLog::CurrentException();
        }
        isDone->release();
    });
    isDone->acquire();
    return result;
}

} // namespace Kavrin::Util::EngineLib
