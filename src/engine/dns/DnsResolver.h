#pragma once

#include "platform/base/Callback.h"

#include <string>
#include <vector>

class DnsResolverThread;

// Finds the addresses of hosts without holding up the main thread, and remembers them for a while.
class DnsResolver {
public:
    using IpAddresses = std::vector<std::string>;
    // The sender tells the answers of several lookups apart; a remembered one has none. A failure gives no addresses.
    using ResolveCallback = Callback<void(Ptr<DnsResolverThread> sender, const IpAddresses& addresses, bool success)>;

    // A remembered answer is called back at once, inside the call, which then gives none. Else the callback comes
    // later, on the main thread.
    static Ptr<DnsResolverThread> Resolve(const std::string& hostname, ResolveCallback callback);

    // Usable from every thread. Empty when it isn't remembered.
    static IpAddresses GetFromCache(const std::string& hostname);
    static void AddToCache(const std::string& hostname, IpAddresses addresses);
    static void ClearCache();

    // For how many seconds; a setting of the server's, which the start-up connects. An hour without it.
    static void SetTimeToLive(int (*seconds)());
};

// One lookup, on a thread of its own.
class DnsResolverThread {
public:
    static Ptr<DnsResolverThread> ResolveOnNewThread(const std::string& hostname,
                                                     DnsResolver::ResolveCallback callback);

private:
    static void Run(const Ptr<DnsResolverThread>& self, const std::string& hostname,
                    const DnsResolver::ResolveCallback& callback);
};
