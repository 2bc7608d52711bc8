/*
 * Collects actions and runs them in order on the calling thread, keeping one failure from stopping
 * the rest.
 */
#include "core/queues/ActionQueue.h"

#include "core/extensions/ActionExtensions.h"
#include "core/logger/NLog.h"

namespace Kavrin::Util::BaseLib {

void ActionQueue::Add(Action value, bool wrap, int skipFrames) {
    // The extra frame stands for Add itself.
    if (wrap)
        value = ActionExtensions::WrapWithExternalStackTrace(std::move(value), skipFrames + 1, 3);
    queue.Add(std::move(value));
}

void ActionQueue::ExecuteQueued(bool clearQueue) {
    // Runs from a copy, outside the queue's lock, so an action may add to the queue.
    for (const Action& action : clearQueue ? queue.ToArrayAndClear() : queue.ToArray()) {
        try {
            action();
        } catch (...) {
            NLog::CurrentFatalError("Exception in executin actiong from action queue.");
        }
    }
}

} // namespace Kavrin::Util::BaseLib
