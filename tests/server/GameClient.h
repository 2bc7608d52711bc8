#pragma once

#include "server/game/GameServer.h"

// A game as the server knows it: speaks with it as the channel does, without any network, and keeps what it was told.
struct GameClient : GameServer::Connection, std::enable_shared_from_this<GameClient> {
    void Send(std::string packet) override { packets.push_back(std::move(packet)); }
    void Close() override {}

    // Null when it was refused, none when nothing came.
    std::optional<Json> Ask(GameServer& server, const std::string& event, const Json& body = Json::Object()) {
        const std::size_t before = packets.size();
        server.Receive(shared_from_this(), event, body, 7);
        for (std::size_t i = before; i < packets.size(); ++i)
            if (packets[i].starts_with("437")) {
                const Json answer = Json::Parse(packets[i].substr(3))[std::size_t(0)];
                return answer == Json("ERROR") ? Json() : answer;
            }
        return std::nullopt;
    }
    // What it was told by itself under that name.
    std::vector<Json> Told(const std::string& event) const {
        std::vector<Json> told;
        for (const std::string& packet : packets)
            if (packet.starts_with("42[\"" + event + "\""))
                told.push_back(Json::Parse(packet.substr(2))[std::size_t(1)]);
        return told;
    }

    std::vector<std::string> packets;
};
