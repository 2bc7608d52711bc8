#pragma once

#include "platform/base/StackTrace.h"

#include <exception>
#include <string>
#include <vector>

namespace Kavrin::Util::Logger {

class StackTraceUtil {
public:
    // The callers of the caller, without the nearest `skipFrames` of them; all of them when `traceFrames` is below 1.
    static StackTrace GetCurrentExecutionStackTrace(int skipFrames, int traceFrames);

    // Where the exception was thrown, then the callers of the logger, then the frames captured earlier.
    static std::vector<StackFrame> CreateFullStackTrace(const std::exception* exception,
                                                        const StackTrace& externalStackTrace);

    static std::string StackTraceToString(const std::vector<StackFrame>& frames);
};

} // namespace Kavrin::Util::Logger
