#include "server/game/GameServer.h"

#include "platform/base/Clock.h"
#include "platform/base/Exception.h"
#include "server/subjects/Subjects.h"

#include <cstdio>
#include <fstream>
#include <random>

namespace {

// Bodies and names of players are never logged.
void Log(const std::string& text) { std::fprintf(stderr, "game server: %s\n", text.c_str()); }

std::string Packet(const std::string& head, const std::string& event, const Json& body) {
    return head + Json::List({event, body}).Write();
}

// The device's date is read once: whoever sets it later moves nothing here.
std::function<std::int64_t()> ClockFromNowOn() {
    const auto sinceStart = [] { return std::int64_t(Clock::SinceStart() * 1000); };
    return [=, start = Clock::WallMicroseconds() / 1000 - sinceStart()] { return start + sinceStart(); };
}

GameServer::Options Completed(GameServer::Options options) {
    if (!options.clock)
        options.clock = ClockFromNowOn();
    return options;
}

} // namespace

GameServer::GameServer(Options givenOptions)
    : options(Completed(std::move(givenOptions))), store(options.players),
      dice(options.seed ? *options.seed : std::random_device()()) {
    AddSubjects(*this);
}
GameServer::~GameServer() = default;

const Json& GameServer::World(const std::string& name) {
    const auto [found, isNew] = world.try_emplace(name);
    if (isNew) {
        const std::filesystem::path path = options.world / (name + ".json");
        std::ifstream file(path, std::ios::binary);
        if (!file)
            throw std::runtime_error("There is no " + path.string());
        found->second = Json::Parse(std::string{std::istreambuf_iterator<char>(file), {}});
    }
    return found->second;
}

void GameServer::Opened(const std::shared_ptr<Connection>& connection) { connections[connection] = 0; }

void GameServer::Closed(const std::shared_ptr<Connection>& connection) {
    const auto found = connections.find(connection);
    if (found == connections.end())
        return;
    const std::int64_t id = found->second;
    connections.erase(found);
    Leave(id);
}

void GameServer::Leave(std::int64_t id) {
    const bool isStillHere = std::any_of(connections.begin(), connections.end(), [&](auto& one) { return one.second == id; });
    if (id == 0 || isStillHere)
        return;
    try {
        Transact([&] {
            for (const auto& run : gone)
                run(*Find(id));
        });
    } catch (const std::exception& exception) {
        Log(std::string("after a player has gone: ") + exception.what());
    }
}

void GameServer::CloseConnections() {
    const auto copy = connections;
    for (const auto& [connection, player] : copy)
        connection->Close();
}

void GameServer::SendToAll(const std::string& packet) {
    for (const auto& [connection, player] : connections)
        connection->Send(packet);
}

void GameServer::Receive(const std::shared_ptr<Connection>& connection, const std::string& event, const Json& body,
                         std::optional<std::int64_t> answerNumber) {
    const auto answer = [&](const std::string& arguments) {
        if (answerNumber)
            connection->Send("43" + std::to_string(*answerNumber) + arguments);
    };
    if (const auto substitute = substitutes.find(event); substitute != substitutes.end()) {
        if (const std::optional<std::string> arguments = substitute->second(body))
            answer(*arguments);
        return;
    }
    try {
        const bool isLogin = event == "login";
        const std::int64_t before = connections.at(connection);
        std::int64_t id = before;
        std::string arguments;
        Run([&] {
            Json result;
            if (isLogin) {
                result = Login(body, id);
            } else {
                const auto request = requests.find(event);
                if (id == 0)
                    throw Refusal("nobody has logged in");
                if (request == requests.end())
                    throw Refusal("there is no such request");
                result = request->second(*Find(id), body);
            }
            arguments = Json::List({std::move(result)}).Write();
        });
        connections.at(connection) = id; // only now: a player who couldn't be stored doesn't exist
        answer(arguments); // before what it pushes
        SendPushes();
        if (id != before)
            Leave(before);
        if (isLogin && id != 0) {
            Transact([&] {
                for (const auto& run : afterLogins)
                    run(*Find(id));
            });
        }
    } catch (const std::exception& exception) {
        Log("\"" + event.substr(0, 60) + "\" is refused: " + exception.what());
        answer("[\"ERROR\"]");
    }
}

