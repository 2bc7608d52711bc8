#pragma once

#include "platform/base/Reflect.h"

#include <optional>
#include <string>

namespace Kavrin::Analytics {

struct Event;

// Writes tracked events as texts for the log. The level of every tag is None in this build.
class AnalyticsTrackLogger {
public:
    enum class LogLevel { None = 0, Info = 1, Warning = 2, Error = 3 };
    REFLECT_NESTED_ENUM(LogLevel, None, Info, Warning, Error);
    enum class ParamType { Mandatory = 0, AppStart = 1, Custom = 2 };
    REFLECT_NESTED_ENUM(ParamType, Mandatory, AppStart, Custom);

    static constexpr const char* NLoggerTag = "AnalyticsTracker";
    static constexpr const char* NLoggerTagForLoggingCustomParameters = "AnalyticsTrackerCustomParams";
    static constexpr const char* NLoggerTagForLoggingAppStartParameters = "AnalyticsTrackerAppStartParams";
    static constexpr const char* NLoggerTagForLoggingMandatoryParameters = "AnalyticsTrackerMandatoryParams";

    static LogLevel GetLogLevel() { return LogLevel::None; }
    static LogLevel GetHighestEnabledLogLevel(const std::string&) { return LogLevel::None; }
    static bool IsLoggingCustomParametersEnabled() { return false; }
    static bool IsLoggingAppStartParametersEnabled() { return false; }
    static bool IsLoggingMandatoryParametersEnabled() { return false; }

    // Writes nothing, as the levels say.
    static void Log(const Event&) {}

    static ParamType GetParamType(const std::string& key);
    static std::string GetParamsHeaderForMessage(ParamType type);
    // Those of one type, on a line of their own: Custom params: {"popupType":"Shop"}. Nothing when there are none.
    static void AppendParameters(std::string& text, const Event& event, ParamType type);
    // Of the tracker that is running, such as "PopupShown".
    static std::optional<std::string> GetTrackerMethodName();
};

} // namespace Kavrin::Analytics
