/*
 * Separates the log's callers from the class that writes the entries. NLog hands out its logger as
 * a reference to this interface for info and errors, and wraps the fatal error and handler calls
 * in functions of its own.
 */
#pragma once

#include "core/logger/FatalErrorDelegate.h"
#include "platform/base/StackTrace.h"

#include <exception>
#include <string>

namespace Kavrin::Util::Logger {

class NLoggerSettings;

// An empty tag or message counts as none. The context is the object that an entry is about.
class INLoggerImplementation {
public:
    virtual ~INLoggerImplementation() = default;

    virtual NLoggerSettings& Settings() = 0;

    virtual void AddFatalErrorHandler(FatalErrorDelegate handler) = 0;
    virtual void RemoveFatalErrorHandler(const FatalErrorDelegate& handler) = 0;

    virtual void Info(const std::string& message, const std::string& tag = {}, const Object* context = nullptr) = 0;
    virtual void Error(const std::string& message, const std::string& tag = {}, const Object* context = nullptr) = 0;
    virtual void Error(const std::exception& exception, const std::string& tag = {},
                       const Object* context = nullptr) = 0;

    // Has no default arguments: NLog's own overloads supply them.
    virtual void FatalError(const std::string& message, const std::string& tag, const Object* context,
                            const StackTrace& externalStackTrace) = 0;
    virtual void FatalError(const std::string& message, const std::exception& exception, const std::string& tag,
                            const Object* context, const StackTrace& externalStackTrace) = 0;
};

} // namespace Kavrin::Util::Logger
