#include "core/logger/DefaultNLoggerImplementation.h"

#include "core/logger/StackTraceUtil.h"
#include "platform/base/Exception.h"
#include "platform/base/Log.h"

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <ctime>

namespace Kavrin::Util::Logger {

namespace {

// A fatal error that a handler raises is logged only.
thread_local bool fatalErrorHandlersExecuting = false;

bool IsBlank(const std::string& text) { return text.find_first_not_of(" \t\r\n\f\v") == std::string::npos; }

std::tm LocalTime(std::time_t time) {
    std::tm local{};
    localtime_r(&time, &local);
    return local;
}

std::string TimeOfDay() {
    const auto now = std::chrono::system_clock::now();
    const auto milliseconds =
        std::chrono::duration_cast<std::chrono::milliseconds>(now.time_since_epoch()).count() % 1000;
    const std::tm local = LocalTime(std::chrono::system_clock::to_time_t(now));
    char text[32];
    std::snprintf(text, sizeof text, "%02d:%02d:%02d.%03d ", local.tm_hour, local.tm_min, local.tm_sec,
                  int(milliseconds));
    return text;
}

std::string LongDate() {
    const std::tm local = LocalTime(std::time(nullptr));
    char text[64];
    return {text, std::strftime(text, sizeof text, "%A, %d %B %Y", &local)};
}

std::string FormatMessage(const std::string& message, const std::string& tag, const std::string& exceptionMessage = {},
                          const StackTrace& externalStackTrace = {}) {
    std::string text = IsBlank(tag) ? "" : "[" + tag + "] ";
    if (!IsBlank(message))
        text += message + (IsBlank(exceptionMessage) ? "" : ": " + exceptionMessage);
    else
        text += IsBlank(exceptionMessage) ? "(Log message isn't specified.)" : exceptionMessage;
    if (!externalStackTrace.IsEmpty())
        text += "\n------- External Stack Trace Start ------\n" + externalStackTrace.ToString() +
                "\n------- External Stack Trace End --------";
    return text;
}

// The exception carries the text from here on; only exceptions of other libraries keep their own.
void LogException(const std::exception& exception, const std::string& text, const Object* context) {
    if (const auto* own = dynamic_cast<const Exception*>(&exception)) {
        own->SetMessage(text);
        EngineLog::Exception(exception, context);
    } else {
        EngineLog::Exception(exception, text, context);
    }
}

} // namespace

void DefaultNLoggerImplementation::LoadSettings() {
    if (settings.LogDateAtAppStart)
        Info("Current date is " + LongDate());
}

void DefaultNLoggerImplementation::AddFatalErrorHandler(FatalErrorDelegate handler) {
    const std::lock_guard lock(handlersMutex);
    if (handler && std::find(fatalErrorHandlers.begin(), fatalErrorHandlers.end(), handler) == fatalErrorHandlers.end())
        fatalErrorHandlers.push_back(std::move(handler));
}

void DefaultNLoggerImplementation::RemoveFatalErrorHandler(const FatalErrorDelegate& handler) {
    const std::lock_guard lock(handlersMutex);
    std::erase(fatalErrorHandlers, handler);
}

void DefaultNLoggerImplementation::Info(const std::string& message, const std::string& tag, const Object* context) {
    if (tag.empty() || settings.CanLogInfo(tag))
        EngineLog::Info(TimeOfDay() + FormatMessage(message, tag), context);
}

void DefaultNLoggerImplementation::Error(const std::string& message, const std::string& tag, const Object* context) {
    if (tag.empty() || settings.CanLogError(tag))
        EngineLog::Error(TimeOfDay() + FormatMessage(message, tag), context);
}

void DefaultNLoggerImplementation::Error(const std::exception& exception, const std::string& tag,
                                         const Object* context) {
    Error("", exception, tag, context);
}

void DefaultNLoggerImplementation::Error(const std::string& message, const std::exception& exception,
                                         const std::string& tag, const Object* context) {
    if (tag.empty() || settings.CanLogError(tag))
        LogException(exception, TimeOfDay() + FormatMessage(message, tag, exception.what()), context);
}

void DefaultNLoggerImplementation::FatalError(const std::string& message, const std::string& tag,
                                              const Object* context, const StackTrace& externalStackTrace) {
    EngineLog::Error(TimeOfDay() + FormatMessage(message, tag, "", externalStackTrace), context);
    CallFatalErrorHandlers(FormatMessage(message, tag), nullptr, tag, context, externalStackTrace);
}

void DefaultNLoggerImplementation::FatalError(const std::string& message, const std::exception& exception,
                                              const std::string& tag, const Object* context,
                                              const StackTrace& externalStackTrace) {
    const std::string text = TimeOfDay() + FormatMessage(message, tag, exception.what(), externalStackTrace);
    LogException(exception, text, context);
    // The exception's message is the logged text by now, so handlers get time and tag twice.
    CallFatalErrorHandlers(ClassNameOf(exception) + ": " + FormatMessage(message, tag, text), &exception, tag, context,
                           externalStackTrace);
}

void DefaultNLoggerImplementation::CallFatalErrorHandlers(const std::string& text, const std::exception* exception,
                                                          const std::string& tag, const Object* context,
                                                          const StackTrace& externalStackTrace) {
    if (fatalErrorHandlersExecuting)
        return;
    std::vector<FatalErrorDelegate> handlers;
    {
        const std::lock_guard lock(handlersMutex);
        handlers = fatalErrorHandlers;
    }
    if (handlers.empty())
        return;

    fatalErrorHandlersExecuting = true;
    const std::string stackTrace =
        StackTraceUtil::StackTraceToString(StackTraceUtil::CreateFullStackTrace(exception, externalStackTrace));
    for (const FatalErrorDelegate& handler : handlers) {
        try {
            handler(text, stackTrace, tag, context);
        } catch (const std::exception& failure) {
            Error("Exception caught while executing a FatalError handler with message \"" + text + "\"", failure, "",
                  context);
        } catch (...) {
            Error("Exception caught while executing a FatalError handler with message \"" + text + "\"", "", context);
        }
    }
    fatalErrorHandlersExecuting = false;
}

} // namespace Kavrin::Util::Logger
