#pragma once

#include "platform/base/Json.h"

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

// What a connection tells, in the order in which it happened.
struct SocketIoArrival {
    enum class Kind { Event, Answer, Told };

    Kind kind = Kind::Told;
    std::string name;          // "update_currencies", or of what is told: "connect", "disconnect", "error", ...
    std::int64_t answerTo = 0;
    std::string payload;
    std::vector<Json> arguments;
};

// The thread and the WebSocket of one SocketIoClient.
class SocketIoTransport {
public:
    // Called on the transport's thread.
    using Report = std::function<void(SocketIoArrival)>;

    virtual ~SocketIoTransport() = default;

    // Goes out once the server has let us in.
    virtual void Send(std::string packet) = 0;
    // Sends what waits, says goodbye and ends. Doesn't wait for it. Reports may still come.
    virtual void Close() = 0;

    static std::shared_ptr<SocketIoTransport> Open(const std::string& address, double timeOut,
                                                   const std::string& trustedCertificates, Report report);
};
