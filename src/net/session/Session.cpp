/*
 * Keeps a client's connection to one server and turns its events into calls on the main thread.
 * Communicator events enter through ConnectionHandler, which routes them by state to the closing,
 * plain, handshake or session layer path; incoming messages then run through ReceiveHandler and
 * ProcessMessage to the subscribers. With the session layer, outgoing requests wait in
 * queuedMessages and leave one by one, each finished send starting the next. The connection state
 * is shared under connectionLock, which is recursive because these methods call one another while
 * holding it.
 */
#include "net/session/Session.h"

#include "core/injection/InjectionMapper.h"
#include "engine/frame/MainThreadInvoker.h"
#include "engine/frame/NEngineEvents.h"
#include "net/session/HandlerCode.h"
#include "net/session/SessionServerClock.h"
#include "net/transport/Communicator.h"
#include "net/transport/ProtocolParser.h"
#include "platform/base/Utf8.h"
#include "net/settings/SessionSettings.h"

using Kavrin::Util::EngineLib::MainThreadInvoker;
using Kavrin::Util::EngineLib::NEngineEvents;
using Kavrin::Util::EngineLib::NTimer;
using Kavrin::Util::InjectionMapping::InjectionMapper;

namespace Kavrin::Communication {

namespace {

const NLogger Logger("Session");

// These travel in the HandlerCode field of a PING message and tell the two directions apart.
constexpr int PingRequest = 0;
constexpr int PingReply = 1;

// The byte also holds the encryption type, which ProcessSessionHandshakeResponse unpacks from the
// same field, so it has to be unpacked before it is compared with a MessageType.
MessageType TypeOf(const Message& message) {
    return ProtocolParser::UnpackMessageType(message.MessageType);
}

} // namespace

Util::BaseLib::LookupFactory<int, Ptr<Session>>& Session::Instance() {
    // Allocated and never deleted, so that no static destructor takes the sessions away while
    // other code still uses them at exit.
    static auto& sharedSessionFactory = *new Util::BaseLib::LookupFactory<int, Ptr<Session>>;
    return sharedSessionFactory;
}

// Drops only the factory's references. A session that still has a host lives on through
// keptWhileHosted.
void Session::ClearSessionFactory() {
    Instance() = Util::BaseLib::LookupFactory<int, Ptr<Session>>();
}

Session::Session() : communicator(MakePtr<Communicator>()) {
    NEngineEvents::ApplicationQuit().Subscribe(Bind<&Session::HandleQuit>(this));
}

// Connecting

void Session::Connect(const std::string& hostname, int port, const SessionSettings& settings,
                      Ptr<ISerializationStrategy> strategy, bool useNagle) {
    // The settings are stored before the connection is made, because Connect(HostInfo) reads
    // useSessionLayerLogic to decide whether a handshake follows.
    useSessionLayerLogic = settings.UseSessionLayerLogic;
    communicator->SetConnectTimeoutMillis(settings.ConnectTimeout);
    communicator->SetRequestTimeoutMillis(settings.RequestTimeout);
    communicator->SetUseNagle(useNagle);
    pingInterval = settings.PingInterval;
    reconnectInterval = settings.ReconnectInterval;
    serializationStrategy = std::move(strategy);

    // The old clock is taken out of the member first, so ServerClock() no longer hands it out
    // while it is being terminated.
    if (const auto oldClock = std::exchange(serverClock, nullptr))
        oldClock->Terminate();
    if (settings.SynchronizeTime)
        serverClock =
            InjectionMapper::Instantiate<SessionServerClock, Session&, const SessionSettings&>(*this, settings);

    // A connection asked for by the caller starts with a fresh right to one immediate reconnect.
    mayReconnectAtOnce = true;
    Connect({.Hostname = hostname, .Port = port});
}

void Session::Connect(const HostInfo& hostInfo) {
    const std::lock_guard lock(connectionLock);
    // Also ends an attempt to connect.
    if (!communicator->IsCurrentHost(hostInfo))
        communicator->Disconnect();
    if (communicator->IsConnected())
        return;
    // Either timer may be left from the previous connection. A reconnect timer that stayed would
    // start another attempt later, a ping timer would send into the new handshake.
    NTimer::TerminateAndClear(pingTimer, false);
    NTimer::TerminateAndClear(reconnectTimer, false);
    // Every reconnect passes here, so the handler is removed before it is added; otherwise each
    // event would be handled once for every attempt made so far.
    communicator->EventDelegates().Remove(Bind<&Session::ConnectionHandler>(this));
    communicator->EventDelegates().Add(Bind<&Session::ConnectionHandler>(this));
    // hostInfo may refer to currentHostInfo itself, as in a reconnect. The parameter is a new
    // optional made from it, so the assignment reads from a copy.
    SetCurrentHost(hostInfo);
    // Each new connection has its own handshake, even when sessionId is already known.
    isHandshaking = useSessionLayerLogic;
    sessionKillSent = false;
    // The raised number comes back as the context of this attempt's events, and ConnectionHandler
    // compares it.
    communicator->Connect(*currentHostInfo, ++connectionId);
}

void Session::HandleQuit() {
    Disconnect();
    communicator->Flush(); // no frame follows in which it could be told to have said farewell
}

// An established session only sends its farewell here and stays as it is until ConnectionHandler
// sees that message sent or the connection fail. In all other cases there is nobody to say
// farewell to, and the session ends before this returns.
void Session::Disconnect() {
    const std::lock_guard lock(connectionLock);
    if (useSessionLayerLogic && communicator->IsConnected() && HandshakeDone())
        return SendSessionKill();
    communicator->Flush();
    AbandonSession();
}

void Session::SendSessionKill() {
    // A reconnect that is still pending must not revive a session that is being ended.
    NTimer::TerminateAndClear(reconnectTimer, false);
    sessionKillSent = true;
    communicator->Send(CreateMessage(MessageType::SessionKill, 0, true));
}

// Ends the session for good and forgets all that belongs to it: waiting answer handlers are
// dropped without being called, and unsent requests and postponed broadcasts are lost. The next
// connection starts with a handshake for a new id.
void Session::AbandonSession() {
    {
        // Released before connectionLock is taken. Send(int, ...) takes the two in the opposite
        // order, so holding both here could deadlock.
        const std::lock_guard lock(transactionDelegatesLock);
        transactionDelegates.clear();
    }
    const std::lock_guard lock(connectionLock);
    // Removed before disconnecting, so that what the communicator reports about it doesn't come
    // back into this session.
    communicator->EventDelegates().Remove(Bind<&Session::ConnectionHandler>(this));
    communicator->Disconnect();
    NTimer::TerminateAndClear(pingTimer, false);
    NTimer::TerminateAndClear(reconnectTimer, false);
    // Copied because SetCurrentHost clears the member, while the handlers are still told which
    // host it was.
    const std::optional<HostInfo> lastHost = currentHostInfo;
    sessionId = std::nullopt;
    sessionKillSent = false;
    SetCurrentHost(std::nullopt);
    queuedMessages.Clear();
    ClearPostponedBroadcasts();
    lastReceivedBroadcastID = 0;
    NotifyEventHandlers(SessionEventCode::Disconnected, lastHost);
}

// Having a host makes the session own itself, so it needs a shared_ptr to exist already and can't
// be called from the constructor. When the host goes, the reference moves into an empty call on
// the main thread and is released there, not under the feet of the caller.
void Session::SetCurrentHost(const std::optional<HostInfo>& value) {
    currentHostInfo = value;
    if (value)
        keptWhileHosted = shared_from_this();
    else if (keptWhileHosted) // its own methods may be running
        MainThreadInvoker::Invoke([kept = std::exchange(keptWhileHosted, nullptr)] {}, false);
}

// The state

bool Session::IsConnected() const {
    // The session id outlasts a broken connection, so with the session layer this stays true while
    // reconnecting, and requests made meanwhile are queued.
    return useSessionLayerLogic ? HandshakeDone() : IsServerConnected();
}

bool Session::HandshakeDone() const {
    const std::lock_guard lock(connectionLock);
    return sessionId.has_value();
}

bool Session::IsServerConnected() const {
    const std::lock_guard lock(connectionLock);
    return communicator->IsConnected();
}

std::string Session::SessionID() const {
    const std::lock_guard lock(connectionLock);
    std::string text = sessionId.value_or("");
    ReplaceInvalidUtf8(text);
    // The id may hold any bytes. If the replacement altered something, the text no longer equals
    // the id and an empty string is returned; a missing id never equals a string and ends the same
    // way.
    return text == sessionId ? text : "";
}

std::optional<std::string> Session::CurrentHost() const {
    const std::lock_guard lock(connectionLock);
    return currentHostInfo ? std::optional(currentHostInfo->Hostname) : std::nullopt;
}

int Session::CurrentPort() const {
    const std::lock_guard lock(connectionLock);
    return currentHostInfo ? currentHostInfo->Port : 0;
}

// What the connection tells

void Session::ConnectionHandler(EventCode eventCode, const std::any& context, const EventData& data) {
    const std::lock_guard lock(connectionLock);
    // Drops late events of earlier attempts: when attempt 3 fails after attempt 4 has begun,
    // context is 3 and connectionId 4. Without this, the old failure would tear down the new
    // connection.
    if (!currentHostInfo || std::any_cast<int>(context) != connectionId)
        return;
    const auto* const item = std::get_if<Ptr<Message>>(&data);
    // Events that carry no message leave this null, so the handlers below check it where it may be
    // missing.
    const Ptr<Message> message = item ? *item : nullptr;
    if (EndsClosing(eventCode, message))
        AbandonSession();
    else if (!useSessionLayerLogic)
        HandleWithoutSessionLayer(eventCode, message);
    else if (isHandshaking)
        HandleHandshake(eventCode, message);
    else
        HandleWithSessionLayer(eventCode, message);
}

// A session that was told to end does so, however the farewell went.
bool Session::EndsClosing(EventCode eventCode, const Ptr<Message>& message) const {
    if (!sessionKillSent)
        return false;
    // Other messages may still finish before the farewell, and they don't end the session.
    if (eventCode == EventCode::SendFinished)
        return message && TypeOf(*message) == MessageType::SessionKill;
    return eventCode != EventCode::ReceiveFinished && eventCode != EventCode::ConnectFinished;
}

void Session::HandleWithoutSessionLayer(EventCode eventCode, const Ptr<Message>& message) {
    switch (eventCode) {
    case EventCode::ConnectFinished:
        return NotifyEventHandlers(SessionEventCode::Connected, currentHostInfo);
    case EventCode::ReceiveFinished:
        return ReceiveHandler(message);
    case EventCode::SendFinished:
    case EventCode::Receiving:
        return;
    case EventCode::ConnectFailed:
    case EventCode::SendFailed:
    case EventCode::ReceiveFailed:
    case EventCode::Disconnected:
    case EventCode::DisconnectedTimeout:
        // Without the session layer the server couldn't recognise the client again, so any failure
        // is final and no reconnect is tried.
        return AbandonSession();
    }
}

void Session::HandleHandshake(EventCode eventCode, const Ptr<Message>& message) {
    switch (eventCode) {
    case EventCode::ConnectFinished:
        return StartSessionHandshake();
    case EventCode::ReceiveFinished:
        if (message && !sessionKillSent)
            ProcessSessionHandshakeResponse(*message);
        return;
    case EventCode::SendFinished:
    case EventCode::Receiving:
        return;
    case EventCode::ConnectFailed:
    case EventCode::SendFailed:
    case EventCode::ReceiveFailed:
        return ReconnectLater();
    case EventCode::Disconnected:
        return AbandonSession();
    case EventCode::DisconnectedTimeout:
        // A timeout during the handshake leads to a new attempt at once, whereas a plain
        // disconnect above is taken as a refusal and ends the session.
        return Connect(*currentHostInfo);
    }
}

void Session::HandleWithSessionLayer(EventCode eventCode, const Ptr<Message>& message) {
    switch (eventCode) {
    case EventCode::SendFinished:
        SendQueued();
        return;
    case EventCode::ReceiveFinished:
        // Answers to the handshake go to HandleHandshake and don't come here, so only a message
        // after it restores the right to reconnect at once.
        mayReconnectAtOnce = true;
        return ReceiveHandler(message);
    case EventCode::ConnectFinished: // comes while handshaking
    case EventCode::Receiving:
        return;
    case EventCode::SendFailed:
        // SendQueued has already removed requests that need no acknowledgement, so a failed one
        // has to be put back or it would be lost. Pings and acknowledgements are not kept, as they
        // mean nothing on a later connection.
        if (message && TypeOf(*message) == MessageType::Request)
            queuedMessages.Enqueue(message);
        [[fallthrough]];
    case EventCode::ReceiveFailed:
    case EventCode::ConnectFailed:
        queuedMessages.Rewind();
        return ReconnectLater();
    case EventCode::Disconnected:
    case EventCode::DisconnectedTimeout:
        queuedMessages.Rewind();
        NotifyEventHandlers(SessionEventCode::ServerDisconnected, currentHostInfo);
        // A server that only answers handshakes isn't asked again and again.
        return std::exchange(mayReconnectAtOnce, false) ? Connect(*currentHostInfo) : ConnectAfterInterval();
    }
}

// The session layer's handshake. A new session asks for an id, a known one shows its own.

void Session::StartSessionHandshake() {
    const Ptr<Message> message = CreateMessage(MessageType::Handshake, 0, true);
    message->Payload = sessionId;
    communicator->Send(message);
}

void Session::ProcessSessionHandshakeResponse(const Message& message) {
    if (ProtocolParser::UnpackEncryptionType(message.MessageType) != EncryptionType::NoEncryption) {
        // AbandonSession clears the host, so it is saved and set again; ReconnectCallback does
        // nothing without one. The next attempt then asks for a new id.
        const std::optional<HostInfo> host = currentHostInfo;
        AbandonSession();
        SetCurrentHost(host);
        return ConnectAfterInterval();
    }
    // The server must repeat the id it was shown. Any other answer, also one without payload,
    // means it no longer knows the session; handlers hear SessionExpired and then Disconnected.
    if (sessionId && sessionId != message.Payload) {
        NotifyEventHandlers(SessionEventCode::SessionExpired, std::nullopt);
        return AbandonSession();
    }
    // Told only for a first id. A reconnect that keeps its id gives ServerConnected alone.
    if (!sessionId)
        NotifyEventHandlers(SessionEventCode::Connected, currentHostInfo);
    sessionId = message.Payload;
    isHandshaking = false;
    NotifyEventHandlers(SessionEventCode::ServerConnected, currentHostInfo);
    // Something has to be sent to get the exchange going: what the server sends back reaches
    // AcceptWithSessionLayer, which starts the ping timer. A queued request serves as well as a
    // ping.
    if (!SendQueued())
        SendPing(true);
}

void Session::ReconnectLater() {
    communicator->Disconnect();
    NTimer::TerminateAndClear(pingTimer, false);
    NotifyEventHandlers(SessionEventCode::ServerDisconnected, currentHostInfo);
    ConnectAfterInterval();
}

// Needs a current host. The interval is in milliseconds and the timer takes seconds, so 5000
// becomes 5.0.
void Session::ConnectAfterInterval() {
    if (reconnectInterval < 1)
        return Connect(*currentHostInfo);
    NTimer::TerminateAndClear(reconnectTimer, false);
    reconnectTimer = NTimer::Start(reconnectInterval / 1000.0, Bind<&Session::ReconnectCallback>(this));
}

void Session::ReconnectCallback() {
    const std::lock_guard lock(connectionLock);
    // By the time the timer fires, the session may have been abandoned or connected in another
    // way.
    if (currentHostInfo && !communicator->IsConnected())
        Connect(*currentHostInfo);
}

// Session events

void Session::SubscribeForSessionEvents(SessionEvent handler) {
    const StackTrace subscriber = TraceSubscriber();
    if (!sessionEventHandlers.Contains({handler, {}}))
        sessionEventHandlers.Add({std::move(handler), subscriber});
}

void Session::UnubscribeFromSessionEvents(const SessionEvent& handler) {
    sessionEventHandlers.Remove({handler, {}});
}

void Session::NotifyEventHandlers(SessionEventCode eventCode, const std::optional<HostInfo>& context) {
    // An event that occurs while nobody is subscribed is not kept for those who subscribe later.
    if (sessionEventHandlers.IsEmpty())
        return;
    // Holding self keeps the session alive until the call has run, even if it was abandoned
    // meanwhile.
    MainThreadInvoker::Invoke([self = shared_from_this(), eventCode, context] {
        self->sessionEventHandlers.ForEach([&](const Subscription<SessionEvent>& subscription) {
            subscription.Call("Exception caught in a SessionEvent handler.", eventCode, context);
        });
    });
}

// Sending

Ptr<Message> Session::CreateMessage(MessageType type, int handlerCode, bool timeoutEnabled) {
    // All messages made here draw from one counter, handshakes and pings included, and it goes on
    // across sessions. It starts at 0, and lastReceivedTransactionID at -1, so an answer to the
    // very first id is still accepted.
    return MakePtr<Message>(Message{.MessageType = std::uint8_t(type),
                                    .TransactionId = nextTransactionId++,
                                    .HandlerCode = handlerCode,
                                    .TimeoutEnabled = timeoutEnabled});
}

void Session::Send(int handlerCode, const ProtoObject& proto, OnReceive handler) {
    if (!IsConnected())
        return;
    std::optional<std::string> payload;
    // An empty proto is sent as a request without payload; one that can't be serialized cancels
    // the request, and its handler isn't called.
    if (proto && !(payload = serializationStrategy->Serialize(proto)))
        return;

    // Requests of several threads leave in the order of their ids.
    const std::lock_guard connection(connectionLock);
    const Ptr<Message> message = CreateMessage(MessageType::Request, handlerCode, bool(handler));
    message->Payload = std::move(payload);
    if (handler) {
        const StackTrace sender = TraceSubscriber();
        const std::lock_guard lock(transactionDelegatesLock);
        // Registered before the message is sent, so that a quick answer finds its handler.
        transactionDelegates[message->TransactionId] = {std::move(handler), sender};
    }
    Send(message);
}

void Session::Send(const Ptr<Message>& message) {
    const std::lock_guard lock(connectionLock);
    const bool isQueued = useSessionLayerLogic && TypeOf(*message) == MessageType::Request;
    if (isQueued)
        queuedMessages.Enqueue(message);
    // A queued request stays for the end of the next handshake. Anything else is dropped here.
    if (!communicator->IsConnected())
        return;
    if (!isQueued)
        communicator->Send(message);
    else if (!isHandshaking) // else the server would take it for a part of the handshake
        SendQueued();
}

bool Session::SendQueued() {
    const std::lock_guard lock(connectionLock);
    const Ptr<Message> message = communicator->IsConnected() ? queuedMessages.Next() : nullptr;
    if (!message)
        return false;
    // Requests that need an acknowledgement stay in the queue until AcceptWithSessionLayer sees an
    // answer with their id, so they can be sent again after a broken connection. The others leave
    // it as soon as they are handed over.
    if (!HandlerCode::RequiresAck(message->HandlerCode))
        queuedMessages.Remove(message->TransactionId);
    communicator->Send(message);
    return true;
}

void Session::SendPing(bool isRequest) {
    Send(CreateMessage(MessageType::PING, isRequest ? PingRequest : PingReply, isRequest));
}

void Session::SendACK(const Message& message) {
    // Bears the id and code of the message it confirms, so it is built by hand and doesn't use up
    // an id of its own as CreateMessage would.
    Send(MakePtr<Message>(Message{.MessageType = std::uint8_t(MessageType::Ack),
                                  .TransactionId = message.TransactionId,
                                  .HandlerCode = message.HandlerCode,
                                  .TimeoutEnabled = false}));
}

// Receiving

void Session::ReceiveHandler(const Ptr<Message>& message) {
    try {
        // Comes before the postponing, so pings and doubles never reach the postponed queue, and a
        // postponed broadcast has been acknowledged before it is processed.
        if (useSessionLayerLogic && !AcceptWithSessionLayer(*message))
            return;
        if (TypeOf(*message) == MessageType::Broadcast && postponeBroadcasts) {
            const std::lock_guard lock(postponedBroadcastsLock);
            postponedBroadcastsQueue.push_back(message);
        } else {
            ProcessMessage(*message);
        }
    } catch (...) {
        throw Exception("Error in Session.ReceiveHandler", std::current_exception());
    }
}

bool Session::AcceptWithSessionLayer(const Message& message) {
    // Done for every message, doubles included, since each shows that the server is alive. A ping
    // is therefore sent only after a full pingInterval without any message.
    RestartPingTimer();
    switch (TypeOf(message)) {
    case MessageType::PING:
        if (message.HandlerCode == PingRequest)
            SendPing(false);
        return false;
    case MessageType::Broadcast:
        // Broadcasts are counted apart from answers, and their ids must rise: after 7, another 7
        // is dropped and 8 passes. While the last id is 0, any id is accepted, which lets a new
        // session begin anywhere.
        if (lastReceivedBroadcastID != 0 && message.TransactionId <= lastReceivedBroadcastID)
            return false;
        lastReceivedBroadcastID = message.TransactionId;
        break;
    default:
        if (message.TransactionId <= lastReceivedTransactionID)
            return false;
        lastReceivedTransactionID = message.TransactionId;
        // An answer has the id of its request, which now needn't be sent again.
        queuedMessages.Remove(message.TransactionId);
    }
    if (HandlerCode::RequiresAck(message.HandlerCode))
        SendACK(message);
    return true;
}

void Session::RestartPingTimer() {
    NTimer::TerminateAndClear(pingTimer, false);
    pingTimer = NTimer::Start(pingInterval / 1000.0, Bind(this, [this] { SendPing(true); }));
}

void Session::ProcessMessage(const Message& message) {
    // Caught here so that a payload that can't be read costs only this message, and
    // ProcessPostponedBroacasts goes on with the next.
    try {
        NotifyDelegates(message.HandlerCode, message.TransactionId, message.MessageType, Deserialize(message));
    } catch (...) {
        Logger.CurrentFatalError("Error processing message HC=" + std::to_string(message.HandlerCode));
    }
}

ProtoObject Session::Deserialize(const Message& message) const {
    return message.Payload ? serializationStrategy->Deserialize(*message.Payload, message) : nullptr;
}

void Session::NotifyDelegates(int handlerCode, int transactionId, std::uint8_t type, const ProtoObject& proto) {
    // Broadcast ids come from another series and may equal that of a waiting request; broadcast 12
    // must not use up the handler of request 12.
    if (type != std::uint8_t(MessageType::Broadcast)) {
        const std::lock_guard lock(transactionDelegatesLock);
        // Finding and removing are one step under the lock, so a handler is called for one answer
        // at most.
        if (const auto waiting = transactionDelegates.extract(transactionId))
            MainThreadInvoker::Invoke([subscription = waiting.mapped(), handlerCode, proto] {
                subscription.Call("Exception caught in a OnReceive handler.", handlerCode, proto);
            });
    }
    DispatchResponse(handlerCode, proto);
}

void Session::DispatchResponse(int handlerCode, const ProtoObject& proto) {
    MainThreadInvoker::Invoke([self = shared_from_this(), handlerCode, proto] {
        // The list is passed by value, so a subscriber may subscribe or unsubscribe during the
        // call without disturbing the loop. The locks stay held meanwhile and are recursive for
        // the same reason.
        const auto call = [&](const Subscribers subscribers) { // as they are now
            for (const Subscription<OnReceive>& subscription : subscribers)
                subscription.Call("Exception caught in a OnReceive handler.", handlerCode, proto);
        };
        {
            const std::lock_guard lock(self->subscribeAllLock);
            call(self->subscribeAllDelegates);
        }
        const std::lock_guard lock(self->handlerCodeDelegatesLock);
        if (const auto found = self->handlerCodeDelegates.find(handlerCode); found != self->handlerCodeDelegates.end())
            call(found->second);
    });
}

// Reaches the general subscribers only: no request handler is looked up, and postponing has no
// effect.
void Session::SimulateResponse(int handlerCode, MessageType, const ProtoObject& proto) {
    DispatchResponse(handlerCode, proto);
}

void Session::SetPostponeBroadcasts(bool value) {
    // The exchange lets only the call that really switches from true to false process the queue;
    // clearing it twice does nothing more.
    if (postponeBroadcasts.exchange(value) != value && !value)
        ProcessPostponedBroacasts();
}

void Session::ProcessPostponedBroacasts() {
    const std::lock_guard lock(postponedBroadcastsLock);
    // The queue is emptied into a temporary first, so the loop isn't disturbed when processing a
    // message leads to a change of the queue.
    for (const Ptr<Message>& message : std::exchange(postponedBroadcastsQueue, {}))
        ProcessMessage(*message);
}

void Session::ClearPostponedBroadcasts() {
    const std::lock_guard lock(postponedBroadcastsLock);
    postponedBroadcastsQueue.clear();
}

// Subscribers

void Session::Add(Subscribers& subscribers, OnReceive callback, StackTrace subscriber) {
    // Keeps each callback once per list. Subscribing again moves it to the end and renews its
    // trace.
    Remove(subscribers, callback);
    subscribers.push_back({std::move(callback), std::move(subscriber)});
}

void Session::Remove(Subscribers& subscribers, const OnReceive& callback) {
    // The trace is left empty, so finding the entry depends on subscriptions being compared by
    // callback alone.
    std::erase(subscribers, Subscription<OnReceive>{callback, {}});
}

void Session::Subscribe(int handlerCode, OnReceive callback) {
    if (!callback)
        return;
    const StackTrace subscriber = TraceSubscriber();
    const std::lock_guard lock(handlerCodeDelegatesLock);
    Add(handlerCodeDelegates[handlerCode], std::move(callback), subscriber);
}

void Session::Unsubscribe(int handlerCode, const OnReceive& theDelegate) {
    const std::lock_guard lock(handlerCodeDelegatesLock);
    // Uses find, since operator[] would add an empty list for a code nobody has subscribed to.
    if (const auto found = handlerCodeDelegates.find(handlerCode); found != handlerCodeDelegates.end())
        Remove(found->second, theDelegate);
}

void Session::SubscribeAll(OnReceive theDelegate) {
    if (!theDelegate)
        return;
    const StackTrace subscriber = TraceSubscriber();
    const std::lock_guard lock(subscribeAllLock);
    Add(subscribeAllDelegates, std::move(theDelegate), subscriber);
}

void Session::UnsubscribeAll(const OnReceive& theDelegate) {
    const std::lock_guard lock(subscribeAllLock);
    Remove(subscribeAllDelegates, theDelegate);
}

} // namespace Kavrin::Communication
