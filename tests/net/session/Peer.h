#pragma once

#include <memory>
#include <optional>
#include <string>

// The servers' side of the protocol, written for the tests alone: it shares no code with the client's.

struct Frame {
    int type = 0;
    int id = 0;
    int code = 0;
    std::string payload;

    friend bool operator==(const Frame&, const Frame&) = default;
};
void PrintTo(const Frame& frame, std::ostream* out);

constexpr int Request = 0, Response = 1, Broadcast = 2, Handshake = 3, SessionKill = 4, Ack = 5, Ping = 6;

// One client's connection. Nothing here waits.
class Peer {
public:
    explicit Peer(int descriptor) : descriptor(descriptor) {}
    ~Peer();
    Peer(const Peer&) = delete;

    std::optional<Frame> Read();
    bool IsClosedByClient();
    void Write(const Frame& frame);
    void WriteBytes(const std::string& bytes);

private:
    void Take();

    const int descriptor;
    std::string received;
    bool isClosed = false;
};

// On a port of its own of the local machine.
class Listener {
public:
    explicit Listener(const std::string& address = "127.0.0.1", int queueLength = 100);
    ~Listener();
    Listener(const Listener&) = delete;

    int Port() const { return port; }
    std::unique_ptr<Peer> Accept();

private:
    int descriptor;
    int port;
};

// Its queue is full and stays so: who connects hangs.
class HangingListener {
public:
    HangingListener();
    ~HangingListener();

    int Port() const { return listener.Port(); }

private:
    Listener listener{"127.0.0.1", 0};
    int waiting[4];
};
