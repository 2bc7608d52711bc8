/*
 * Keeps the state behind the game's log: the settings and the fatal error handlers. NLog creates
 * the instance and calls LoadSettings straight after, then hands it out as a reference to the base
 * class, so callers see only what that class declares.
 */
#pragma once

#include "core/logger/INLoggerImplementation.h"
#include "core/logger/NLoggerSettings.h"

#include <filesystem>
#include <mutex>
#include <vector>

namespace Kavrin::Util::Logger {

// Writes to the engine's log.
class DefaultNLoggerImplementation : public INLoggerImplementation {
public:
    // From the file "logger.override" in the game's data folder, else from the text asset "logger".
    void LoadSettings();

    // The member itself, not a copy, so a change made through it counts for later checks of a tag.
    NLoggerSettings& Settings() override { return settings; }
    std::filesystem::path SettingsOverrideFilePath() const;

    void AddFatalErrorHandler(FatalErrorDelegate handler) override;
    void RemoveFatalErrorHandler(const FatalErrorDelegate& handler) override;

    void Info(const std::string& message, const std::string& tag = {}, const Object* context = nullptr) override;
    void Error(const std::string& message, const std::string& tag = {}, const Object* context = nullptr) override;
    void Error(const std::exception& exception, const std::string& tag = {}, const Object* context = nullptr) override;
    // Not part of the interface, so it can't be called on the reference that NLog::Logger()
    // returns.
    void Error(const std::string& message, const std::exception& exception, const std::string& tag = {},
               const Object* context = nullptr);

    void FatalError(const std::string& message, const std::string& tag, const Object* context,
                    const StackTrace& externalStackTrace) override;
    void FatalError(const std::string& message, const std::exception& exception, const std::string& tag,
                    const Object* context, const StackTrace& externalStackTrace) override;

private:
    std::string ReadSettingsText() const;
    void CallFatalErrorHandlers(const std::string& text, const std::exception* exception, const std::string& tag,
                                const Object* context, const StackTrace& externalStackTrace);

    // Has no entries at first, so until some are loaded or added every tag may write everything.
    NLoggerSettings settings;
    std::mutex handlersMutex;
    std::vector<FatalErrorDelegate> fatalErrorHandlers;
};

} // namespace Kavrin::Util::Logger
