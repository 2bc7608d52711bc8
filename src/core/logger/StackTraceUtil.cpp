/*
 * Captures stack traces and joins them for output. Captures are resolved to frames before they are
 * filtered or joined, because the logger's own frames are recognized by their type names.
 */
#include "core/logger/StackTraceUtil.h"

#include "platform/base/Exception.h"

#include <algorithm>

namespace Kavrin::Util::Logger {

namespace {

bool IsOfLogger(const StackFrame& frame) {
    return frame.typeName == "NLog" || frame.typeName == "NLogger" ||
           frame.typeName.starts_with("Kavrin::Util::Logger");
}

void Append(std::vector<StackFrame>& frames, const std::vector<StackFrame>& more) {
    frames.insert(frames.end(), more.begin(), more.end());
}

} // namespace

[[gnu::noinline]] StackTrace StackTraceUtil::GetCurrentExecutionStackTrace(int skipFrames, int traceFrames) {
    // Assigned, not returned at once: a tail call would leave this frame out.
    StackTrace trace;
    // A negative skipFrames counts as 0. The added 1 makes up for this function's own level on the
    // stack, which is why it must not be inlined.
    trace = StackTrace::Capture(std::max(skipFrames, 0) + 1, traceFrames);
    return trace;
}

std::vector<StackFrame> StackTraceUtil::CreateFullStackTrace(const std::exception* exception,
                                                             const StackTrace& externalStackTrace) {
    std::vector<StackFrame> frames;
    // Also null when no exception is given; then, as with other exception types, the trace starts
    // with the callers.
    if (const auto* own = dynamic_cast<const Exception*>(exception))
        frames = own->Stack().Resolve();

    std::vector<StackFrame> callers = StackTrace::Capture().Resolve();
    // Cuts the leading run of logger frames only; one below a foreign frame stays.
    callers.erase(callers.begin(), std::find_if_not(callers.begin(), callers.end(), IsOfLogger));
    Append(frames, callers);

    if (!externalStackTrace.IsEmpty()) {
        frames.push_back({.file = "ExternalStackTrace"});
        Append(frames, externalStackTrace.Resolve());
    }
    return frames;
}

std::string StackTraceUtil::StackTraceToString(const std::vector<StackFrame>& frames) { return ToString(frames); }

} // namespace Kavrin::Util::Logger
