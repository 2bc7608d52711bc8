#pragma once

#include "platform/base/Json.h"

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// One text of the WebSocket below Socket.IO. Everything here knows that the protocol is revision 4 on Engine.IO 3; what
// is written is put together in SocketIoTransport.
struct SocketIoFrame {
    enum class Kind {
        Greeting,     // `payload` says how to keep the connection alive
        Ping,
        Pong,
        Closing,
        Connected,
        Disconnected,
        Event,
        Answer,
        Refused,
        Other, // nothing that concerns us
    };

    Kind kind = Kind::Other;
    std::optional<std::int64_t> number; // what an answer is for, or what wants one
    std::string name;                   // of an event
    std::string payload;                // as it came
    std::vector<Json> arguments;        // without the name

    // Throws FormatException when it can't be read.
    static SocketIoFrame Read(std::string_view text);
};
