#include "platform/net/SocketIoFrame.h"

#include "platform/base/Exception.h"

#include <charconv>

namespace {

SocketIoFrame::Kind PacketKind(char type) {
    using Kind = SocketIoFrame::Kind;
    switch (type) {
    case '0': return Kind::Connected;
    case '1': return Kind::Disconnected;
    case '2': return Kind::Event;
    case '3': return Kind::Answer;
    case '4': return Kind::Refused;
    default: return Kind::Other;
    }
}

std::optional<std::int64_t> TakeNumber(std::string_view& text) {
    std::int64_t number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (end == text.data() || text.starts_with('-'))
        return std::nullopt;
    if (error != std::errc())
        throw FormatException("A Socket.IO packet has an impossible number");
    text.remove_prefix(std::size_t(end - text.data()));
    return number;
}

void ReadArguments(SocketIoFrame& frame) {
    if (frame.kind == SocketIoFrame::Kind::Answer && frame.payload.find_first_not_of(" \t\r\n") == frame.payload.npos)
        return; // all that it says is that the message has come
    const Json list = Json::Parse(frame.payload);
    if (!list.IsList())
        throw FormatException("A Socket.IO packet holds no list");
    frame.arguments = list.Items();
    if (frame.kind != SocketIoFrame::Kind::Event)
        return;
    if (frame.arguments.empty() || !frame.arguments.front().IsText())
        throw FormatException("A Socket.IO event has no name");
    frame.name = frame.arguments.front().Text();
    frame.arguments.erase(frame.arguments.begin());
}

// "2["name",{...}]", with "/namespace," or a number behind the type.
SocketIoFrame ReadPacket(std::string_view text) {
    SocketIoFrame frame;
    if (text.empty())
        throw FormatException("A Socket.IO packet is empty");
    frame.kind = PacketKind(text.front());
    text.remove_prefix(1);
    // Another namespace than the root.
    if (text.starts_with('/') && text.substr(0, text.find_first_of(",?")) != "/")
        return {};
    if (text.starts_with('/'))
        text.remove_prefix(std::min(text.find(','), text.size() - 1) + 1);
    frame.number = TakeNumber(text);
    frame.payload = text;
    if (frame.kind == SocketIoFrame::Kind::Event || frame.kind == SocketIoFrame::Kind::Answer)
        ReadArguments(frame);
    else if (frame.kind == SocketIoFrame::Kind::Refused && !text.empty())
        frame.arguments = {Json::Parse(text)};
    return frame;
}

} // namespace

SocketIoFrame SocketIoFrame::Read(std::string_view text) {
    if (text.empty())
        throw FormatException("A frame is empty");
    const char type = text.front();
    text.remove_prefix(1);
    switch (type) {
    case '0': return {.kind = Kind::Greeting, .payload = std::string(text), .arguments = {Json::Parse(text)}};
    case '1': return {.kind = Kind::Closing};
    case '2': return {.kind = Kind::Ping, .payload = std::string(text)};
    case '3': return {.kind = Kind::Pong};
    case '4': return ReadPacket(text);
    case '5':
    case '6': return {};
    default: throw FormatException("A frame is of no known kind");
    }
}
