#include "online/channel/SocketIOSession.h"

#include "analytics/tracking/TXAnalytics.h"
#include "core/logger/NLog.h"
#include "core/text/StringExtensions.h"
#include "engine/device/StoreData.h"
#include "engine/frame/NEngineEvents.h"
#include "engine/timers/NTimer.h"
#include "records/login/UserRecords.h"
#include "settings/application/LocationSettings.h"
#include "settings/deployment/Deployment.h"

using Kavrin::Util::BaseLib::StringExtensions::IsNullOrWhiteSpace;
using Kavrin::Util::EngineLib::NEngineEvents;

namespace {

const NLogger& Logger() {
    static const NLogger& logger = *new NLogger("Debug_SocketIO");
    return logger;
}

constexpr const char* ConfirmButtonKey = "alert_confirmbutton_text";

// A request as it may be told to others: without what opens an account or reaches a device.
Json WithoutSecrets(const Json& value) {
    if (value.IsList()) {
        Json list = Json::List();
        for (const Json& item : value.Items())
            list.Add(WithoutSecrets(item));
        return list;
    }
    if (!value.IsObject())
        return value;
    const bool isRecovery = value["type"].Integer() == int(SocialNetworkType::RECOVER_ACCOUNT);
    Json object = Json::Object();
    for (const Json::Member& member : value.Members()) {
        const bool isSecret = member.key == "deviceToken" || (isRecovery && member.key == "id");
        object.Set(member.key, isSecret && !member.value.IsNull() ? Json("") : WithoutSecrets(member.value));
    }
    return object;
}

std::string WithoutSecrets(const std::string& message) {
    try {
        return WithoutSecrets(Json::Parse(message)).Write();
    } catch (const std::exception&) {
        return {};
    }
}

} // namespace

SocketIOSession::Hooks& SocketIOSession::GetHooks() {
    static Hooks& hooks = *new Hooks;
    return hooks;
}

SocketIOSession::SocketIOSession() = default;

void SocketIOSession::ConnectAhead() {
    if (State() != SocketIoClient::ConnectionState::Closed)
        return;
    aheadAddress = LocationSettings::Instance().ServerAddress;
    ahead = std::make_shared<SocketIoClient>(
        aheadAddress, SocketIoClient::Options{.timeOut = TimeOut, .trustedCertificates = Deployment::Get().serverCertificates});
    ahead->On("error", Bind(this, [this](const SocketIoPacket&) { ahead = nullptr; }));
    ahead->Open();
}

void SocketIOSession::Connect() {
    using Session = SocketIOSession;
    Disconnect();
    CloseSpinners();
    // One that has failed meanwhile is tried again, so that its failure is told.
    if (!ahead || ahead->State() == SocketIoClient::ConnectionState::Closed ||
        aheadAddress != LocationSettings::Instance().ServerAddress)
        ConnectAhead();
    socket = std::exchange(ahead, nullptr);
    socket->On(MessageEvents::Connect, Bind<&Session::OnConnected>(this));
    socket->On(MessageEvents::Disconnect, Bind<&Session::OnDisconnected>(this));
    socket->On(MessageEvents::ReconnectFailed, Bind<&Session::OnReconnectionFailed>(this));
    socket->On(MessageEvents::ConnectError, Bind<&Session::OnConnectErrorResponse>(this));
    socket->On(MessageEvents::ConnectTimeout, Bind<&Session::OnConnectTimeoutResponse>(this));
    socket->On("error", Bind<&Session::OnErrorResponse>(this));
    for (const char* name : MessageEvents::BroadcastEvents)
        socket->On(name, Bind(this, [this, name](const SocketIoPacket& packet) { Notify(name, packet); }));
    NEngineEvents::ApplicationEnteredBackground().Subscribe(Bind<&Session::OnEnteredBackground>(this));
    NEngineEvents::ApplicationEnteredForeground().Subscribe(Bind<&Session::OnEnteredForeground>(this));
    if (socket->State() == SocketIoClient::ConnectionState::Open)
        OnConnected({});
}

void SocketIOSession::Disconnect() {
    if (!socket)
        return;
    socket->Off();
    socket->Close();
}

SocketIoClient::ConnectionState SocketIOSession::State() const {
    return socket ? socket->State() : SocketIoClient::ConnectionState::Closed;
}

