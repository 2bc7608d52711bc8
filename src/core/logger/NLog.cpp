/*
 * Holds the game's single logger and passes calls on to it. Adding a handler or raising a fatal
 * error runs Initialize first, so neither needs an earlier call, while Logger() does. NLogger's
 * methods only add their tag and end in the same static functions.
 */
#include "core/logger/NLog.h"

#include "core/logger/DefaultNLoggerImplementation.h"

#include <atomic>
#include <mutex>

namespace {

std::atomic<Kavrin::Util::Logger::DefaultNLoggerImplementation*> logger = nullptr;
// Recursive: reading the settings may fail, and that is logged.
std::recursive_mutex initializationMutex;

} // namespace

void NLog::Initialize() {
    // Taken before the test, so of two threads that start at once the second waits and then finds
    // the logger.
    const std::lock_guard lock(initializationMutex);
    if (logger)
        return;
    logger = new Kavrin::Util::Logger::DefaultNLoggerImplementation;
    // Only after the pointer is set: an error logged while loading may call Initialize again on
    // this thread, which must find the logger and return.
    logger.load()->LoadSettings();
}

NLog::INLoggerImplementation& NLog::Logger() {
    if (!logger) [[unlikely]]
        ThrowNoneReference();
    return *logger;
}

void NLog::AddFatalErrorHandler(FatalErrorDelegate handler) {
    Initialize();
    Logger().AddFatalErrorHandler(std::move(handler));
}

void NLog::RemoveFatalErrorHandler(const FatalErrorDelegate& handler) {
    // Without a logger no handler was ever added, so none is created just for this.
    if (logger)
        Logger().RemoveFatalErrorHandler(handler);
}

void NLog::FatalError(const std::string& message, const std::string& tag, const Object* context,
                      const StackTrace& externalStackTrace) {
    Initialize();
    Logger().FatalError(message, tag, context, externalStackTrace);
}

void NLog::FatalError(const std::string& message, const std::exception& exception, const std::string& tag,
                      const Object* context, const StackTrace& externalStackTrace) {
    Initialize();
    Logger().FatalError(message, exception, tag, context, externalStackTrace);
}

void NLog::FatalError(const std::exception& exception, const std::string& tag, const Object* context,
                      const StackTrace& externalStackTrace) {
    FatalError("", exception, tag, context, externalStackTrace);
}

void NLog::CurrentFatalError(const std::string& message, const std::string& tag, const Object* context,
                             const StackTrace& externalStackTrace) {
    try {
        // Rethrows the exception being handled, so that the clauses below can tell its type.
        // Outside a catch block there is none, and this ends the program through std::terminate.
        throw;
    } catch (const std::exception& exception) {
        FatalError(message, exception, tag, context, externalStackTrace);
    } catch (...) {
        FatalError(message, Exception("An error of an unknown kind was thrown"), tag, context, externalStackTrace);
    }
}

void NLogger::FatalError(const std::string& message, const Object* context,
                         const StackTrace& externalStackTrace) const {
    NLog::FatalError(message, tag, context, externalStackTrace);
}

void NLogger::FatalError(const std::string& message, const std::exception& exception, const Object* context,
                         const StackTrace& externalStackTrace) const {
    NLog::FatalError(message, exception, tag, context, externalStackTrace);
}

void NLogger::CurrentFatalError(const std::string& message, const Object* context) const {
    NLog::CurrentFatalError(message, tag, context);
}
