#pragma once

#include "core/delegates/NDelegate.h"
#include "engine/singletons/GenericSingletonEventDispatcher.h"
#include "platform/net/SocketIoClient.h"
#include "records/MessageEvents.h"

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <tuple>
#include <type_traits>
#include <unordered_map>
#include <vector>

// The one connection to the game server: events with a name and a JSON body, each way. Bodies are plain records:
//
//     SocketIOSession::Instance().Ask(MessageEvents::SelectBall, WriteRecordJson(request),
//                                     [this](const SelectBallResponse& answer) {
//                                         PopulateAllBalls(answer.inventory->balls);
//                                         return true;
//                                     },
//                                     onDone); // a Callback<void(bool)>
//
// When the connection fails, the game goes back to its root scene and logs in again.
class SocketIOSession final : public Kavrin::Util::Singleton::GenericSingletonEventDispatcher<SocketIOSession> {
public:
    // Gets the JSON text of an answer or a push: the object in it, else the value. A handler that throws is reported, and
    // the next one runs.
    using Handler = Callback<void(const std::string& json)>;

    // What the channel needs of the interface and the scenes; start-up fills it.
    struct Hooks {
        std::function<void()> showSpinner; // blocks the input
        std::function<void()> hideSpinner;
        // Tells the player with three texts' keys; `closed` runs however the alert ends. Without this hook the game goes
        // back to the root scene at once.
        std::function<void(const std::string& messageKey, const std::string& buttonKey, const std::string& titleKey,
                           Callback<void()> closed)>
            showAlert;
    };
    static Hooks& GetHooks();

    Kavrin::Util::BaseLib::NDelegate<> OnError;
    Kavrin::Util::BaseLib::NDelegate<> OnConnectDone;
    Kavrin::Util::BaseLib::NDelegate<> OnConnectFailed;
    // No way leads on: the login starts over.
    Kavrin::Util::BaseLib::NDelegate<> OnGivenUp;

    double TimeOut = 10; // seconds
    int ReconnectionAttemptCount = 0;

    SocketIOSession();

    // Begins while the game still asks for its settings. Nobody hears of it before Connect.
    void ConnectAhead();
    // With a new client; the one before it is closed.
    void Connect();
    void Disconnect();
    bool IsConnected() const { return State() == SocketIoClient::ConnectionState::Open; }
    SocketIoClient::ConnectionState State() const;
    // Nullptr before the first Connect.
    SocketIoClient* Socket() const { return socket.get(); }

    // For models. `read` takes the answer as a record or a Json, and returns what `onDone` wants to know. It throws when the
    // answer isn't whole. `onDone` runs in any case: after a refusal, which is logged, with an empty value of each kind.
    template <class Read, class... Result>
    void Ask(const std::string& eventName, const std::string& message, Read read,
             Callback<void(Result...)> onDone = nullptr, bool blockInput = true);
    // Without a look at the answer. `onDone` gets it unless it is blank, then the subscribers of the same name do. Blocked
    // input shows a spinner until then. Before the first Connect nothing is sent, and nobody is called.
    void SendMessage(const std::string& eventName, const std::string& message, Handler onDone = nullptr,
                     bool blockInput = false);

    // For pushes and answers. They outlive the connection, and a handler counts once for each name.
    void Subscribe(const std::string& eventName, Handler handler);
    void Unsubscribe(const std::string& eventName, const Handler& handler);
    using GenericSingletonEventDispatcher::Subscribe;
    using GenericSingletonEventDispatcher::Unsubscribe;

    // Ends the login and starts over from the root scene, after an alert if there is one to show.
    void ReconnectClient(bool showPopup, const std::string& messageKey, const std::string& buttonKey,
                         const std::string& titleKey);
    // At once, without a word.
    void StartOver();
    // The same, telling that the server can't be reached.
    void ReconnectAfterFailedLogin();

    // None when the payload is blank.
    static std::optional<std::string> ExtractJsonResponse(const SocketIoPacket& packet);
    void Notify(const std::string& eventName, const SocketIoPacket& packet);

    // How requests become payloads: a name and a body that is JSON already, or a list of texts.
    struct TXJSonEncoder {
        static std::string Encode(const std::vector<std::string>& values);
        static std::vector<Json> Decode(const std::string& payload);
    };

private:
    template <class Signature>
    struct AnswerOf;
    template <class R, class Answer>
    struct AnswerOf<R(Answer)> {
        using Type = std::remove_cvref_t<Answer>;
    };
    // None for a blank answer.
    using Answered = Callback<void(const std::optional<std::string>& json)>;

    void Emit(const std::string& eventName, const std::string& message, Answered answered, bool blockInput);
    static void TryToRead(const std::string& eventName, const std::string& json, const std::function<void(const Json&)>& read);
    // Throws when it is none.
    static const Json& WholeRecord(const Json& document);
    void OnConnected(const SocketIoPacket& packet);
    void OnDisconnected(const SocketIoPacket& packet);
    void OnReconnectionFailed(const SocketIoPacket& packet);
    void OnConnectErrorResponse(const SocketIoPacket& packet);
    void OnConnectTimeoutResponse(const SocketIoPacket& packet);
    void OnErrorResponse(const SocketIoPacket& packet);
    void OnEnteredForeground();
    void OnEnteredBackground() {}
    void ForgetForeground() { cameFromForeground = false; }

    void HandleAnswer(const std::string& eventName, const std::string& message, const Answered& answered,
                      const SocketIoPacket& packet);
    template <class Text>
    static void Call(const Callback<void(const Text&)>& handler, const std::string& eventName, const Text& json);
    void HandleFailedConnect(const std::string& errorType, const SocketIoPacket& packet);
    static void TrackError(const std::string& errorType, const SocketIoPacket& packet);
    void Reset();
    void CloseSpinners();

    std::unordered_map<std::string, std::vector<Handler>> messageHandlers;
    std::shared_ptr<SocketIoClient> socket;
    std::shared_ptr<SocketIoClient> ahead;
    std::string aheadAddress;
    int openSpinners = 0;
    bool cameFromForeground = false; // within the last second
    bool reconnectingInfoDisplayed = false;
};

template <class Read, class... Result>
void SocketIOSession::Ask(const std::string& eventName, const std::string& message, Read read,
                          Callback<void(Result...)> onDone, bool blockInput) {
    using Answer = typename AnswerOf<CallbackDetail::FunctorSignature<Read>>::Type;
    Emit(eventName, message, Bind([=](const std::optional<std::string>& json) {
             std::tuple<std::remove_cvref_t<Result>...> result;
             TryToRead(eventName, json.value_or(""), [&](const Json& document) {
                 const auto take = [&](const Answer& answer) {
                     if constexpr (sizeof...(Result) == 0)
                         read(answer);
                     else
                         result = read(answer);
                 };
                 if constexpr (std::is_same_v<Answer, Json>)
                     take(document);
                 else
                     take(WholeRecord(document).template As<Answer>());
             });
             if (onDone)
                 std::apply(onDone, result);
         }),
         blockInput);
}
