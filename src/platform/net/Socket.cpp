/*
 * Wraps a blocking system socket for one numeric address. The constructor creates and configures
 * it, Connect starts the connection and waits for it, then Receive and Send move bytes. Close only
 * shuts the connection down; the descriptor stays valid until the destructor, so a thread still
 * inside a call can't hit a reused number. closeMutex puts Connect and Close in order.
 */
#include "platform/net/Socket.h"

#include <arpa/inet.h>
#include <cerrno>
#include <fcntl.h>
#include <linux/sockios.h>
#include <memory>
#include <netdb.h>
#include <netinet/in.h>
#include <netinet/tcp.h>
#include <poll.h>
#include <sys/ioctl.h>
#include <sys/socket.h>
#include <system_error>
#include <unistd.h>

namespace {

// The default is read at the call, so errno must be saved first if other system calls come in
// between.
[[noreturn]] void Fail(const char* what, int error = errno) {
    throw std::system_error(error, std::generic_category(), what);
}

// Only tells the families apart by the colon; it doesn't check the address.
int FamilyOf(const std::string& address) {
    return address.find(':') == std::string::npos ? AF_INET : AF_INET6;
}

// Again and again while a signal interrupts it.
template <class Call>
auto Retry(Call call) {
    // The call must report failure as a negative number with errno set.
    auto result = call();
    while (result < 0 && errno == EINTR)
        result = call();
    return result;
}

} // namespace

// The members are initialized in the order of their declaration, and the parameter has been moved
// from by then, hence this->address. The values of Protocol are the protocol numbers the system
// expects.
Socket::Socket(std::string address, const Options& options)
    : address(std::move(address)), protocol(options.protocol), family(FamilyOf(this->address)),
      descriptor(::socket(family, SOCK_CLOEXEC | (protocol == Protocol::Udp ? SOCK_DGRAM : SOCK_STREAM),
                          int(protocol))) {
    if (descriptor < 0)
        Fail("socket");
    // A constructor that throws gets no destructor call, so the descriptor has to be closed here.
    try {
        if (protocol == Protocol::Udp) {
            // Datagrams travel whole.
            if (family == AF_INET)
                SetOption(IPPROTO_IP, IP_MTU_DISCOVER, IP_PMTUDISC_DO);
            else
                SetOption(IPPROTO_IPV6, IPV6_MTU_DISCOVER, IPV6_PMTUDISC_DO);
        } else {
            // With a linger time of zero, closing the descriptor discards unsent bytes and resets
            // the connection.
            constexpr linger ResetWhenClosed{.l_onoff = 1, .l_linger = 0};
            if (::setsockopt(descriptor, SOL_SOCKET, SO_LINGER, &ResetWhenClosed, sizeof ResetWhenClosed))
                Fail("setsockopt");
            SetOption(IPPROTO_TCP, TCP_NODELAY, !options.useNagle);
        }
        SetOption(SOL_SOCKET, SO_RCVBUF, options.receiveBufferSize);
    } catch (...) {
        ::close(descriptor);
        throw;
    }
}

Socket::~Socket() {
    ::close(descriptor);
}

void Socket::SetOption(int level, int name, int value) {
    if (::setsockopt(descriptor, level, name, &value, sizeof value))
        Fail("setsockopt");
}

