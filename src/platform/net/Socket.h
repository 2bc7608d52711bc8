#pragma once

#include <atomic>
#include <cstddef>
#include <mutex>
#include <span>
#include <string>
#include <string_view>

// A connection to one address, over TCP or with datagrams. One thread may read, another write, and any may close it,
// which wakes them. The system's socket goes with the object, so that nobody can still be using it.
class Socket {
public:
    enum class Protocol { Tcp = 6, Udp = 17 };
    struct Options {
        Protocol protocol = Protocol::Tcp;
        bool useNagle = true;
        int receiveBufferSize = 8192;
    };

    // What fails throws std::system_error. The address is numeric, "192.0.2.1" or "2001:db8::1".
    Socket(std::string address, const Options& options);
    ~Socket();
    Socket(const Socket&) = delete;
    Socket& operator=(const Socket&) = delete;

    // These wait.
    void Connect(int port);
    // How many bytes came; 0 when the other side has closed the connection.
    std::size_t Receive(std::span<char> buffer);
    void Send(std::string_view bytes);

    // Whether the other side has yet to confirm that something came.
    bool HasUnconfirmedBytes() const;

    // For good. The other side gets to know it, too.
    void Close();

    // As far as the last call could tell.
    bool IsConnected() const { return isConnected; }
    const std::string& Address() const { return address; }
    Protocol GetProtocol() const { return protocol; }
    // As the system has set it.
    int ReceiveBufferSize() const;

    static bool IsAddress(const std::string& text);

private:
    void SetOption(int level, int name, int value);
    void WaitUntilConnected();

    const std::string address;
    const Protocol protocol;
    int family;
    int descriptor;
    std::atomic<bool> isConnected = false;
    std::mutex closeMutex; // a connection that has not been started can't be interrupted
    bool isClosed = false;
};
