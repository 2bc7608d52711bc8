#pragma once

#include "platform/base/StackTrace.h"

#include <exception>
#include <string>

// Base of all failures that the game raises. Remembers where it was thrown; its message can be replaced later, also
// through a const reference, since the logger adds to it whoever caught the exception.
class Exception : public std::exception {
public:
    explicit Exception(std::string message = {}, std::exception_ptr innerError = nullptr);

    // The stored message as it is, with no text made up for an exception created without one.
    const std::string& Message() const { return message; }
    void SetMessage(std::string text) const { message = std::move(text); }

    const std::exception_ptr& InnerError() const { return innerError; }
    const StackTrace& Stack() const { return stack; }

    const char* what() const noexcept override { return message.c_str(); }

private:
    mutable std::string message;
    std::exception_ptr innerError;
    StackTrace stack;
};

// The class name without its namespaces, "FormatException"; works for exceptions of other libraries too.
std::string ClassNameOf(const std::exception& exception);
// Class name, message, inner errors and stack, as one text for a log.
std::string Describe(const std::exception& exception);

#define DEFINE_EXCEPTION(Name, Parent) \
    class Name : public Parent { \
        using Parent::Parent; \
    }

class ArgumentException : public Exception {
public:
    explicit ArgumentException(std::string message = {}, std::string parameterName = {});

    const std::string& ParameterName() const { return parameterName; }

private:
    std::string parameterName;
};

class ArgumentNullException : public ArgumentException {
public:
    explicit ArgumentNullException(std::string parameterName = {}, std::string message = "Value cannot be null.");
};

class ArgumentOutOfRangeException : public ArgumentException {
public:
    explicit ArgumentOutOfRangeException(std::string parameterName = {},
                                         std::string message = "Value is out of the range of valid values.");
};

DEFINE_EXCEPTION(InvalidOperationException, Exception);
DEFINE_EXCEPTION(NotSupportedException, Exception);
DEFINE_EXCEPTION(NotImplementedException, Exception);
DEFINE_EXCEPTION(InvalidCastException, Exception);
DEFINE_EXCEPTION(FormatException, Exception);
DEFINE_EXCEPTION(OverflowException, Exception);
DEFINE_EXCEPTION(DivideByZeroException, Exception);
DEFINE_EXCEPTION(IndexOutOfRangeException, Exception);
DEFINE_EXCEPTION(KeyNotFoundException, Exception);
DEFINE_EXCEPTION(TimeoutException, Exception);
DEFINE_EXCEPTION(IOException, Exception);
DEFINE_EXCEPTION(NullReferenceException, Exception);
// An engine object was used after it had been destroyed.
DEFINE_EXCEPTION(MissingReferenceException, Exception);