void Socket::Connect(int port) {
    // Looked up as a text, its upper bits would be cut off.
    if (port < 0 || port > 0xFFFF)
        Fail("port", EINVAL);
    // Numeric only: no name is looked up, so this doesn't wait for the network.
    const addrinfo hints{.ai_flags = AI_NUMERICHOST | AI_NUMERICSERV, .ai_family = family};
    addrinfo* found = nullptr;
    // The result is a code of getaddrinfo's own, not an errno, so a fixed error stands in for it.
    if (::getaddrinfo(address.c_str(), std::to_string(port).c_str(), &hints, &found))
        Fail("getaddrinfo", EADDRNOTAVAIL);
    const std::unique_ptr<addrinfo, decltype(&::freeaddrinfo)> target(found, &::freeaddrinfo);

    {
        // Starts without waiting, so that Close finds either nothing begun or something to interrupt.
        const std::lock_guard lock(closeMutex);
        if (isClosed)
            Fail("connect", ECONNABORTED);
        // Non-blocking for the start alone; Receive and Send rely on the former flags.
        const int flags = ::fcntl(descriptor, F_GETFL);
        ::fcntl(descriptor, F_SETFL, flags | O_NONBLOCK);
        const int result = ::connect(descriptor, target->ai_addr, target->ai_addrlen);
        // Saved before fcntl can overwrite it.
        const int error = errno;
        ::fcntl(descriptor, F_SETFL, flags);
        if (result && error != EINPROGRESS)
            Fail("connect", error);
    }
    // Outside the lock, or Close couldn't get in to interrupt the wait.
    WaitUntilConnected();

    // Close may have come during the wait; without this check isConnected would be set again after
    // it.
    const std::lock_guard lock(closeMutex);
    if (isClosed)
        Fail("connect", ECONNABORTED);
    isConnected = true;
}

void Socket::WaitUntilConnected() {
    // Becomes ready when the attempt ends, well or badly; SO_ERROR then tells which. There is no
    // time limit.
    pollfd waiting{.fd = descriptor, .events = POLLOUT, .revents = 0};
    if (Retry([&] { return ::poll(&waiting, 1, -1); }) < 0)
        Fail("poll");
    int error = 0;
    socklen_t size = sizeof error;
    ::getsockopt(descriptor, SOL_SOCKET, SO_ERROR, &error, &size);
    if (error)
        Fail("connect", error);
}

std::size_t Socket::Receive(std::span<char> buffer) {
    // An empty buffer can give 0 as well, so 0 means the end only for a buffer with room.
    const ssize_t count = Retry([&] { return ::recv(descriptor, buffer.data(), buffer.size(), 0); });
    if (count < 0) {
        const int error = errno;
        isConnected = false;
        Fail("recv", error);
    }
    return std::size_t(count);
}

void Socket::Send(std::string_view bytes) {
    // The system may take only part of the bytes, so the rest goes round again. Testing at the end
    // lets an empty datagram go out, too.
    do {
        // MSG_NOSIGNAL turns a broken connection into an error instead of a SIGPIPE.
        const ssize_t count = Retry([&] { return ::send(descriptor, bytes.data(), bytes.size(), MSG_NOSIGNAL); });
        if (count < 0) {
            const int error = errno;
            isConnected = false;
            Fail("send", error);
        }
        bytes.remove_prefix(std::size_t(count));
    } while (!bytes.empty());
}

bool Socket::HasUnconfirmedBytes() const {
    // A query that fails counts as nothing outstanding.
    int count = 0;
    return ::ioctl(descriptor, SIOCOUTQ, &count) == 0 && count > 0;
}

void Socket::Close() {
    const std::lock_guard lock(closeMutex);
    isClosed = true;
    isConnected = false;
    ::shutdown(descriptor, SHUT_RDWR); // fails when there is nothing to end
}

// Linux doubles the requested size for its own bookkeeping: 8192 normally reads back as 16384.
int Socket::ReceiveBufferSize() const {
    int value = 0;
    socklen_t size = sizeof value;
    if (::getsockopt(descriptor, SOL_SOCKET, SO_RCVBUF, &value, &size))
        Fail("getsockopt");
    return value;
}

bool Socket::IsAddress(const std::string& text) {
    // Large enough for either family; the parsed value is discarded.
    in6_addr parsed;
    return ::inet_pton(AF_INET, text.c_str(), &parsed) == 1 || ::inet_pton(AF_INET6, text.c_str(), &parsed) == 1;
}
