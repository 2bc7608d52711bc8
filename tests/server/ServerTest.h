#pragma once

#include "server/game/GameServer.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>

// Speaks with the server as the channel does, without any network.
class ServerTest : public testing::Test {
protected:
    struct Client final : GameServer::Connection {
        void Send(std::string packet) override { packets.push_back(std::move(packet)); }
        void Close() override {}

        std::vector<std::string> packets;
    };

    std::unique_ptr<GameServer> Start(const std::filesystem::path& players = {}) {
        return std::make_unique<GameServer>(GameServer::Options{.players = players,
                                                                .clock = [this] { return now; },
                                                                .seed = 1,
                                                                .tutorialFinished = tutorialFinished,
                                                                .tellsDailyGift = true});
    }

    // Null when it was refused.
    static Json Ask(GameServer& server, const std::shared_ptr<Client>& client, const std::string& event, const Json& body) {
        client->packets.clear();
        server.Receive(client, event, body, 7);
        for (const std::string& packet : client->packets)
            if (packet.starts_with("437")) {
                const Json answer = Json::Parse(packet.substr(3))[std::size_t(0)];
                return answer == Json("ERROR") ? Json() : answer;
            }
        ADD_FAILURE() << event << " has no answer";
        return {};
    }

    static Json LogIn(GameServer& server, const std::shared_ptr<Client>& client, Json userId = nullptr) {
        server.Opened(client);
        return Ask(server, client, "login", Json::Object().Set("userId", std::move(userId)));
    }
    static Json IdOf(const Json& login) { return login["userInfoExtended"]["userInfo"]["userIdentity"]["userId"]; }

    static int Cancels() {
        const char* const count = std::getenv("CANCELS");
        return count ? std::atoi(count) : 50;
    }

    std::int64_t now = 1'800'000'000'000;
    bool tutorialFinished = true; // of new players
    std::shared_ptr<Client> client = std::make_shared<Client>();
};
