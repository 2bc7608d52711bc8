/*
 * A deque behind a mutex. Each method that touches the deque holds the lock for its whole run, and
 * what it returns is a copy or moved out, so callers never hold a reference into the queue.
 */
#pragma once

#include <deque>
#include <mutex>
#include <utility>
#include <vector>

namespace Kavrin::Util::BaseLib {

enum class QueueType { FirstInLastOut = 0, FirstInFirstOut = 1 };

// Usable from every thread; nobody waits for it to fill.
template <class T>
class ConcurrentQueue {
public:
    explicit ConcurrentQueue(QueueType queueType = QueueType::FirstInFirstOut) : queueType(queueType) {}

    void Add(T value) {
        const std::lock_guard lock(mutex);
        queue.push_back(std::move(value));
    }
    // The empty value when there is nothing.
    T Remove() {
        const std::lock_guard lock(mutex);
        if (queue.empty())
            return T();
        const bool isFirst = queueType == QueueType::FirstInFirstOut;
        // After adding 1, 2, 3, FirstInFirstOut gives 1 and FirstInLastOut gives 3.
        T value = std::move(isFirst ? queue.front() : queue.back());
        isFirst ? queue.pop_front() : queue.pop_back();
        return value;
    }
    // Takes no lock itself: the mutex is not recursive, and ToArrayAndClear locks it.
    void Clear() { ToArrayAndClear(); }

    // The oldest first, whatever the type.
    std::vector<T> ToArray() const {
        const std::lock_guard lock(mutex);
        return {queue.begin(), queue.end()};
    }
    std::vector<T> ToArrayAndClear() {
        const std::lock_guard lock(mutex);
        std::vector<T> values(std::make_move_iterator(queue.begin()), std::make_move_iterator(queue.end()));
        queue.clear();
        return values;
    }
    // Other threads may change the number as soon as this returns, so Remove can still find
    // nothing.
    int Count() const {
        const std::lock_guard lock(mutex);
        return int(queue.size());
    }

private:
    const QueueType queueType;
    mutable std::mutex mutex;
    std::deque<T> queue;
};

} // namespace Kavrin::Util::BaseLib
