/*
 * Wraps an action so that what it throws is reported, with the stack of the wrapping, instead of
 * reaching the caller.
 */
#include "core/extensions/ActionExtensions.h"

#include "core/logger/NLog.h"
#include "core/logger/StackTraceUtil.h"
#include "platform/base/Exception.h"

namespace Kavrin::Util::BaseLib::ActionExtensions {

std::function<void()> WrapWithExternalStackTrace(std::function<void()> action, int skipFrames, int traceFrames) {
    // Taken now, because these frames are gone when the action runs. The 1 leaves out this
    // function itself.
    const StackTrace stackTrace = Logger::StackTraceUtil::GetCurrentExecutionStackTrace(skipFrames + 1, traceFrames);
    return [action = std::move(action), stackTrace] {
        try {
            action();
        } catch (const std::exception& exception) {
            const std::string message = exception.what();
            NLog::FatalError(message, exception, "", nullptr, stackTrace);
        } catch (...) {
            NLog::CurrentFatalError("", "", nullptr, stackTrace);
        }
    };
}

} // namespace Kavrin::Util::BaseLib::ActionExtensions
