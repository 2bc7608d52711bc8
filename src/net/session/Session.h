#pragma once

#include "core/containers/LookupFactory.h"
#include "net/catalogue/ProtoObject.h"
#include "net/session/ISerializationStrategy.h"
#include "net/session/RequestQueue.h"
#include "net/session/Subscriptions.h"
#include "net/transport/ICommunicator.h"

#include "engine/timers/NTimer.h"

#include <unordered_map>

struct SessionSettings;

namespace Kavrin::Communication {

class SessionServerClock;

// The client's end of the binary protocol towards one server. By itself it is a connection that ends at the first
// failure. With the session layer the server knows it again after a new connection: it reconnects, and requests are
// kept until they are answered.
//
// Callable from any thread but for subscriptions, Connect with settings and the end of its life; those belong to the
// main thread, where everything is told. It lives as long as somebody holds it or it has a host. Made by MakePtr.
class Session : public std::enable_shared_from_this<Session> {
public:
    enum class SessionEventCode : std::int32_t {
        Connected,
        Disconnected, // for good
        SessionExpired,
        ServerDisconnected, // it connects again
        ServerConnected,
    };
    using SessionEvent = Callback<void(SessionEventCode eventCode, const std::optional<HostInfo>& context)>;
    // The message may be none.
    using OnReceive = Callback<void(int handlerCode, const ProtoObject& message)>;

    // Sessions by server type, made when they are first asked for.
    static Util::BaseLib::LookupFactory<int, Ptr<Session>>& Instance();
    static void ClearSessionFactory();

    Session();

    void Connect(const std::string& hostname, int port, const SessionSettings& settings,
                 Ptr<ISerializationStrategy> serializationStrategy, bool useNagle);
    // Nothing happens when it is connected to that host already.
    void Connect(const HostInfo& hostInfo);
    void Disconnect();

    // With the session layer: the server knows it, also while the connection is down.
    bool IsConnected() const;
    bool HandshakeDone() const;
    bool IsServerConnected() const;
    // Empty when there is none or it is no text.
    std::string SessionID() const;
    std::optional<std::string> CurrentHost() const;
    int CurrentPort() const;

    ICommunicator& GetCommunicator() const { return *communicator; }
    const Ptr<SessionServerClock>& ServerClock() const { return serverClock; }

    // In milliseconds. Below 1: at once.
    int ReconnectInterval() const { return reconnectInterval; }
    void SetReconnectInterval(int value) { reconnectInterval = value; }
    int PingInterval() const { return pingInterval; }
    void SetPingInterval(int value) { pingInterval = value; }
    bool UseSessionLayerLogic() const { return useSessionLayerLogic; }
    void SetUseSessionLayerLogic(bool value) { useSessionLayerLogic = value; }
    const Ptr<ISerializationStrategy>& SerializationStrategy() const { return serializationStrategy; }
    void SetSerializationStrategy(Ptr<ISerializationStrategy> value) { serializationStrategy = std::move(value); }

    // Handlers are sets.
    void SubscribeForSessionEvents(SessionEvent handler);
    void UnubscribeFromSessionEvents(const SessionEvent& handler);

    // A request. The handler, if any, gets the answer. Nothing happens while it isn't connected.
    void Send(int handlerCode, const ProtoObject& proto, OnReceive handler = nullptr);

    // Everything that comes with the code, or at all. The same callback may be subscribed in several places.
    void Subscribe(int handlerCode, OnReceive callback);
    void Unsubscribe(int handlerCode, const OnReceive& theDelegate);
    void SubscribeAll(OnReceive theDelegate);
    void UnsubscribeAll(const OnReceive& theDelegate);
    // As if it had come. The type plays no part.
    void SimulateResponse(int handlerCode, MessageType type, const ProtoObject& proto);

    // While set, broadcasts wait; they are told when it is cleared.
    bool PostponeBroadcasts() const { return postponeBroadcasts; }
    void SetPostponeBroadcasts(bool value);

