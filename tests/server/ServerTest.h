#pragma once

#include "tests/server/GameClient.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>

// A server for each test, on a clock that the test moves.
class ServerTest : public testing::Test {
protected:
    using Client = GameClient;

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
        const std::optional<Json> answer = client->Ask(server, event, body);
        EXPECT_TRUE(answer) << event << " has no answer";
        return answer.value_or(Json());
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
