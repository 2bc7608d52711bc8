/*
 * Lets a developer change the running log's settings per tag and keep them in a file.
 * ChangeLogConfig touches only the settings in memory; SaveConfigAsOverride writes these as JSON
 * to the path that the logger names, where GetOverrideConfig and DeleteOverrideConfig look for
 * them. LogException tries out adding and removing a handler.
 */
#include "engine/debug/LoggerCommands.h"

#include "core/logger/DefaultNLoggerImplementation.h"
#include "core/logger/NLog.h"
#include "engine/debug/Commands.h"
#include "platform/base/Json.h"
#include "platform/base/Log.h"

#include <fstream>

using Kavrin::Util::Logger::DefaultNLoggerImplementation;

DESCRIBE(LoggerCommands) {
    type MEMBER_COMMANDS(LoggerCommands, ChangeLogConfig, SaveConfigAsOverride, GetOverrideConfig, DeleteOverrideConfig,
                                         LogException);
}

// The cast to a reference throws std::bad_cast for a logger of another class, so no caller goes on
// without a path.
static std::filesystem::path OverrideFile() {
    return dynamic_cast<DefaultNLoggerImplementation&>(NLog::Logger()).SettingsOverrideFilePath();
}

void LoggerCommands::ChangeLogConfig(const std::string& tag, bool info, bool warning, bool error) {
    NLog::Logger().Settings().AddOrUpdateTagConfig(tag, info, warning, error);
}

void LoggerCommands::SaveConfigAsOverride() {
    const std::filesystem::path file = OverrideFile();
    // A stream doesn't create missing directories; it would fail to open.
    std::filesystem::create_directories(file.parent_path());
    std::ofstream stream(file, std::ios::binary);
    stream << WriteRecordJson(NLog::Logger().Settings(), JsonLayout::Indented);
    // Flushing brings out errors of data still in the buffer, and a failed opening shows here as
    // well.
    if (!stream.flush())
        throw IOException("The log's settings can't be written to " + file.string());
}

std::string LoggerCommands::GetOverrideConfig() {
    std::ifstream file(OverrideFile(), std::ios::binary);
    if (!file)
        return "Override file doesn't exist";
    return {std::istreambuf_iterator<char>(file), {}};
}

void LoggerCommands::DeleteOverrideConfig() {
    // A missing file is no error here.
    std::filesystem::remove(OverrideFile());
}

void LoggerCommands::LogException() {
    NLog::AddFatalErrorHandler(Bind<&FatalErrorHandler>());
    NLog::FatalError("FATAL ERROR");
    NLog::RemoveFatalErrorHandler(Bind<&FatalErrorHandler>());
    NLog::FatalError("FATAL ERROR 2");
    NLog::AddFatalErrorHandler(Bind<&FatalErrorHandler>());
    NLog::FatalError("FATAL ERROR 3");
}

void LoggerCommands::FatalErrorHandler(const std::string& message, const std::string&, const std::string&,
                                       const Object*) {
    EngineLog::Info("Fatal error found " + message);
}