void SocketIOSession::SendMessage(const std::string& eventName, const std::string& message, Handler onDone,
                                  bool blockInput) {
    Answered answered;
    if (onDone)
        answered = Bind([onDone](const std::optional<std::string>& json) {
            if (json)
                onDone(*json);
        });
    Emit(eventName, message, answered, blockInput);
}

void SocketIOSession::Emit(const std::string& eventName, const std::string& message, Answered answered, bool blockInput) {
    if (!socket)
        return;
    // Over a connection that was given up no answer comes, and a spinner would lie over the alert.
    const bool mayBeAnswered = !reconnectingInfoDisplayed && State() != SocketIoClient::ConnectionState::Closed;
    const bool showsSpinner = answered && blockInput && mayBeAnswered && GetHooks().showSpinner;
    if (showsSpinner) {
        ++openSpinners;
        GetHooks().showSpinner();
    }
    socket->Emit(TXJSonEncoder::Encode({eventName, message}),
                 Bind(this, [=, this](const SocketIoPacket& packet) {
                     if (showsSpinner && openSpinners > 0) {
                         --openSpinners;
                         GetHooks().hideSpinner();
                     }
                     HandleAnswer(eventName, message, answered, packet);
                 }));
}

void SocketIOSession::HandleAnswer(const std::string& eventName, const std::string& message, const Answered& answered,
                                   const SocketIoPacket& packet) {
    const std::shared_ptr<SocketIoClient> answering = socket;
    const std::optional<std::string> json = ExtractJsonResponse(packet);
    if (answered)
        Call(answered, eventName, json);
    // The callback may have given up this login.
    if (json && socket == answering && State() == SocketIoClient::ConnectionState::Open)
        Notify(eventName, packet);
    if (!packet.arguments.empty() && packet.arguments.front() == Json("ERROR"))
        TXAnalytics::TrackServerError(TXAnalytics::SessionId, StoreData::Instance().PlatformId, WithoutSecrets(message));
}

void SocketIOSession::TryToRead(const std::string& eventName, const std::string& json,
                                const std::function<void(const Json&)>& read) {
    try {
        read(IsNullOrWhiteSpace(json) ? Json() : Json::Parse(json));
    } catch (const std::exception& exception) {
        NLog::Logger().Error(eventName + " failed! Response received: " + WithoutSecrets(json));
        NLog::Logger().Error(exception);
    }
}

const Json& SocketIOSession::WholeRecord(const Json& document) {
    if (!document.IsObject())
        throw FormatException("The answer holds no record.");
    return document;
}

void SocketIOSession::Subscribe(const std::string& eventName, Handler handler) {
    if (!handler)
        return;
    std::vector<Handler>& handlers = messageHandlers[eventName];
    if (std::find(handlers.begin(), handlers.end(), handler) == handlers.end())
        handlers.push_back(std::move(handler));
}

void SocketIOSession::Unsubscribe(const std::string& eventName, const Handler& handler) {
    if (const auto found = messageHandlers.find(eventName); found != messageHandlers.end())
        std::erase(found->second, handler);
}

void SocketIOSession::Notify(const std::string& eventName, const SocketIoPacket& packet) {
    const auto found = messageHandlers.find(eventName);
    if (found == messageHandlers.end())
        return;
    const std::string json = ExtractJsonResponse(packet).value_or("");
    for (const Handler& handler : std::vector(found->second))
        Call(handler, eventName, json);
}

template <class Text>
void SocketIOSession::Call(const Callback<void(const Text&)>& handler, const std::string& eventName, const Text& json) {
    try {
        handler(json);
    } catch (...) {
        Logger().CurrentFatalError("Exception while handling the message " + eventName);
    }
}

std::optional<std::string> SocketIOSession::ExtractJsonResponse(const SocketIoPacket& packet) {
    const std::string& payload = packet.payload;
    if (IsNullOrWhiteSpace(payload))
        return std::nullopt;
    const std::size_t begin = payload.find('{');
    const std::size_t end = payload.rfind('}');
    if (begin != std::string::npos && end != std::string::npos && begin < end)
        return payload.substr(begin, end - begin + 1);
    return payload.size() < 2 ? "" : payload.substr(1, payload.size() - 2); // without the brackets
}

