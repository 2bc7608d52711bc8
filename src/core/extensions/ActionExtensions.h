#pragma once

#include <functional>

namespace Kavrin::Util::BaseLib::ActionExtensions {

// For a Callback or a std::function.
template <class Action, class... Arguments>
void CallIfNotNull(const Action& action, Arguments&&... arguments) {
    if (action)
        action(std::forward<Arguments>(arguments)...);
}

// The same action, but when it fails it reports that itself, together with the frames from the caller on, or from one
// `skipFrames` above.
std::function<void()> WrapWithExternalStackTrace(std::function<void()> action, int skipFrames = 0, int traceFrames = 3);

} // namespace Kavrin::Util::BaseLib::ActionExtensions
