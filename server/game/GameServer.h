#pragma once

#include "platform/math/Random.h"
#include "server/game/Player.h"
#include "server/game/PlayerStore.h"

#include <filesystem>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <typeindex>
#include <unordered_map>
#include <vector>

// The game server's stand-in: it knows the players, and answers what their games ask. What belongs to one subject stands in
// one file of server/subjects:
//
//     void AddBalls(GameServer& server) {
//         server.OnLogin([](ServedPlayer& player, Json& answer) { ... });
//         server.On<SelectBallRequest>(MessageEvents::SelectBall, [](ServedPlayer& player, const SelectBallRequest& request) {
//             BallsState& balls = player.State<BallsState>();
//             if (!balls.Has(request.typeId))
//                 throw Refusal("he has no such ball");
//             ...
//             return Json::Object().Set("inventory", ...);
//         });
//     }
//
// A request is one transaction: it is kept whole before its answer leaves, and a refused one, answered by ["ERROR"],
// changes nothing. All of it runs on the server's one thread, one request after the other.
class GameServer {
public:
    struct Options {
        std::filesystem::path players; // the file of the players' store; none keeps them in memory
        std::filesystem::path world = "server/data/world";
        std::function<std::int64_t()> clock; // milliseconds since 1970; the device's date without one
        std::optional<std::uint32_t> seed;   // of the dice
        bool tutorialFinished = true;        // for new players
        bool tellsDailyGift = false;         // at the login; whoever has one to take sees nothing else first
        std::string contentAddress;          // of the content network, before the paths of pictures
    };

    // A game that is connected.
    class Connection {
    public:
        virtual ~Connection() = default;
        virtual void Send(std::string packet) = 0;
        virtual void Close() = 0;
    };

    explicit GameServer(Options options);
    ~GameServer();

    // A player's first login, with what it asked.
    void OnRegistered(std::function<void(ServedPlayer&, const Json& request)> run) { registrations.push_back(std::move(run)); }
    // Each login, with what it asked, before its answer is made.
    void OnLoggingIn(std::function<void(ServedPlayer&, const Json& request)> run) { loggingIns.push_back(std::move(run)); }
    // What a subject adds to the answer of "login", and what it does once that has left.
    void OnLogin(std::function<void(ServedPlayer&, Json& answer)> add) { logins.push_back(std::move(add)); }
    void AfterLogin(std::function<void(ServedPlayer&)> run) { afterLogins.push_back(std::move(run)); }
    // When a player's last connection has gone.
    void OnGone(std::function<void(ServedPlayer&)> run) { gone.push_back(std::move(run)); }
    template <class Request>
    void On(const std::string& event, std::function<Json(ServedPlayer&, const Request&)> answer) {
        requests[event] = [answer = std::move(answer)](ServedPlayer& player, const Json& body) {
            return answer(player, body.As<Request>());
        };
    }
    void On(const std::string& event, std::function<Json(ServedPlayer&)> answer) {
        requests[event] = [answer = std::move(answer)](ServedPlayer& player, const Json&) { return answer(player); };
    }

    // The file NAME.json of the world's data, read once.
    const Json& World(const std::string& name);
    std::int64_t Now() const { return options.clock(); }
    Random& Dice() { return dice; }
    const Options& GetOptions() const { return options; }

    // Runs as a transaction of its own, outside a request. Throws what the action throws, after all was undone.
    void Transact(const std::function<void()>& action);
    // What a subject knows while the server runs, by its type. A refused request doesn't undo its changes: make them last.
    template <class T>
    T& Memory() {
        std::shared_ptr<void>& kept = memory[std::type_index(typeid(T))];
        if (!kept)
            kept = std::make_shared<T>();
        return *static_cast<T*>(kept.get());
    }
    // Within a transaction; none when he doesn't exist.
    ServedPlayer* Find(std::int64_t id);
    PlayerStore& Store() { return store; }
    // Calls the action in a transaction when the server's clock has come so far.
    void After(std::int64_t milliseconds, std::function<void()> action);

    // For the channel.
    void Opened(const std::shared_ptr<Connection>& connection);
    void Closed(const std::shared_ptr<Connection>& connection);
    // One event of a client, and the number under which it wants an answer.
    void Receive(const std::shared_ptr<Connection>& connection, const std::string& event, const Json& body,
                 std::optional<std::int64_t> answerNumber);
    void RunTimers();

    // For tests: what an event answers instead, as the JSON list of its arguments. Without one it is never answered.
    using Substitute = std::function<std::optional<std::string>(const Json& body)>;
    void Replace(const std::string& event, Substitute substitute) { substitutes[event] = std::move(substitute); }
    void Restore(const std::string& event) { substitutes.erase(event); }
    void CloseConnections();
    void SendToAll(const std::string& packet);

private:
    friend class ServedPlayer;
    struct Timer {
        std::int64_t time;
        std::function<void()> action;
    };

    // Also says who has logged in, if anybody.
    Json Login(const Json& body, std::int64_t& player);
    // Unless another connection is his.
    void Leave(std::int64_t player);
    // A transaction whose pushes still have to be sent.
    void Run(const std::function<void()>& action);
    void Save();
    void SendPushes();

    Options options;
    PlayerStore store;
    Random dice;
    std::map<std::string, Json> world;
    std::vector<std::function<void(ServedPlayer&, const Json&)>> registrations;
    std::vector<std::function<void(ServedPlayer&, const Json&)>> loggingIns;
    std::vector<std::function<void(ServedPlayer&, Json&)>> logins;
    std::vector<std::function<void(ServedPlayer&)>> afterLogins;
    std::vector<std::function<void(ServedPlayer&)>> gone;
    std::unordered_map<std::string, std::function<Json(ServedPlayer&, const Json&)>> requests;
    std::unordered_map<std::string, Substitute> substitutes;
    std::vector<Timer> timers;
    std::map<std::type_index, std::shared_ptr<void>> memory;

    std::map<std::shared_ptr<Connection>, std::int64_t> connections; // with their players; 0 before the login
    // Of the running transaction.
    bool inTransaction = false;
    std::map<std::int64_t, std::unique_ptr<ServedPlayer>> players;
    std::vector<std::pair<std::int64_t, std::string>> pushes;
};
