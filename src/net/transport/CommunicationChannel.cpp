/*
 * Runs a connection's reading and writing on one detached thread each and reports the results to
 * the handler on that thread. The receiver turns stream bytes into messages through its parser;
 * the sender takes items from a queue guarded by messagesMutex. Clearing the working flag ends
 * both loops, and from then on failures are no longer reported.
 */
#include "net/transport/CommunicationChannel.h"

#include <thread>

namespace Kavrin::Communication {

void CommunicationChannel::SetWorking(bool value) {
    // Only a call that changes the flag goes on, so repeated calls start no second thread. The
    // flag is set before the thread starts, or Work would end at once.
    if (working.exchange(value) == value)
        return;
    if (value)
        StartWorking();
    else
        StopWorking();
}

void CommunicationChannel::StartWorking() {
    // The thread's own reference keeps the channel alive until Work returns. It requires that a
    // shared pointer already owns the channel.
    std::thread([self = shared_from_this()] { self->Work(); }).detach();
}

void CommunicationChannel::Handle(EventCode eventCode, const EventData& data) const {
    if (handler)
        handler(eventCode, socketInfo, data);
}

ReceiveChannel::ReceiveChannel(Ptr<Socket> socket, Ptr<SocketInfo> asyncState, CommunicationChannelHandler handler)
    : CommunicationChannel(std::move(socket), std::move(asyncState), std::move(handler)),
      inputBuffer(std::size_t(channelSocket->ReceiveBufferSize()), '\0') {}

void ReceiveChannel::Work() {
    try {
        while (Working()) {
            const std::size_t count = channelSocket->Receive(inputBuffer);
            // The stop may have come while Receive was waiting; what it returned then is dropped.
            if (!Working())
                return;
            if (count == 0)
                return Handle(EventCode::Disconnected);
            Handle(EventCode::Receiving);
            const std::string_view bytes = std::string_view(inputBuffer).substr(0, count);
            // A datagram is reported whole as bytes. Stream data has no such borders and goes
            // through the parser.
            if (channelSocket->GetProtocol() == Socket::Protocol::Udp)
                Handle(EventCode::ReceiveFinished, std::string(bytes));
            else if (!ReportFrames(bytes))
                return;
        }
    } catch (...) {
        if (Working())
            Handle(EventCode::ReceiveFailed);
    }
}

// One read can hold several frames or just a part of one; an incomplete rest waits in the parser
// for the next bytes. The handler may stop the channel, hence the check after each frame.
bool ReceiveChannel::ReportFrames(std::string_view bytes) {
    parser.AppendBytes(bytes);
    while (const Ptr<Message> message = parser.Unpack()) {
        Handle(EventCode::ReceiveFinished, message);
        if (!Working())
            return false;
    }
    return true;
}

void SendChannel::Send(EventData message) {
    const std::lock_guard lock(messagesMutex);
    messages.push_back(std::move(message));
    messagesChanged.notify_all();
}

bool SendChannel::IsBusy() {
    const std::lock_guard lock(messagesMutex);
    return Working() && (isWriting || !messages.empty());
}

void SendChannel::StopWorking() {
    // Without the lock, the notification could fall between the sender's check of the flag and its
    // going to sleep, and it would sleep on.
    const std::lock_guard lock(messagesMutex);
    messagesChanged.notify_all();
}

void SendChannel::Work() {
    while (const std::optional<EventData> item = WaitForNext()) {
        bool isWritten = true;
        try {
            Write(*item);
        } catch (...) {
            isWritten = false;
        }
        {
            // Cleared before the report, so a handler that asks IsBusy no longer counts this item.
            const std::lock_guard lock(messagesMutex);
            isWriting = false;
        }
        if (isWritten)
            Handle(EventCode::SendFinished, *item);
        else if (Working())
            Handle(EventCode::SendFailed, *item);
    }
}

std::optional<EventData> SendChannel::WaitForNext() {
    std::unique_lock lock(messagesMutex);
    messagesChanged.wait(lock, [this] { return !messages.empty() || !Working(); });
    // A stop takes precedence over the queue: items still waiting are neither sent nor reported.
    if (!Working())
        return std::nullopt;
    std::optional<EventData> next = std::move(messages.front());
    messages.pop_front();
    // Set under the same lock as the removal, so IsBusy never sees an empty queue while an item is
    // still unwritten.
    isWriting = true;
    return next;
}

void SendChannel::Write(const EventData& item) {
    // Reset before sending, since the answer can arrive before Send returns and its mark would be
    // lost.
    socketInfo->HasReceivedSinceWrite = false;
    if (const auto* message = std::get_if<Ptr<Message>>(&item); message && *message)
        channelSocket->Send(ProtocolParser::Pack((*message)->MessageType, (*message)->TransactionId,
                                                 (*message)->HandlerCode, (*message)->Payload));
    else if (const auto* bytes = std::get_if<std::string>(&item))
        channelSocket->Send(*bytes);
    else
        throw ArgumentException("Neither a message nor bytes");
}

} // namespace Kavrin::Communication
