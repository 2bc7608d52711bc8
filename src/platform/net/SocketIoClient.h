#pragma once

#include "platform/base/Callback.h"
#include "platform/base/Json.h"

#include <memory>
#include <string>
#include <vector>

// What came over the connection, or what happened to it.
struct SocketIoPacket {
    // The JSON list as it was sent: name and arguments of an event, the arguments of an answer. Empty when the connection
    // tells something.
    std::string payload;
    // The arguments without the name.
    std::vector<Json> arguments;
};

// A client of the Socket.IO protocol (revision 4, on Engine.IO 3) over a WebSocket. It doesn't connect again by itself.
// All callbacks run on the main thread, in the frame's input step. A thread of its own reads and keeps the connection
// alive, also while the game gets no frames.
class SocketIoClient {
public:
    enum class ConnectionState { Closed, Opening, Open };
    using Handler = Callback<void(const SocketIoPacket&)>;

    struct Options {
        double timeOut = 10; // seconds until the server must have greeted
        // A file of certificates that count beside the system's.
        std::string trustedCertificates;
    };

    // "wss://host:port/socket.io/"; "ws://" goes unencrypted.
    SocketIoClient(std::string address, Options options);
    SocketIoClient(const SocketIoClient&) = delete;
    SocketIoClient& operator=(const SocketIoClient&) = delete;
    // Closes the connection. Handlers may do it while they run.
    ~SocketIoClient();

    void Open();
    // Nobody hears of it.
    void Close();
    ConnectionState State() const;
    // What the server calls this connection; empty before.
    std::string Id() const;

    // One handler for each name: the server's events, and what becomes of the connection: "connect", "connect_error",
    // "connect_timeout", "disconnect", "error".
    void On(const std::string& eventName, Handler handler);
    // Takes all handlers away, also those that wait for answers.
    void Off();

    // The payload is the JSON list of name and arguments. With a handler an answer is asked for.
    void Emit(const std::string& payload, Handler answered = nullptr);

    // An answer to any client's request is on its way; one that waits for the next frame has come. Games that are stepped by
    // hand let time stand still until then, and so repeat.
    static bool AwaitsAnswer();

private:
    struct Connection;
    std::shared_ptr<Connection> connection;
};
