#pragma once

#include "core/logger/INLoggerImplementation.h"

// The game's log. Info and errors are written through Logger() and can be switched off per tag; fatal errors can't, and
// reach the registered handlers, too. Usable from every thread.
class NLog {
public:
    using INLoggerImplementation = Kavrin::Util::Logger::INLoggerImplementation;
    using FatalErrorDelegate = Kavrin::Util::Logger::FatalErrorDelegate;

    static void Initialize();
    // Throws before Initialize.
    static INLoggerImplementation& Logger();

    // Each handler is held once. Called on the thread that raised the error.
    static void AddFatalErrorHandler(FatalErrorDelegate handler);
    static void RemoveFatalErrorHandler(const FatalErrorDelegate& handler);

    static void FatalError(const std::string& message, const std::string& tag = {}, const Object* context = nullptr,
                           const StackTrace& externalStackTrace = {});
    static void FatalError(const std::string& message, const std::exception& exception, const std::string& tag = {},
                           const Object* context = nullptr, const StackTrace& externalStackTrace = {});
    static void FatalError(const std::exception& exception, const std::string& tag = {},
                           const Object* context = nullptr, const StackTrace& externalStackTrace = {});
    // The exception that is being handled, whatever it is: for catch (...) blocks.
    static void CurrentFatalError(const std::string& message, const std::string& tag = {},
                                  const Object* context = nullptr, const StackTrace& externalStackTrace = {});
};

// The log under the tag of one class.
class NLogger {
public:
    explicit NLogger(std::string tag) : tag(std::move(tag)) {}

    const std::string& Tag() const { return tag; }

    void FatalError(const std::string& message, const Object* context = nullptr,
                    const StackTrace& externalStackTrace = {}) const;
    void FatalError(const std::string& message, const std::exception& exception, const Object* context = nullptr,
                    const StackTrace& externalStackTrace = {}) const;
    // The exception that is being handled: for catch (...) blocks.
    void CurrentFatalError(const std::string& message, const Object* context = nullptr) const;

private:
    std::string tag;
};
