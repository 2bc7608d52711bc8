/*
 * Resolves a host name with the system's resolver and returns the results as numeric text, in the
 * resolver's order.
 */
#include "platform/net/HostNames.h"

#include "platform/base/Exception.h"

#include <netdb.h>
#include <sys/socket.h>

std::vector<std::string> LookUpHost(const std::string& name) {
    // Naming one socket type keeps an address from being listed once for each type.
    const addrinfo hints{.ai_flags = AI_ADDRCONFIG, .ai_family = AF_UNSPEC, .ai_socktype = SOCK_STREAM};
    addrinfo* found = nullptr;
    if (const int error = getaddrinfo(name.c_str(), nullptr, &hints, &found))
        throw IOException("Looking up " + name + ": " + gai_strerror(error));
    std::vector<std::string> addresses;
    for (const addrinfo* one = found; one; one = one->ai_next) {
        char text[NI_MAXHOST];
        // NI_NUMERICHOST prevents a reverse lookup; an entry that can't be written as text is left
        // out.
        if (getnameinfo(one->ai_addr, one->ai_addrlen, text, sizeof text, nullptr, 0, NI_NUMERICHOST) == 0)
            addresses.emplace_back(text);
    }
    freeaddrinfo(found);
    return addresses;
}
