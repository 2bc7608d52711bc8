/*
 * Runs the two start phases of the game, each at most once, by finding a method by name through
 * reflection and invoking it. A phase keeps what its method threw instead of passing it on, so a
 * failed first phase doesn't keep Start from running the second. Both errors go to the game's log
 * at the end of the second phase; the first is also written to the engine's log right away.
 */
#include "engine/startup/AppInitializer.h"

#include "core/injection/InjectionMapper.h"
#include "core/logger/NLog.h"
#include "platform/base/Log.h"
#include "platform/base/Reflect.h"

#include <atomic>
#include <thread>

namespace Kavrin::Util::AppInitialization {

namespace {

struct Phase {
    std::string_view methodName;
    std::string name; // as messages say it
    bool isInProgress = false;
    bool isExecuted = false;
    std::exception_ptr error;

    // False when it had run before.
    bool Run() {
        // Reached when a step of the phase asks for the same phase again. This must come before
        // the check of isExecuted, which would return false and let the caller go on with a phase
        // that is half done.
        if (isInProgress)
            throw InvalidOperationException("AppInitialization of " + name +
                                            " is in already in progress, throwing Exception to avoid infinite loop.");
        // Set before the method runs, so a phase that threw isn't tried again, nor is one whose
        // class or method wasn't found.
        if (std::exchange(isExecuted, true))
            return false;
        isInProgress = true;
        try {
            const Type* executor = TypeRegistry::FindSimple(AppInitializer::ExecutorClassName);
            if (const MethodInfo* method = executor ? executor->FindMethod(methodName) : nullptr)
                method->invoke(nullptr, {});
        } catch (...) {
            error = std::current_exception();
        }
        isInProgress = false;
        return true;
    }

    void ReportError() const {
        if (!error)
            return;
        try {
            std::rethrow_exception(error);
        } catch (...) {
            NLog::CurrentFatalError("Exception thrown during App Initialization of " + name);
        }
    }
};

Phase& NonMainThreadPhase() {
    // Never destroyed, so it can still be asked while static objects are torn down at exit.
    static Phase& phase =
        *new Phase{.methodName = AppInitializer::InitializeNonMainThreadStuffMethodName, .name = "non-main thread stuff"};
    return phase;
}

Phase& MainThreadPhase() {
    static Phase& phase =
        *new Phase{.methodName = AppInitializer::InitializeMainThreadStuffMethodName, .name = "main thread stuff"};
    return phase;
}

std::atomic<std::thread::id> mainThreadId; // of no thread until Start

} // namespace

void AppInitializer::Start() {
    // Stored first, so that AmIOnMainThread already answers correctly within both phases.
    mainThreadId = std::this_thread::get_id();
    InjectionMapping::InjectionMapper::SetAppInitializer(
        {&InitializationOfNonMainThreadStuffInProgress, &InitializeNonMainThreadStuff});
    // Does nothing if a reader of the registry has set this phase off before.
    InitializeNonMainThreadStuff();
    InitializeMainThreadStuff();
}

void AppInitializer::InitializeNonMainThreadStuff() {
    Phase& phase = NonMainThreadPhase();
    if (!phase.Run() || !phase.error)
        return;
    // The game's log isn't there yet; it gets the error at the end of the other phase.
    try {
        std::rethrow_exception(phase.error);
    } catch (const std::exception& exception) {
        EngineLog::Error("Exception thrown during App Initialization of non-main thread stuff (this exception will be "
                         "logged again): " +
                         Describe(exception));
    }
}

void AppInitializer::InitializeMainThreadStuff() {
    if (!MainThreadPhase().Run())
        return;
    NonMainThreadPhase().ReportError();
    MainThreadPhase().ReportError();
}

bool AppInitializer::InitializationOfNonMainThreadStuffInProgress() {
    return NonMainThreadPhase().isInProgress;
}

bool AppInitializer::InitializationOfMainThreadStuffInProgress() {
    return MainThreadPhase().isInProgress;
}

bool AppInitializer::AmIOnMainThread() {
    return mainThreadId.load() == std::this_thread::get_id();
}

} // namespace Kavrin::Util::AppInitialization
