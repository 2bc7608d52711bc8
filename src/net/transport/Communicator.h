#pragma once

#include "net/transport/ConnectChannel.h"
#include "net/transport/ICommunicator.h"

#include "engine/dns/DnsResolver.h"
#include "engine/timers/NTimer.h"

namespace Kavrin::Communication {

// Tries all addresses of a host at once, keeps the first that connects, and reads and writes on threads of their own.
class Communicator final : public ICommunicator, public std::enable_shared_from_this<Communicator> {
public:
    static constexpr int RequestTimeoutDefault = 10000;
    static constexpr int ConnectTimeoutDefault = 10000;

    ~Communicator() override;

    HandlerList<CommunicatorEvent>& EventDelegates() override { return eventDelegates; }
    bool IsConnected() const override;

    int RequestTimeoutMillis() const override { return requestTimeoutMillis; }
    void SetRequestTimeoutMillis(int value) override { requestTimeoutMillis = value; }
    int ConnectTimeoutMillis() const override { return connectTimeoutMillis; }
    void SetConnectTimeoutMillis(int value) override { connectTimeoutMillis = value; }
    bool UseNagle() const override { return useNagle; }
    void SetUseNagle(bool value) override { useNagle = value; }
    int ReceiveBufferSize() const { return receiveBufferSize; }
    // Throws while it is connected.
    void SetReceiveBufferSize(int value);

    void Connect(const HostInfo& hostInfo, std::any context) override;
    void Flush() override;
    void Disconnect() override;
    bool IsCurrentHost(const HostInfo& hostData) const override;

    void Send(Ptr<Message> message) override { SendItem(std::move(message)); }
    void Send(std::string rawBytes) override { SendItem(std::move(rawBytes)); }

    int ConnectionTimedOutCount() const override { return connectionTimedOutCount; }
    int ConnectionFailureCount() const override { return connectionFailureCount; }
    int SendFailedCount() const override { return sendFailedCount; }
    int DnsResolveFailedCount() const override { return dnsResolveFailedCount; }

private:
    using ITimerInfo = Util::EngineLib::NTimer::ITimerInfo;

    // Calls the method as long as the communicator is there. Other threads and timers hold nothing else of it.
    template <class... A>
    auto WhileAlive(void (Communicator::*method)(A...));

    void OnDnsResolved(Ptr<DnsResolverThread> job, const DnsResolver::IpAddresses& ipAddresses, bool success);
    void BeginConnect(const DnsResolver::IpAddresses& addresses);
    void ConnectCallback(const Ptr<ConnectChannel>& channel);
    void UseConnection(const ConnectChannel& channel);
    void AbandonPendingConnects();
    void OnConnectionTimeout();

    void SendItem(EventData item);
    void StartRequestTimer();
    void RequestTimeoutHandler();
    void ReceiveEventHandler(EventCode eventCode, const Ptr<SocketInfo>& info, const EventData& data);
    void SendEventHandler(EventCode eventCode, const Ptr<SocketInfo>& info, const EventData& data);
    void CloseConnection();

    void NotifyDelegates(EventCode code, const Ptr<SocketInfo>& info, EventData data = {});
    static void CallDelegates(const HandlerList<CommunicatorEvent>& delegates, EventCode code, const SocketInfo& info,
                              const EventData& data);

    HandlerList<CommunicatorEvent> eventDelegates;
    std::atomic<int> requestTimeoutMillis = RequestTimeoutDefault;
    std::atomic<int> connectTimeoutMillis = ConnectTimeoutDefault;
    std::atomic<bool> useNagle = true;
    std::atomic<int> receiveBufferSize = 8192;
    std::atomic<int> connectionTimedOutCount = 0;
    std::atomic<int> connectionFailureCount = 0;
    std::atomic<int> sendFailedCount = 0;
    std::atomic<int> dnsResolveFailedCount = 0;

    // Guards everything below. The locks of attempts, channels, timers and of the invoker are taken inside it.
    mutable std::recursive_mutex connectionLock;
    Ptr<SocketInfo> socketInfo; // of what it is connected or connecting to; none when idle
    Ptr<Socket> socket;         // none until an attempt has won
    Ptr<ReceiveChannel> receiveChannel;
    Ptr<SendChannel> sendChannel;
    std::vector<Ptr<ConnectChannel>> connectChannels; // the attempts that haven't reported
    Ptr<DnsResolverThread> dnsResolveJob;
    Ptr<ITimerInfo> connectTimer;
    Ptr<ITimerInfo> requestTimer;
};

} // namespace Kavrin::Communication
