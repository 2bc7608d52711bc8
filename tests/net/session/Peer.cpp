/*
 * The server's side of the tests, on bare sockets and independent of the code under test. A
 * listener hands out a Peer for each waiting connection, and the Peer collects bytes until a whole
 * frame is there. Numbers are big-endian, and the length in front counts 7 bytes of header plus
 * the payload. Reading and accepting don't block, so the caller has to try again until something
 * has come.
 */
#include "Peer.h"

#include <arpa/inet.h>
#include <fcntl.h>
#include <netinet/in.h>
#include <ostream>
#include <stdexcept>
#include <sys/socket.h>
#include <unistd.h>

namespace {

sockaddr_in AddressOf(const std::string& address, int port) {
    sockaddr_in result{};
    result.sin_family = AF_INET;
    result.sin_port = htons(std::uint16_t(port));
    result.sin_addr.s_addr = inet_addr(address.c_str());
    return result;
}

// Cuts a big-endian number off the front, so the caller makes sure that enough bytes are there.
// The final conversion restores the sign: FC 17 gives 64535, which as a 16-bit number is -1001.
template <class T>
T Take(std::string& bytes) {
    std::uint64_t value = 0;
    for (std::size_t i = 0; i < sizeof(T); ++i)
        value = value * 256 + std::uint8_t(bytes[i]);
    bytes.erase(0, sizeof(T));
    return T(value);
}

} // namespace

// GoogleTest finds this by its name and uses it when a comparison of frames fails.
void PrintTo(const Frame& frame, std::ostream* out) {
    *out << "type " << frame.type << " id " << frame.id << " code " << frame.code << " with " << frame.payload.size()
         << " bytes";
}

Peer::~Peer() {
    close(descriptor);
}

void Peer::Take() {
    char buffer[4096];
    for (;;) {
        const ssize_t count = recv(descriptor, buffer, sizeof buffer, MSG_DONTWAIT);
        if (count > 0) {
            received.append(buffer, std::size_t(count));
            continue;
        }
        // Zero means that the client has closed in an orderly way. The two excepted errors just
        // say that nothing more is there for now.
        if (count == 0 || (errno != EAGAIN && errno != EWOULDBLOCK))
            isClosed = true;
        return;
    }
}

std::optional<Frame> Peer::Read() {
    Take();
    if (received.size() < 4)
        return std::nullopt;
    // Works on a copy, so that an incomplete frame stays in received untouched until the rest has
    // come.
    std::string rest = received;
    // The colons are needed because the member Take hides the template of the same name.
    const auto length = ::Take<std::uint32_t>(rest);
    if (rest.size() < length)
        return std::nullopt;
    Frame frame;
    frame.type = ::Take<std::uint8_t>(rest);
    frame.id = ::Take<std::int32_t>(rest);
    frame.code = ::Take<std::int16_t>(rest);
    frame.payload = rest.substr(0, length - 7);
    received = rest.substr(length - 7);
    return frame;
}

bool Peer::IsClosedByClient() {
    // What is drained here is kept, so frames can still be read after the client has closed.
    Take();
    return isClosed;
}

void Peer::Write(const Frame& frame) {
    const std::uint32_t length = htonl(std::uint32_t(frame.payload.size() + 7));
    const std::uint32_t id = htonl(std::uint32_t(frame.id));
    const std::uint16_t code = htons(std::uint16_t(frame.code));
    std::string bytes(reinterpret_cast<const char*>(&length), 4);
    bytes += char(frame.type);
    bytes.append(reinterpret_cast<const char*>(&id), 4);
    bytes.append(reinterpret_cast<const char*>(&code), 2);
    WriteBytes(bytes + frame.payload);
}

void Peer::WriteBytes(const std::string& bytes) {
    // MSG_NOSIGNAL turns writing to a closed connection into an error. The signal sent otherwise
    // would end the test program.
    if (send(descriptor, bytes.data(), bytes.size(), MSG_NOSIGNAL) != ssize_t(bytes.size()))
        throw std::runtime_error("The client has gone.");
}

Listener::Listener(const std::string& address, int queueLength)
    : descriptor(socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0)) {
    // Port 0 makes the system choose a free one, which getsockname reports afterwards.
    sockaddr_in local = AddressOf(address, 0);
    socklen_t size = sizeof local;
    if (bind(descriptor, reinterpret_cast<sockaddr*>(&local), size) || listen(descriptor, queueLength) ||
        getsockname(descriptor, reinterpret_cast<sockaddr*>(&local), &size))
        throw std::runtime_error("No port is free.");
    port = ntohs(local.sin_port);
}

Listener::~Listener() {
    close(descriptor);
}

std::unique_ptr<Peer> Listener::Accept() {
    // The listening socket doesn't block, so this fails at once when nobody is waiting. The Peer
    // takes over the descriptor and closes it.
    const int client = accept(descriptor, nullptr, nullptr);
    return client < 0 ? nullptr : std::make_unique<Peer>(client);
}

HangingListener::HangingListener() {
    const sockaddr_in target = AddressOf("127.0.0.1", Port());
    // These connections fill the queue and are not accepted, so later attempts get no reply. The
    // result of connect is ignored, since a non-blocking one normally reports that it is still in
    // progress.
    for (int& client : waiting) {
        client = socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0);
        connect(client, reinterpret_cast<const sockaddr*>(&target), sizeof target);
    }
}

HangingListener::~HangingListener() {
    for (const int client : waiting)
        close(client);
}
