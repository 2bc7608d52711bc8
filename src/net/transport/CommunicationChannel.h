#pragma once

#include "net/transport/Connection.h"
#include "net/transport/ProtocolParser.h"

#include <condition_variable>
#include <deque>
#include <functional>
#include <memory>
#include <mutex>

namespace Kavrin::Communication {

class CommuncationChannel {
public:
    // Runs on the channel's thread.
    using CommunicationChannelHandler =
        std::function<void(EventCode eventCode, const Ptr<SocketInfo>& asyncState, const EventData& data)>;
};

// Does one job on a connection's socket, on a thread of its own. Started once and stopped once; nobody waits for the
// thread, which keeps what it uses.
class CommunicationChannel : public CommuncationChannel, public std::enable_shared_from_this<CommunicationChannel> {
public:
    virtual ~CommunicationChannel() = default;
    CommunicationChannel(const CommunicationChannel&) = delete;
    CommunicationChannel& operator=(const CommunicationChannel&) = delete;

    bool Working() const { return working; }
    // Throws std::system_error when there can't be another thread.
    void SetWorking(bool value);

protected:
    CommunicationChannel(Ptr<Socket> socket, Ptr<SocketInfo> channelSocketInfo,
                         CommunicationChannelHandler channelHandler)
        : channelSocket(std::move(socket)), socketInfo(std::move(channelSocketInfo)),
          handler(std::move(channelHandler)) {}

    virtual void StopWorking() {}
    virtual void Work() = 0;
    void Handle(EventCode eventCode, const EventData& data = {}) const;

    const Ptr<Socket> channelSocket;
    const Ptr<SocketInfo> socketInfo;

private:
    void StartWorking();

    const CommunicationChannelHandler handler;
    std::atomic<bool> working = false;
};

// Reads, and cuts what comes into frames.
class ReceiveChannel final : public CommunicationChannel {
public:
    ReceiveChannel(Ptr<Socket> socket, Ptr<SocketInfo> asyncState, CommunicationChannelHandler handler);

private:
    void Work() override;
    // False when it was stopped meanwhile.
    bool ReportFrames(std::string_view bytes);

    ProtocolParser parser;
    std::string inputBuffer;
};

// Writes one item after another.
class SendChannel final : public CommunicationChannel {
public:
    SendChannel(Ptr<Socket> socket, Ptr<SocketInfo> socketInfo, CommunicationChannelHandler handler)
        : CommunicationChannel(std::move(socket), std::move(socketInfo), std::move(handler)) {}

    // A message or bytes; anything else is reported as failed. Any thread.
    void Send(EventData message);
    // Whether something waits or is being written.
    bool IsBusy();

private:
    void StopWorking() override;
    void Work() override;
    std::optional<EventData> WaitForNext();
    void Write(const EventData& item);

    std::mutex messagesMutex;
    std::condition_variable messagesChanged;
    std::deque<EventData> messages;
    bool isWriting = false;
};

} // namespace Kavrin::Communication
