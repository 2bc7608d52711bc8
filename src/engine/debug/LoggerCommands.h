#pragma once

#include "platform/base/Reflect.h"

#include <string>

class Object;

// For a developer's console: what the log writes, now and after the next start.
class LoggerCommands {
public:
    static void ChangeLogConfig(const std::string& tag, bool info, bool warning, bool error);

    // The file that rules at the next start. Without the game's own kind of log these three throw.
    static void SaveConfigAsOverride();
    static std::string GetOverrideConfig();
    static void DeleteOverrideConfig();

    // Three fatal errors; a handler that writes to the engine's log gets to know of the first and the third.
    static void LogException();
    static void FatalErrorHandler(const std::string& message, const std::string& stackTrace, const std::string& tag,
                                  const Object* context);

    REFLECTED(LoggerCommands);
};