    const Lifetime& GetLifetime() const { return lifetime; }

private:
    using ITimerInfo = Util::EngineLib::NTimer::ITimerInfo;
    using Subscribers = std::vector<Subscription<OnReceive>>;

    // What the connection tells.
    void ConnectionHandler(EventCode eventCode, const std::any& context, const EventData& data);
    void HandleWithoutSessionLayer(EventCode eventCode, const Ptr<Message>& message);
    void HandleHandshake(EventCode eventCode, const Ptr<Message>& message);
    void HandleWithSessionLayer(EventCode eventCode, const Ptr<Message>& message);
    bool EndsClosing(EventCode eventCode, const Ptr<Message>& message) const;

    void StartSessionHandshake();
    void ProcessSessionHandshakeResponse(const Message& message);
    void ReconnectLater();
    void ConnectAfterInterval();
    void ReconnectCallback();
    void SendSessionKill();
    void AbandonSession();
    void HandleQuit();
    void SetCurrentHost(const std::optional<HostInfo>& value);
    void ClearPostponedBroadcasts();
    void NotifyEventHandlers(SessionEventCode eventCode, const std::optional<HostInfo>& context);

    Ptr<Message> CreateMessage(MessageType type, int handlerCode, bool timeoutEnabled);
    void Send(const Ptr<Message>& message);
    bool SendQueued();
    void SendPing(bool isRequest);
    void RestartPingTimer();
    void SendACK(const Message& message);

    void ReceiveHandler(const Ptr<Message>& message);
    // False when the message is a double, or meant for the session alone.
    bool AcceptWithSessionLayer(const Message& message);
    void ProcessMessage(const Message& message);
    ProtoObject Deserialize(const Message& message) const;
    void NotifyDelegates(int handlerCode, int transactionId, std::uint8_t type, const ProtoObject& proto);
    void DispatchResponse(int handlerCode, const ProtoObject& proto);
    void ProcessPostponedBroacasts();

    static void Add(Subscribers& subscribers, OnReceive callback, StackTrace subscriber);
    static void Remove(Subscribers& subscribers, const OnReceive& callback);

    const Ptr<ICommunicator> communicator;
    std::atomic<int> reconnectInterval = 5000;
    std::atomic<int> pingInterval = 0;
    std::atomic<bool> useSessionLayerLogic = false;
    Ptr<ISerializationStrategy> serializationStrategy;
    Ptr<SessionServerClock> serverClock;
    HandlerList<Subscription<SessionEvent>> sessionEventHandlers;
    std::atomic<int> nextTransactionId = 0;
    RequestQueue queuedMessages;
    Lifetime lifetime;

    // Guards the connection. Taken before all others.
    mutable std::recursive_mutex connectionLock;
    std::optional<std::string> sessionId; // any bytes, maybe none; the server's name for an established session
    std::optional<HostInfo> currentHostInfo;
    std::shared_ptr<Session> keptWhileHosted;
    int connectionId = 0; // of the latest attempt; events of others don't count
    bool isHandshaking = false;
    bool sessionKillSent = false;
    bool mayReconnectAtOnce = true; // the server has said something else than the handshake since the last time
    Ptr<ITimerInfo> reconnectTimer;
    Ptr<ITimerInfo> pingTimer;
    int lastReceivedTransactionID = -1;
    int lastReceivedBroadcastID = 0; // 0: none

    std::mutex transactionDelegatesLock;
    std::unordered_map<int, Subscription<OnReceive>> transactionDelegates;

    // Held while subscribers run: who has unsubscribed isn't called any more.
    std::recursive_mutex handlerCodeDelegatesLock;
    std::unordered_map<int, Subscribers> handlerCodeDelegates;
    std::recursive_mutex subscribeAllLock;
    Subscribers subscribeAllDelegates;

    std::atomic<bool> postponeBroadcasts = false;
    std::recursive_mutex postponedBroadcastsLock;
    std::vector<Ptr<Message>> postponedBroadcastsQueue;
};

} // namespace Kavrin::Communication
