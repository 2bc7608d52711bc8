/*
 * Builds the message and stack that an exception carries, and turns a caught exception into log
 * text. Constructors of the argument exceptions pass their message up to Exception, which captures
 * the stack; Describe later walks the chain of inner errors. The instance numbers of Object are
 * handed out here too.
 */
#include "platform/base/Exception.h"

#include "platform/base/Object.h"
#include "platform/base/TypeName.h"

Exception::Exception(std::string message, std::exception_ptr innerError)
    : message(std::move(message)), innerError(std::move(innerError)), stack(StackTrace::Capture(1)) {}

namespace {

std::string WithParameter(std::string message, const std::string& parameterName) {
    if (parameterName.empty())
        return message;
    return message + (message.empty() ? "" : "\n") + "Parameter name: " + parameterName;
}

} // namespace

// The base is built first and only reads the name, so moving it into the member afterwards is
// fine.
ArgumentException::ArgumentException(std::string message, std::string parameterName)
    : Exception(WithParameter(std::move(message), parameterName)), parameterName(std::move(parameterName)) {}

ArgumentNullException::ArgumentNullException(std::string parameterName, std::string message)
    : ArgumentException(std::move(message), std::move(parameterName)) {}

ArgumentOutOfRangeException::ArgumentOutOfRangeException(std::string parameterName, std::string message)
    : ArgumentException(std::move(message), std::move(parameterName)) {}

std::string ClassNameOf(const std::exception& exception) {
    return SimpleNameOf(ReadableName(typeid(exception)));
}

// Calls itself for the inner error, whose text and stack come before the outer stack. Exceptions
// not derived from Exception have neither, so they end after the message.
std::string Describe(const std::exception& exception) {
    std::string text = ClassNameOf(exception) + ": " + exception.what();
    const auto* own = dynamic_cast<const Exception*>(&exception);
    if (!own)
        return text;
    if (own->InnerError()) {
        // An exception_ptr can't be looked into directly; rethrowing it is how to reach the
        // object.
        try {
            std::rethrow_exception(own->InnerError());
        } catch (const std::exception& inner) {
            text += "\n ---> " + Describe(inner);
        } catch (...) {
            text += "\n ---> an error of an unknown kind";
        }
    }
    return text + "\n" + own->Stack().ToString();
}

void ThrowNoneReference() {
    throw NullReferenceException("Object reference not set to an instance of an object");
}

void ThrowMissingReference() {
    throw MissingReferenceException("The object has been destroyed but you are still trying to access it.");
}

namespace {

// Atomic, so that objects created on several threads at once get different numbers. The first gets
// 1.
std::atomic<int> lastInstanceId = 0;

} // namespace

Object::Object() : instanceId(++lastInstanceId) {}
