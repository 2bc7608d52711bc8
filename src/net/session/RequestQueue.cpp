/*
 * Walks a map of requests with the iterator next; end() means that all were handed out.
 */
#include "net/session/RequestQueue.h"

namespace Kavrin::Communication {

void RequestQueue::Enqueue(Ptr<Message> message) {
    const std::lock_guard lock(mutex);
    // Read first, since the message is moved from in the call that also needs the key.
    const int transactionId = message->TransactionId;
    const auto [place, isNew] = messages.emplace(transactionId, std::move(message));
    if (isNew && std::next(place) == messages.end() && next == messages.end())
        next = messages.begin();
}

Ptr<Message> RequestQueue::Next() {
    const std::lock_guard lock(mutex);
    return next == messages.end() ? nullptr : (next++)->second;
}

void RequestQueue::Remove(int transactionId) {
    const std::lock_guard lock(mutex);
    const auto found = messages.find(transactionId);
    if (found == messages.end())
        return;
    // Erasing the element would leave next dangling, so it steps on beforehand.
    if (next == found)
        ++next;
    messages.erase(found);
}

void RequestQueue::Rewind() {
    const std::lock_guard lock(mutex);
    next = messages.begin();
}

void RequestQueue::Clear() {
    const std::lock_guard lock(mutex);
    messages.clear();
    next = messages.end();
}

} // namespace Kavrin::Communication
