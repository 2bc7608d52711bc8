#include "net/transport/Connection.h"

#include <array>

namespace Kavrin::Communication {

static std::string NameOf(Socket::Protocol protocol) {
    switch (protocol) {
    case Socket::Protocol::Tcp:
        return "Tcp";
    case Socket::Protocol::Udp:
        return "Udp";
    }
    return std::to_string(int(protocol));
}

std::string HostInfo::ToString() const {
    return NameOf(Protocol) + "://" + Hostname + ":" + std::to_string(Port);
}

SocketInfo::SocketInfo(Communication::HostInfo hostInfo, std::any context)
    : HostInfo(std::move(hostInfo)), Context(std::move(context)),
      IPAddress(Socket::IsAddress(HostInfo.Hostname) ? HostInfo.Hostname : "") {}

std::string SocketInfo::ToString() const {
    if (IPAddress.empty())
        return HostInfo.ToString();
    return NameOf(HostInfo.Protocol) + "://" + IPAddress + ":" + std::to_string(HostInfo.Port) + " (" +
           HostInfo.Hostname + ")";
}

std::string ToString(EventCode code) {
    static constexpr std::array Names{"ConnectFinished", "ConnectFailed", "SendFinished",
                                      "SendFailed",      "Receiving",     "ReceiveFinished",
                                      "ReceiveFailed",   "Disconnected",  "DisconnectedTimeout"};
    return Names.at(std::size_t(code));
}

std::string ToString(const EventData& data) {
    struct {
        std::string operator()(std::monostate) const { return {}; }
        std::string operator()(const HostInfo& host) const { return host.ToString(); }
        std::string operator()(const Ptr<Message>& message) const { return message ? message->ToString() : ""; }
        std::string operator()(const std::string&) const { return "bytes"; }
    } constexpr Text;
    return std::visit(Text, data);
}

} // namespace Kavrin::Communication
