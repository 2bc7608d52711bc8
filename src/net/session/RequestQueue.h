#pragma once

#include "net/transport/Message.h"
#include "platform/base/Ptr.h"

#include <map>
#include <mutex>

namespace Kavrin::Communication {

// Requests that wait to be sent, or were sent and wait for their answers; by transaction, the oldest first. Any thread.
class RequestQueue {
public:
    // Nothing happens when it holds the transaction already. Behind requests that were all sent, a new one makes them
    // go out again before it.
    void Enqueue(Ptr<Message> message);
    // The next one to send; none after the last.
    Ptr<Message> Next();
    void Remove(int transactionId);
    // All are to be sent again.
    void Rewind();
    void Clear();

private:
    using Messages = std::map<int, Ptr<Message>>;

    std::mutex mutex;
    Messages messages;
    Messages::iterator next = messages.end();
};

} // namespace Kavrin::Communication
