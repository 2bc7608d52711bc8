/*
 * Runs a chat connection as a chain of session callbacks. LoginToChatServer stores the login data
 * and calls ConnectToServer; the Connected event then brings ConnectionHandler to send the login.
 * Its answer reaches LoginResponseHandler, which takes over the server's settings, passes the
 * history to the derived class and releases the broadcasts held back until then. NewMessageHandler
 * sorts these into the virtual methods, while SessionMonitor waits for the disconnection. The
 * session is reached through Session::Instance and isn't owned here, so Clear takes the event
 * handlers off it before it disconnects.
 */
#pragma once

#include "core/logger/NLog.h"
#include "core/time/NTime.h"
#include "engine/clocks/ServerTime.h"
#include "engine/singletons/BaseModel.h"
#include "engine/timers/NTimer.h"
#include "net/catalogue/ChatLoginRequest.h"
#include "net/catalogue/ChatLoginResponse.h"
#include "net/catalogue/NewMessageBroadcast.h"
#include "net/catalogue/SendMessageRequest.h"
#include "net/chat/ChatSerializationStrategy.h"
#include "net/chat/HandlerCodeChat.h"
#include "net/session/Session.h"
#include "platform/base/Format.h"
#include "platform/base/Text.h"
#include "net/settings/ServerCommunicationSettings.h"

namespace Kavrin::Chat {

// Logs one user into one room of the chat server. The game's model derives from it and gets the room's messages.
template <class T>
class ChatModelBase : public BaseMVC::BaseModel<T> {
public:
    using EventManager = Util::EventManagement::EventManager;
    using ChatClientInfo = Communication::ChatClientInfo;

    static constexpr int DefaultMaximumMessageLength = 100;
    static constexpr double DefaultReconnectInterval = 5;

    // The connection failed or ended.
    inline static const EventManager::EventType ChatServerConnectionErrorEvent =
        EventManager::CreateEventType("ChatServerConnectionErrorEvent");
    // The login follows.
    inline static const EventManager::EventType ChatServerConnectionEstablishedEvent =
        EventManager::CreateEventType("ChatServerConnectionEstablishedEvent");

    // Once, until Clear.
    void LoginToChatServer(const std::string& chatServerUrl, int port, const std::string& alias,
                           const std::string& user, const std::string& pass, const std::string& room,
                           Nested<ChatClientInfo> clientInfo);
    // False when nothing is sent. Too long a text is cut.
    bool SendMessage(const std::string& text);
    // Forgets the login and disconnects. Who has subscribed stays.
    void Clear() override;

    // How far the device's clock is ahead of the server's, in milliseconds.
    std::int64_t ServerTimeDelta() const { return serverTimeDelta; }
    int MaximumMessageLength() const { return maximumMessageLength; }

protected:
    // NewMessageHandler casts the number in a message straight to this type, so the order must
    // agree with what the server sends: Text is 0, Online 1, Offline 3, Kick 6.
    enum class DefaultChatTypes { Text, Online, Away, Offline, Join, Leave, Kick };

    void ConnectToServer();

    // The history may be none.
    virtual void OnChatServerLogin(const Nested<Communication::ChatHistory>&) { isLoggedIn = true; }
    virtual void OnNewMessageReceived(const Communication::ChatMessage&) {}
    virtual void OnFriendOnlineStatusChanged(const std::string& /*userId*/, DefaultChatTypes /*messageType*/) {}
    virtual void OnConnectionError() { isLoggedIn = false; }

    // In seconds, as the server wishes. Nothing here reconnects.
    double ReconnectInterval() const { return reconnectInterval; }

private:
    using Session = Communication::Session;
    using ProtoObject = Communication::ProtoObject;

    static Session& ChatServerSession() { return *Session::Instance()[ServerType::Chat]; }

    void ConnectionHandler(Session::SessionEventCode eventCode, const std::optional<Communication::HostInfo>& context);
    void SessionMonitor(Session::SessionEventCode eventCode, const std::optional<Communication::HostInfo>& context);
    void SendLoginRequest();
    void LoginResponseHandler(int handlerCode, const ProtoObject& response);
    void NewMessageHandler(int handlerCode, const ProtoObject& broadcast);
    void ReportConnectionError();

    inline static const NLogger Logger{"ChatModelBase"};

