#include "core/logger/DefaultNLoggerImplementation.h"

#include "core/logger/StackTraceUtil.h"
#include "platform/assets/AssetStore.h"
#include "platform/assets/TextAsset.h"
#include "platform/base/Culture.h"
#include "platform/base/DateTime.h"
#include "platform/base/Exception.h"
#include "platform/base/Json.h"
#include "platform/base/Log.h"
#include "platform/base/Text.h"
#include "platform/device/Folders.h"

#include <algorithm>
#include <fstream>

namespace Kavrin::Util::Logger {

namespace {

// A fatal error that a handler raises is logged only.
thread_local bool fatalErrorHandlersExecuting = false;

std::string TimeOfDay() { return DateTime::Now().ToString("HH:mm:ss.fff ", Culture::Invariant()); }

std::string FormatMessage(const std::string& message, const std::string& tag, const std::string& exceptionMessage = {},
                          const StackTrace& externalStackTrace = {}) {
    std::string text = IsWhiteSpace(tag) ? "" : "[" + tag + "] ";
    if (!IsWhiteSpace(message))
        text += message + (IsWhiteSpace(exceptionMessage) ? "" : ": " + exceptionMessage);
    else
        text += IsWhiteSpace(exceptionMessage) ? "(Log message isn't specified.)" : exceptionMessage;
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
    std::string text;
    try {
        text = ReadSettingsText();
        if (!IsWhiteSpace(text))
            settings.Take(ReadJson<NLoggerSettings>(text));
    } catch (const std::exception& exception) {
        EngineLog::Error("Error parsing NLoggerSettings from string (which is at the end of this message) " +
                         Describe(exception) + "\n----------- JSON string follows -----------" + text);
    }
    if (settings.LogDateAtAppStart)
        Info("Current date is " + DateTime::Now().ToString("D"));
}

std::filesystem::path DefaultNLoggerImplementation::SettingsOverrideFilePath() const {
    return Folders::Get().gameData / "logger.override";
}

std::string DefaultNLoggerImplementation::ReadSettingsText() const {
    if (std::ifstream file(SettingsOverrideFilePath(), std::ios::binary); file) {
        EngineLog::Info("Loading overridden NLogger settings file.");
        return {std::istreambuf_iterator<char>(file), {}};
    }
    if (AssetStore::Get().Contains("logger"))
        if (const auto resource = AssetStore::Get().Load<TextAsset>("logger"))
            return resource->Text();
    return "";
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