Json GameServer::Login(const Json& body, std::int64_t& player) {
    constexpr int NoSuchUser = 2;
    std::int64_t id = 0;
    constexpr int RecoveryCode = 100; // the server makes those; see subjects/Help.cpp
    const bool isCode = body["snIdentity"]["type"].Integer() == RecoveryCode;
    const Json identity = isCode ? Json() : body["snIdentity"];
    if (!body["userId"].IsNull()) {
        id = body["userId"].Integer();
        if (!store.HasPlayer(id))
            return Json::Object().Set("status", NoSuchUser);
    } else if (identity["id"].IsText()) {
        id = store.PlayerOf(int(identity["type"].Integer()), identity["id"].Text()).value_or(0);
    }
    const bool isNew = id == 0;
    if (isNew)
        id = store.AddPlayer();
    Json answer = Json::Object().Set("status", 1).Set("justRegistered", isNew);
    if (isNew)
        for (const auto& run : registrations)
            run(*Find(id), body);
    for (const auto& run : loggingIns)
        run(*Find(id), body);
    for (const auto& add : logins)
        add(*Find(id), answer);
    if (isNew && identity["id"].IsText())
        store.SetIdentity(int(identity["type"].Integer()), identity["id"].Text(), id);
    player = id;
    return answer;
}

void GameServer::Transact(const std::function<void()>& action) {
    if (inTransaction) {
        action();
        return;
    }
    Run(action);
    SendPushes();
}

void GameServer::Run(const std::function<void()>& action) {
    store.Begin();
    inTransaction = true;
    const auto end = [&] {
        inTransaction = false;
        players.clear();
    };
    try {
        action();
        Save();
        store.Commit();
    } catch (...) {
        end();
        pushes.clear();
        store.Rollback();
        throw;
    }
    end();
}

void GameServer::Save() {
    for (auto& [id, player] : players)
        for (auto& [subject, kept] : player->states)
            if (std::string text = WriteJson(*kept.type, kept.value.get(), JsonForm::Document); text != kept.stored)
                store.SetDocument(id, subject, text);
}

void GameServer::SendPushes() {
    for (const auto& [id, packet] : std::exchange(pushes, {}))
        for (const auto& [connection, player] : std::map(connections))
            if (player == id)
                connection->Send(packet);
}

ServedPlayer* GameServer::Find(std::int64_t id) {
    if (!inTransaction)
        throw InvalidOperationException("Players are only at hand within a transaction");
    if (const auto found = players.find(id); found != players.end())
        return found->second.get();
    if (!store.HasPlayer(id))
        return nullptr;
    return players.emplace(id, std::make_unique<ServedPlayer>(*this, id)).first->second.get();
}

void GameServer::After(std::int64_t milliseconds, std::function<void()> action) {
    timers.push_back({Now() + milliseconds, std::move(action)});
}

void GameServer::RunTimers() {
    for (;;) {
        const auto next = std::min_element(timers.begin(), timers.end(),
                                           [](const Timer& left, const Timer& right) { return left.time < right.time; });
        if (next == timers.end() || next->time > Now())
            return;
        bool hasBegun = false;
        try {
            Transact([&] {
                hasBegun = true;
                const std::function<void()> action = std::move(next->action);
                timers.erase(next);
                action();
            });
        } catch (const std::exception& exception) {
            Log(std::string("a timer failed: ") + exception.what());
            if (!hasBegun)
                return; // the store is locked; it comes later
            CloseConnections(); // nobody was told what became of it: the games learn that at their next login
        }
    }
}

// What is no JSON at all is damaged. Another server may have written what can't be read for another reason, so that stays.
Json ServedPlayer::ReadDocument(const std::string& subject, const std::string& text) {
    try {
        return Json::Parse(text);
    } catch (const FormatException&) {
        const std::string kept = subject + ".broken" + std::to_string(server.Now());
        Log(subject + " of player " + std::to_string(id) + " is damaged and begins anew. It is kept as " + kept);
        server.store.SetDocument(id, kept, text);
        return Json::Object();
    }
}

void* ServedPlayer::StateOf(const Type& type, std::shared_ptr<void> (*make)()) {
    const auto [found, isNew] = states.try_emplace(type.FullName());
    if (isNew) {
        Kept kept{.type = &type, .value = make(), .stored = server.store.Document(id, type.FullName()).value_or("")};
        if (!kept.stored.empty())
            ReadJsonValue(ReadDocument(type.FullName(), kept.stored), type, kept.value.get());
        found->second = std::move(kept);
    }
    return found->second.value.get();
}

void ServedPlayer::Push(const std::string& event, Json body) { server.pushes.emplace_back(id, Packet("42", event, body)); }

bool ServedPlayer::IsConnected() const {
    return std::any_of(server.connections.begin(), server.connections.end(), [&](auto& one) { return one.second == id; });
}
