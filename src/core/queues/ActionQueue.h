#pragma once

#include "core/queues/ConcurrentQueue.h"

#include <functional>

namespace Kavrin::Util::BaseLib {

// Work that any thread hands to one that runs it. An action that fails is reported, and the next one runs.
class ActionQueue {
public:
    using Action = std::function<void()>;

    virtual ~ActionQueue() = default;

    // When it is wrapped, a later failure also tells who added it: the caller, or one `skipFrames` above.
    void Add(Action value, bool wrap = true, int skipFrames = 0);

    // The oldest first. What they add runs the next time; so do they themselves unless the queue is cleared.
    virtual void ExecuteQueued(bool clearQueue = true);

    int Count() const { return queue.Count(); }
    Action Remove() { return queue.Remove(); }
    void Clear() { queue.Clear(); }
    std::vector<Action> ToArrayAndClear() { return queue.ToArrayAndClear(); }

private:
    ConcurrentQueue<Action> queue;
};

} // namespace Kavrin::Util::BaseLib