    std::string serverUrl;
    std::string alias;
    std::string username;
    std::string password;
    std::string roomId;
    int serverPort = -1;
    Nested<ChatClientInfo> clientInfo;
    // Stays set when the connection is lost. Until Clear resets it, a derived class gets back
    // through ConnectToServer, not through LoginToChatServer.
    bool isInitialized = false;
    int maximumMessageLength = DefaultMaximumMessageLength;
    double reconnectInterval = DefaultReconnectInterval;
    // Private, and set only by the base version of OnChatServerLogin. An override must call that
    // version, or SendMessage goes on returning false.
    bool isLoggedIn = false;
    std::int64_t serverTimeDelta = 0;
};

template <class T>
void ChatModelBase<T>::LoginToChatServer(const std::string& chatServerUrl, int port, const std::string& alias,
                                         const std::string& user, const std::string& pass, const std::string& room,
                                         Nested<ChatClientInfo> clientInfo) {
    // An empty alias is allowed. The message below names the other arguments but leaves out the
    // password.
    if (port < 1 || chatServerUrl.empty() || user.empty() || pass.empty() || room.empty())
        return Logger.FatalError(Format("Wrong chat server arguments (Params: URL = {0}; Port = {1}; Alias = {2}; "
                                        "Username = {3}; Room = {4})",
                                        chatServerUrl, port, alias, user, room));
    if (isInitialized || ChatServerSession().IsConnected())
        return Logger.FatalError("Tried loging to chat even though already logged.");
    isInitialized = true;
    // Everything is kept, since the login is sent only after the connection stands, and a later
    // ConnectToServer needs it again.
    serverUrl = chatServerUrl;
    this->alias = alias;
    username = user;
    password = pass;
    roomId = room;
    serverPort = port;
    this->clientInfo = std::move(clientInfo);
    // Subscribed before connecting, and here instead of in ConnectToServer, so that connecting
    // again doesn't add the handler a second time.
    ChatServerSession().Subscribe(HandlerCodeChat::NEW_MESSAGE_BROADCAST,
                                  Bind<&ChatModelBase::NewMessageHandler>(this));
    ConnectToServer();
}

template <class T>
void ChatModelBase<T>::ConnectToServer() {
    Session& session = ChatServerSession();
    // The handler must be in place before Connect, or the event could be missed.
    session.SubscribeForSessionEvents(Bind<&ChatModelBase::ConnectionHandler>(this));
    session.SetPostponeBroadcasts(true); // until the login is answered
    session.Connect(serverUrl, serverPort, *ServerCommunicationSettings::Instance().Item(ServerType::Chat),
                    MakePtr<ChatSerializationStrategy>(), true);
}

template <class T>
void ChatModelBase<T>::ConnectionHandler(Session::SessionEventCode eventCode,
                                         const std::optional<Communication::HostInfo>&) {
    // Serves one attempt only; ConnectToServer subscribes it again for the next.
    ChatServerSession().UnubscribeFromSessionEvents(Bind<&ChatModelBase::ConnectionHandler>(this));
    if (eventCode != Session::SessionEventCode::Connected)
        return;
    // An exception from a subscriber of the event, or from sending the login, ends up as a
    // connection error.
    try {
        this->Dispatch(ChatServerConnectionEstablishedEvent);
        // Watching starts before the login is sent, so that a disconnection during the login is
        // reported too.
        ChatServerSession().SubscribeForSessionEvents(Bind<&ChatModelBase::SessionMonitor>(this));
        SendLoginRequest();
    } catch (...) {
        Logger.CurrentFatalError("Error in connecting to chat server.");
        ReportConnectionError();
    }
}

template <class T>
void ChatModelBase<T>::SendLoginRequest() {
    // The stored values are copied, not moved, because another connection sends them again.
    ChatServerSession().Send(HandlerCodeChat::CHAT_LOGIN,
                             Communication::ChatLoginRequest{
                                 .userId = username,
                                 .pass = password,
                                 .roomId = roomId,
                                 .clientInfo = clientInfo,
                                 .chatNodeAddress = serverUrl + ":" + std::to_string(serverPort),
                                 .alias = alias,
                             },
                             Bind<&ChatModelBase::LoginResponseHandler>(this));
}

template <class T>
void ChatModelBase<T>::LoginResponseHandler(int, const ProtoObject& response) {
    if (!response.Is<Communication::ChatLoginResponse>())
        return;
    const auto login = response.As<Communication::ChatLoginResponse>();
    if (login->settings) {
        // A length of 0 or less is ignored, and the limit in force stays.
        if (const int length = login->settings->maxMsgLengthChars; length > 0)
            maximumMessageLength = length;
        // The server counts in milliseconds: 2500 becomes 2.5 seconds. Zero is accepted, a
        // negative interval isn't.
        if (const auto& interval = login->settings->reconnectIntervalMillis; interval.IsSpecified() && *interval >= 0)
            reconnectInterval = float(*interval) / 1000.0f;
    }
    // Device time minus server time: 10500 here against 10000 there gives 500. The time the answer
    // spent on its way is part of the result. Without a server time the earlier value stays.
    if (login->serverTime.IsSpecified())
        serverTimeDelta = Communication::ServerTime(
                              Util::BaseLib::TimeUtils::ToEpochTimestamp(Util::BaseLib::NTime::UtcNow())) -
                          Communication::ServerTime(*login->serverTime);
    // The history is handed over before the broadcasts are released, so that older messages come
    // first.
    OnChatServerLogin(login->history);
    ChatServerSession().SetPostponeBroadcasts(false);
}

template <class T>
void ChatModelBase<T>::NewMessageHandler(int, const ProtoObject& broadcast) {
    if (!broadcast.Is<Communication::NewMessageBroadcast>())
        return;
    const auto received = broadcast.As<Communication::NewMessageBroadcast>();
    if (!received->msg)
        return;
    // Of a status message only the sender and the type are passed on. Text, Join, Leave, Kick and
    // numbers unknown here all go to OnNewMessageReceived.
    switch (const auto type = DefaultChatTypes(*received->msg->type)) {
    case DefaultChatTypes::Online:
    case DefaultChatTypes::Away:
    case DefaultChatTypes::Offline:
        return OnFriendOnlineStatusChanged(received->msg->senderId, type);
    default:
        return OnNewMessageReceived(*received->msg);
    }
}

template <class T>
bool ChatModelBase<T>::SendMessage(const std::string& text) {
    // The flag alone isn't enough: it falls only when an error is reported or Clear runs, so the
    // session is asked as well.
    if (!isLoggedIn || !ChatServerSession().IsConnected())
        return false;
    const std::string trimmed(Trim(text));
    if (trimmed.empty())
        return false;
    Communication::SendMessageRequest request{.roomId = roomId};
    // Trimming comes first, so that spaces at the ends don't count towards the limit. With a limit
    // of 100, a text of 130 UTF-16 units keeps its first 100, and one of 40 stays whole.
    request.msg.GetOrCreate().msg = Substring(trimmed, 0, std::min(Utf16Length(trimmed), maximumMessageLength));
    // No response handler is given, so the true below means that the message went to the session,
    // not that the server took it.
    ChatServerSession().Send(HandlerCodeChat::SEND_MESSAGE, std::move(request));
    return true;
}

template <class T>
void ChatModelBase<T>::SessionMonitor(Session::SessionEventCode eventCode,
                                      const std::optional<Communication::HostInfo>&) {
    if (eventCode != Session::SessionEventCode::Disconnected)
        return;
    // One loss is reported once; the next successful connection subscribes the monitor again.
    ChatServerSession().UnubscribeFromSessionEvents(Bind<&ChatModelBase::SessionMonitor>(this));
    ReportConnectionError();
}

template <class T>
void ChatModelBase<T>::ReportConnectionError() {
    // Comes before the event, so that subscribers already find the model logged out.
    OnConnectionError();
    this->Dispatch(ChatServerConnectionErrorEvent);
}

template <class T>
void ChatModelBase<T>::Clear() {
    // Lets LoginToChatServer be called again.
    isInitialized = false;
    serverUrl = username = password = roomId = alias = "";
    serverPort = -1;
    clientInfo = nullptr;
    serverTimeDelta = 0;
    maximumMessageLength = DefaultMaximumMessageLength;
    reconnectInterval = DefaultReconnectInterval;
    isLoggedIn = false;
    Session& session = ChatServerSession();
    // Both handlers go before Disconnect, so that a disconnection the model itself asks for isn't
    // reported as an error.
    session.UnubscribeFromSessionEvents(Bind<&ChatModelBase::ConnectionHandler>(this));
    session.UnubscribeFromSessionEvents(Bind<&ChatModelBase::SessionMonitor>(this));
    session.Disconnect();
}

} // namespace Kavrin::Chat
