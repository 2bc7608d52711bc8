#pragma once

#include "platform/base/Json.h"

#include <map>
#include <memory>
#include <string>
#include <utility>
#include <vector>

class GameServer;

// What a client asked for and doesn't get. Nothing that the request did before stays.
class Refusal : public std::runtime_error {
    using std::runtime_error::runtime_error;
};

// A player as the requests of one transaction see him.
class ServedPlayer {
public:
    ServedPlayer(GameServer& server, std::int64_t id) : server(server), id(id) {}
    ServedPlayer(const ServedPlayer&) = delete;

    std::int64_t Id() const { return id; }
    GameServer& Server() const { return server; }

    // What a subject keeps of him, by its described type: read when it is first asked for, with its defaults for a new
    // player, and stored when the request was accepted, by the names of type and fields: what gets another one begins anew.
    template <class T>
    T& State() {
        return *static_cast<T*>(StateOf(TypeOf<T>(), [] { return std::shared_ptr<void>(std::make_shared<T>()); }));
    }

    // Tells his game, once the request was accepted. Nothing happens while he isn't connected.
    void Push(const std::string& event, Json body);
    bool IsConnected() const;

private:
    friend class GameServer;

    struct Kept {
        const Type* type = nullptr;
        std::shared_ptr<void> value;
        std::string stored;
    };

    void* StateOf(const Type& type, std::shared_ptr<void> (*make)());
    Json ReadDocument(const std::string& subject, const std::string& text);

    GameServer& server;
    const std::int64_t id;
    std::map<std::string, Kept> states;
};
