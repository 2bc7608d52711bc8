#pragma once

#include "net/transport/Message.h"
#include "platform/base/Callback.h"
#include "platform/net/Socket.h"

#include <any>
#include <atomic>
#include <string>
#include <variant>

namespace Kavrin::Communication {

// Where to connect to.
struct HostInfo {
    std::string Hostname; // or a numeric address
    int Port = 0;
    Socket::Protocol Protocol = Socket::Protocol::Tcp;

    std::string ToString() const;
};

// One connection, or the attempt to make it. Only its communicator's lock lets others read the address.
struct SocketInfo {
    SocketInfo(Communication::HostInfo hostInfo, std::any context);

    const Communication::HostInfo HostInfo;
    const std::any Context;  // of the caller of Connect; every event brings it
    std::string IPAddress;   // in use; empty while it isn't known
    std::atomic<bool> HasReceivedSinceWrite = false; // a whole frame

    std::string ToString() const;
};

enum class EventCode : std::int32_t {
    ConnectFinished,
    ConnectFailed, // may come again for the same attempt
    SendFinished,
    SendFailed,
    Receiving, // a part of a frame, maybe; never told to others
    ReceiveFinished,
    ReceiveFailed,
    Disconnected, // by the other side
    DisconnectedTimeout,
};
std::string ToString(EventCode code);

// A frame, bytes that travel without a header, the host that an event is about, or none.
using EventData = std::variant<std::monostate, HostInfo, Ptr<Message>, std::string>;
std::string ToString(const EventData& data);

using CommunicatorEvent = Callback<void(EventCode eventCode, const std::any& context, const EventData& data)>;

} // namespace Kavrin::Communication
