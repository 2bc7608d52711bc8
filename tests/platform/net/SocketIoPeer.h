#pragma once

#include <functional>
#include <memory>
#include <string>

// The other end of a SocketIoClient, frame by frame: a secure WebSocket server on this machine whose script runs for each
// connection, on a thread of its own.
//
//     SocketIoPeer peer([](SocketIoPeer::Connection& client) {
//         client.Greet();
//         client.Send("42[\"hello\",{}]");
//         client.ReadUntilEnd();
//     });
class SocketIoPeer {
public:
    class Connection {
    public:
        virtual ~Connection() = default;

        virtual void Send(const std::string& text) = 0;
        virtual void SendBinary(const std::string& bytes) = 0;
        // Throws when the client has gone.
        virtual std::string Read() = 0;

        void Greet(int pingInterval = 25000, int pingTimeOut = 5000);
        void ReadUntilEnd();
        // The next event or request, "login"; pings are answered.
        std::string ReadPacket();
    };
    // When it returns the connection is cut.
    using Script = std::function<void(Connection& client)>;

    explicit SocketIoPeer(Script script);
    ~SocketIoPeer();

    // "wss://HOST:PORT/socket.io/"
    std::string Url(const std::string& host = "127.0.0.1") const;
    // The file with the peer's certificate, which is valid for 127.0.0.1.
    std::string Certificate() const;
    int Connections() const;

private:
    class Implementation;
    std::unique_ptr<Implementation> implementation;
};
