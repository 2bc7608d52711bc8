/*
 * Leads a connection from the host name to running channels and reports what happens to the
 * delegates through the main thread invoker. Connect starts a lookup, OnDnsResolved an attempt for
 * each address, and the first to succeed in ConnectCallback becomes the connection in
 * UseConnection. Lookups, attempts, channels and timers call back through weak references and take
 * connectionLock, which is recursive because these methods call each other. Each Connect makes a
 * new SocketInfo, and comparing its pointer tells reports of the current connection from those of
 * earlier ones.
 */
#include "net/transport/Communicator.h"

#include "core/logger/NLog.h"
#include "engine/frame/MainThreadInvoker.h"
#include "platform/base/Log.h"

#include <system_error>
#include <thread>

using Kavrin::Util::EngineLib::MainThreadInvoker;
using Kavrin::Util::EngineLib::NTimer;

namespace Kavrin::Communication {

// The callback holds only a weak reference, so a pending timer or thread doesn't keep the
// communicator alive. During a call the locked pointer does.
template <class... A>
auto Communicator::WhileAlive(void (Communicator::*method)(A...)) {
    return [self = weak_from_this(), method](A... arguments) {
        if (const std::shared_ptr<Communicator> communicator = self.lock())
            (communicator.get()->*method)(std::forward<A>(arguments)...);
    };
}

// Works here because Disconnect notifies nobody: shared_from_this in NotifyDelegates would throw
// in a destructor.
Communicator::~Communicator() {
    Disconnect();
}

bool Communicator::IsConnected() const {
    const std::lock_guard lock(connectionLock);
    return socket && socket->IsConnected();
}

// The value is read when BeginConnect creates sockets, so a change doesn't reach sockets that
// exist already.
void Communicator::SetReceiveBufferSize(int value) {
    if (IsConnected())
        throw InvalidOperationException("You must set ReceiveBufferSize before calling Connect");
    receiveBufferSize = value;
}

bool Communicator::IsCurrentHost(const HostInfo& hostData) const {
    const std::lock_guard lock(connectionLock);
    // False while it is still connecting, as there is no socket before an attempt has won.
    return socket && socketInfo->HostInfo.Hostname == hostData.Hostname && socketInfo->HostInfo.Port == hostData.Port;
}

void Communicator::Connect(const HostInfo& hostInfo, std::any context) {
    // Held to the end, so that an attempt reporting from another thread waits until connectTimer
    // is set and UseConnection can stop it.
    const std::lock_guard lock(connectionLock);
    Disconnect();
    const auto info = socketInfo = MakePtr<SocketInfo>(hostInfo, std::move(context));
    // Forgets an earlier lookup, whose late result then counts as obsolete. An answer handled
    // inside Resolve is compared with this null, too, as the assignment comes only afterwards.
    dnsResolveJob = nullptr;
    try {
        // A remembered answer is handled before this returns.
        dnsResolveJob = DnsResolver::Resolve(hostInfo.Hostname, Bind(WhileAlive(&Communicator::OnDnsResolved)));
        // Dividing by 1000.0 keeps fractions: 2500 ms become 2.5 seconds.
        connectTimer =
            NTimer::Start(connectTimeoutMillis / 1000.0, Bind(WhileAlive(&Communicator::OnConnectionTimeout)));
    } catch (const std::system_error& error) {
        EngineLog::Error("Error looking up " + info->ToString() + ": " + error.what());
        NotifyDelegates(EventCode::ConnectFailed, info);
    }
}

void Communicator::OnDnsResolved(Ptr<DnsResolverThread> job, const DnsResolver::IpAddresses& ipAddresses,
                                 bool success) {
    const std::lock_guard lock(connectionLock);
    if (job != dnsResolveJob)
        return EngineLog::Error("Obsolete DNS resolve");
    dnsResolveJob = nullptr;
    // Disconnect leaves dnsResolveJob as it is, so a lookup that ends after it passes the check
    // above and stops here.
    if (!socketInfo)
        return;
    if (success && !ipAddresses.empty())
        return BeginConnect(ipAddresses);
    ++dnsResolveFailedCount;
    NotifyDelegates(EventCode::ConnectFailed, socketInfo);
}

void Communicator::BeginConnect(const DnsResolver::IpAddresses& addresses) {
    const Socket::Protocol protocol = socketInfo->HostInfo.Protocol;
    const bool isSupported = protocol == Socket::Protocol::Tcp || protocol == Socket::Protocol::Udp;
    // An unsupported protocol leaves no addresses to try and thus ends in ConnectFailed below.
    for (const std::string& address : isSupported ? addresses : DnsResolver::IpAddresses()) {
        try {
            const auto attemptSocket = MakePtr<Socket>(
                address,
                Socket::Options{.protocol = protocol, .useNagle = useNagle, .receiveBufferSize = receiveBufferSize});
            const auto settle = WhileAlive(&Communicator::ConnectCallback);
            const auto attempt = MakePtr<ConnectChannel>(attemptSocket, socketInfo, settle, settle);
            // The attempt can finish before it is listed, but its report waits for connectionLock,
            // which the caller holds, and so finds it in the list. If starting throws, it is never
            // listed.
            attempt->SetWorking(true);
            connectChannels.push_back(attempt);
        } catch (const std::system_error&) {
            // Others may do.
        }
    }
    if (connectChannels.empty())
        NotifyDelegates(EventCode::ConnectFailed, socketInfo);
}

// Serves success and failure alike; the state of the socket tells which it was.
void Communicator::ConnectCallback(const Ptr<ConnectChannel>& channel) {
    const std::lock_guard lock(connectionLock);
    std::erase(connectChannels, channel);
    // Too late: another address was faster, or something else is wanted by now.
    if (socket || channel->GetSocketInfo() != socketInfo)
        return channel->GetSocket()->Close();
    if (channel->GetSocket()->IsConnected()) {
        try {
            return UseConnection(*channel);
        } catch (const std::system_error&) {
            // A thread of the channels couldn't be started. The half-made connection is undone and
            // counts as a failed attempt, while the other addresses may still win.
            CloseConnection();
        }
    }
    ++connectionFailureCount;
    // One event for all addresses: if two of three fail, the count rises by 2 and nothing is
    // reported while the third is pending.
    if (connectChannels.empty())
        NotifyDelegates(EventCode::ConnectFailed, socketInfo);
}

void Communicator::UseConnection(const ConnectChannel& channel) {
    socket = channel.GetSocket();
    socketInfo->IPAddress = channel.IPAddress();
    receiveChannel = MakePtr<ReceiveChannel>(socket, socketInfo, WhileAlive(&Communicator::ReceiveEventHandler));
    sendChannel = MakePtr<SendChannel>(socket, socketInfo, WhileAlive(&Communicator::SendEventHandler));
    // Starting a thread can throw. The timer and the other attempts are given up only after both
    // run, so that ConnectCallback can still fall back on them.
    receiveChannel->SetWorking(true);
    sendChannel->SetWorking(true);

    NTimer::TerminateAndClear(connectTimer, false);
    AbandonPendingConnects();
    NotifyDelegates(EventCode::ConnectFinished, socketInfo);
}

void Communicator::AbandonPendingConnects() {
    // The member is emptied before the loop: the recursive lock wouldn't keep a ConnectCallback on
    // this thread from erasing in the list being walked.
    for (const Ptr<ConnectChannel>& attempt : std::exchange(connectChannels, {}))
        attempt->OnFailed();
}

void Communicator::OnConnectionTimeout() {
    const std::lock_guard lock(connectionLock);
    // Another thread may have stopped the timer at the last moment.
    if (!std::exchange(connectTimer, nullptr))
        return;
    AbandonPendingConnects();
    // Counted once for the whole Connect, however many attempts were pending.
    ++connectionTimedOutCount;
    NotifyDelegates(EventCode::ConnectFailed, socketInfo);
}

void Communicator::SendItem(EventData item) {
    const std::lock_guard lock(connectionLock);
    // Without a connection, also while one is being made, the item is dropped without an event.
    if (sendChannel)
        sendChannel->Send(std::move(item));
}

// There is one timer for the connection, not one for each request; starting it again grants the
// full time anew.
void Communicator::StartRequestTimer() {
    NTimer::TerminateAndClear(requestTimer, false);
    requestTimer = NTimer::Start(requestTimeoutMillis / 1000.0, Bind(WhileAlive(&Communicator::RequestTimeoutHandler)));
}

void Communicator::RequestTimeoutHandler() {
    const std::lock_guard lock(connectionLock);
    // The timer may have been stopped while this call waited for the lock; its pointer is null
    // then, and the connection stays.
    if (!std::exchange(requestTimer, nullptr) || !IsConnected())
        return;
    // Disconnect clears socketInfo, but the event still needs it.
    const Ptr<SocketInfo> info = socketInfo;
    Disconnect();
    NotifyDelegates(EventCode::DisconnectedTimeout, info);
}

void Communicator::ReceiveEventHandler(EventCode eventCode, const Ptr<SocketInfo>& info, const EventData& data) {
    {
        const std::lock_guard lock(connectionLock);
        const bool isCurrent = info == socketInfo;
        if (eventCode == EventCode::Receiving) {
            // Stopped by a whole frame: who falls silent within one is given up, also when nothing was asked.
            if (isCurrent)
                StartRequestTimer();
            return;
        }
        if (eventCode == EventCode::ReceiveFinished) {
            info->HasReceivedSinceWrite = true;
            if (isCurrent)
                NTimer::TerminateAndClear(requestTimer, false);
        } else if (isCurrent) {
            // What remains is Disconnected or ReceiveFailed, either of which ends the connection.
            // Reports of an earlier one must not close the current one.
            Disconnect();
        }
    }
    // Outside the lock, and with the channel's own info, as socketInfo may be null or belong to
    // another connection by now.
    NotifyDelegates(eventCode, info, data);
}

void Communicator::SendEventHandler(EventCode eventCode, const Ptr<SocketInfo>& info, const EventData& data) {
    {
        const std::lock_guard lock(connectionLock);
        const bool isCurrent = info == socketInfo;
        if (eventCode == EventCode::SendFailed) {
            ++sendFailedCount;
            if (isCurrent)
                Disconnect();
        }
        const auto* message = std::get_if<Ptr<Message>>(&data);
        // The answer can be here before the report of the writing.
        if (eventCode == EventCode::SendFinished && isCurrent && message && (*message)->TimeoutEnabled &&
            !info->HasReceivedSinceWrite && !(requestTimer && requestTimer->IsAlive()))
            StartRequestTimer();
    }
    NotifyDelegates(eventCode, info, data);
}

// Blocks the caller for about a second at most, until the queue is written and the socket has no
// unconfirmed bytes. Without a connection it returns at once.
void Communicator::Flush() {
    Ptr<SendChannel> channel;
    Ptr<Socket> used;
    {
        // Not held while it waits: the channel needs it, too.
        const std::lock_guard lock(connectionLock);
        // Both are set and cleared under the lock, so a channel here comes with its socket. The
        // copies stay valid if another thread disconnects during the wait.
        channel = sendChannel;
        used = socket;
    }
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(1);
    while (channel && used->IsConnected() && (channel->IsBusy() || used->HasUnconfirmedBytes()) &&
           std::chrono::steady_clock::now() < end)
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
}

// Raises no event itself; callers that have to report the end do so afterwards. An empty
// socketInfo means idle and makes repeated calls harmless.
void Communicator::Disconnect() {
    const std::lock_guard lock(connectionLock);
    if (!socketInfo)
        return;
    CloseConnection();
    AbandonPendingConnects();
    socketInfo = nullptr;
    NTimer::TerminateAndClear(connectTimer, false);
    NTimer::TerminateAndClear(requestTimer, false);
}

// Leaves socketInfo and the pending attempts alone, so that ConnectCallback can undo one
// connection and go on with the other addresses.
void Communicator::CloseConnection() {
    // Stopped first, so that they don't report the end.
    if (receiveChannel)
        receiveChannel->SetWorking(false);
    if (sendChannel)
        sendChannel->SetWorking(false);
    if (socket)
        socket->Close();
    receiveChannel = nullptr;
    sendChannel = nullptr;
    socket = nullptr;
}

void Communicator::NotifyDelegates(EventCode code, const Ptr<SocketInfo>& info, EventData data) {
    // Events without data of their own carry the host they concern.
    if (std::holds_alternative<std::monostate>(data))
        data = info->HostInfo;
    if (eventDelegates.IsEmpty())
        return;
    MainThreadInvoker::Invoke(
        [self = shared_from_this(), code, info, data = std::move(data)] {
            CallDelegates(self->eventDelegates, code, *info, data);
        },
        false);
}

void Communicator::CallDelegates(const HandlerList<CommunicatorEvent>& delegates, EventCode code,
                                 const SocketInfo& info, const EventData& data) {
    // An exception from a delegate ends here and is logged with the event, so it doesn't reach the
    // invoker.
    try {
        delegates.ForEach([&](const CommunicatorEvent& handler) { handler(code, info.Context, data); });
    } catch (...) {
        NLog::CurrentFatalError("Error during Communicator.NotifyDelagates; eventCode = " + ToString(code) +
                                ", socketInfo: " + info.ToString() + ", data = " + ToString(data));
    }
}

} // namespace Kavrin::Communication
