/*
 * Answers host lookups from a shared cache or, when that has nothing, from a detached thread for
 * each lookup. The thread stores what it finds in the cache and hands the callback to the main
 * thread, while a remembered answer is called back on the caller's own thread. A mutex guards the
 * cache, as lookup threads write to it while others read.
 */
#include "engine/dns/DnsResolver.h"

#include "engine/frame/MainThreadInvoker.h"
#include "platform/base/DateTime.h"
#include "platform/base/Log.h"
#include "platform/net/HostNames.h"

#include <atomic>
#include <mutex>
#include <thread>
#include <unordered_map>

using Kavrin::Util::EngineLib::MainThreadInvoker;

namespace {

struct CachedDnsResult {
    DnsResolver::IpAddresses IpAddresses;
    DateTime ResolveTimestamp;
};

struct Cache {
    std::mutex mutex;
    std::unordered_map<std::string, CachedDnsResult> results;
};

Cache& GetCache() {
    // Never destroyed, so that a detached thread still running at exit can go on using it.
    static Cache& cache = *new Cache;
    return cache;
}

// A function instead of a number, so that each check asks for the current setting.
std::atomic<int (*)()> timeToLive{[] { return 3600; }};

} // namespace

Ptr<DnsResolverThread> DnsResolver::Resolve(const std::string& hostname, ResolveCallback callback) {
    const IpAddresses known = GetFromCache(hostname);
    if (known.empty())
        return DnsResolverThread::ResolveOnNewThread(hostname, std::move(callback));
    callback(nullptr, known, true);
    return nullptr;
}

DnsResolver::IpAddresses DnsResolver::GetFromCache(const std::string& hostname) {
    Cache& cache = GetCache();
    const std::lock_guard lock(cache.mutex);
    const auto found = cache.results.find(hostname);
    if (found == cache.results.end())
        return {};
    // With a limit of 3600, an entry 3600 seconds old is still used and one of 3601 is erased. The
    // function runs while the mutex is held, so it must not call back into the cache.
    if ((DateTime::Now() - found->second.ResolveTimestamp).TotalSeconds() > timeToLive.load()()) {
        cache.results.erase(found);
        return {};
    }
    return found->second.IpAddresses;
}

void DnsResolver::AddToCache(const std::string& hostname, IpAddresses addresses) {
    // GetFromCache uses an empty list to say that nothing is known, so an empty list can't be
    // stored as an answer.
    if (addresses.empty())
        return EngineLog::Error("Not provided valid addresses for hostname " + hostname);
    Cache& cache = GetCache();
    const std::lock_guard lock(cache.mutex);
    cache.results[hostname] = {std::move(addresses), DateTime::Now()};
}

void DnsResolver::ClearCache() {
    Cache& cache = GetCache();
    const std::lock_guard lock(cache.mutex);
    cache.results.clear();
}

void DnsResolver::SetTimeToLive(int (*seconds)()) {
    timeToLive = seconds;
}

Ptr<DnsResolverThread> DnsResolverThread::ResolveOnNewThread(const std::string& hostname,
                                                             DnsResolver::ResolveCallback callback) {
    const auto self = MakePtr<DnsResolverThread>();
    // Copies what it needs, as the detached thread can outlive this call and the references passed
    // to it.
    std::thread([=] { Run(self, hostname, callback); }).detach();
    return self;
}

void DnsResolverThread::Run(const Ptr<DnsResolverThread>& self, const std::string& hostname,
                            const DnsResolver::ResolveCallback& callback) {
    DnsResolver::IpAddresses addresses;
    try {
        addresses = LookUpHost(hostname);
        if (!addresses.empty())
            DnsResolver::AddToCache(hostname, addresses);
    } catch (const std::exception&) {
        // The caller is told that there are none.
    }
    // Reached after a failed lookup too, so the caller still gets an answer, with an empty list
    // and false.
    MainThreadInvoker::Invoke([=] { callback(self, addresses, !addresses.empty()); }, false);
}