std::string SocketIOSession::TXJSonEncoder::Encode(const std::vector<std::string>& values) {
    if (values.size() == 2)
        return "[" + Json(values[0]).Write() + "," + values[1] + "]";
    Json list = Json::List();
    for (const std::string& value : values)
        list.Add(value);
    return list.Write();
}

std::vector<Json> SocketIOSession::TXJSonEncoder::Decode(const std::string& payload) {
    return Json::Parse(payload).Items();
}

void SocketIOSession::OnConnected(const SocketIoPacket& packet) {
    const std::string id = socket->Id();
    OnConnectDone.Dispatch();
    Notify(MessageEvents::Connect, {.payload = "", .arguments = packet.arguments});
    TXAnalytics::TrackServerConnected(id, StoreData::Instance().PlatformId);
}

void SocketIOSession::OnDisconnected(const SocketIoPacket& packet) {
    TrackError("OnDisconnected", packet);
    ReconnectClient(true, "Connection_Error_Popup_Description", ConfirmButtonKey, "Connection_Error_Popup_Title");
}

void SocketIOSession::OnReconnectionFailed(const SocketIoPacket& packet) {
    TrackError("OnReconnectionFailed", packet);
    ReconnectClient(true, "Connection_Error_Popup_Description", ConfirmButtonKey, "Connection_Error_Popup_Title");
}

void SocketIOSession::OnErrorResponse(const SocketIoPacket& packet) {
    OnError.Dispatch();
    TrackError("OnErrorResponse", packet);
    ReconnectClient(true, "Connection_Error_Popup_Description", ConfirmButtonKey, "Connection_Error_Popup_Title");
}

void SocketIOSession::OnConnectErrorResponse(const SocketIoPacket& packet) {
    HandleFailedConnect("OnConnectError", packet);
}

void SocketIOSession::OnConnectTimeoutResponse(const SocketIoPacket& packet) {
    HandleFailedConnect("OnConnectTimeout", packet);
}

void SocketIOSession::HandleFailedConnect(const std::string& errorType, const SocketIoPacket& packet) {
    TrackError(errorType, packet);
    OnConnectFailed.Dispatch();
    ReconnectAfterFailedLogin();
}

void SocketIOSession::ReconnectAfterFailedLogin() {
    ReconnectClient(true, "loginScreen_CannotConnectToServer_Text", ConfirmButtonKey,
                    "loginScreen_CannotConnectToServer_ButtonText");
}

void SocketIOSession::TrackError(const std::string& errorType, const SocketIoPacket& packet) {
    std::string details;
    for (const Json& argument : packet.arguments)
        details += argument.Text(argument.Write()) + " ";
    TXAnalytics::TrackServerConnectionError(errorType, StoreData::Instance().PlatformId, details);
}

void SocketIOSession::OnEnteredForeground() {
    cameFromForeground = true;
    Kavrin::Util::EngineLib::NTimer::Start(1, Bind<&SocketIOSession::ForgetForeground>(this));
}

void SocketIOSession::ReconnectClient(bool showPopup, const std::string& messageKey, const std::string& buttonKey,
                                      const std::string& titleKey) {
    if (std::exchange(reconnectingInfoDisplayed, true))
        return;
    NEngineEvents::ApplicationEnteredBackground().Unsubscribe(Bind<&SocketIOSession::OnEnteredBackground>(this));
    NEngineEvents::ApplicationEnteredForeground().Unsubscribe(Bind<&SocketIOSession::OnEnteredForeground>(this));
    // Before the alert, whose backdrop is a picture of the screen.
    CloseSpinners();
    if (std::exchange(cameFromForeground, false) || !showPopup || !GetHooks().showAlert)
        return Reset();
    GetHooks().showAlert(messageKey, buttonKey, titleKey, Bind<&SocketIOSession::Reset>(this));
}

void SocketIOSession::StartOver() {
    TXAnalytics::ClientReloginStarted();
    ReconnectClient(false, {}, {}, {});
}

void SocketIOSession::Reset() {
    // The alert may tell twice that it is gone.
    if (!reconnectingInfoDisplayed)
        return;
    OnGivenUp.Dispatch();
    reconnectingInfoDisplayed = false;
}

void SocketIOSession::CloseSpinners() {
    for (; openSpinners > 0; --openSpinners)
        GetHooks().hideSpinner();
}
