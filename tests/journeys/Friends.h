#pragma once

#include "Journey.h"

#include "login/user/UserModelTX.h"
#include "pvp/friends/AsyncChallengeMatchModel.h"
#include "tests/server/GameClient.h"

// Friends of the player who speak with the server as games do, without being one.
class JourneyWithFriends : public Journey {
protected:
    using Journey::Journey;
    struct Friend final : GameClient {
        std::int64_t id = 0;
    };

    // Lets so much time go by on the server's clock.
    virtual void Pass(int seconds) = 0;

    std::shared_ptr<Friend> Enter(const std::string& name) {
        auto player = std::make_shared<Friend>();
        server->WithGame([&](GameServer& game) { game.Opened(player); });
        player->id = Ask(player, "login", Json::Object().Set("userId", nullptr))["userInfoExtended"]["userInfo"]["userIdentity"]["userId"].Integer();
        Ask(player, "change_user_name", Json::Object().Set("name", name));
        Ask(player, "sn_link", Json::Object().Set("snIdentity", Json::Object().Set("type", 2).Set("id", name)));
        return player;
    }
    Json Ask(const std::shared_ptr<Friend>& player, const std::string& event, const Json& body) {
        Json answer;
        server->WithGame([&](GameServer& game) {
            player->packets.clear();
            answer = player->GameClient::Ask(game, event, body).value_or(Json());
        });
        return answer;
    }
    static Json FriendsOfMusa() {
        const Kavrin::Torvane::SnIdentity me = UserModelTX::Instance().Me()->userInfo.userIdentity.snIdentities.front();
        return Json::Object().Set("friendsSnIdentities", Json::List({Json::Parse(WriteRecordJson(me))}));
    }
    void Leave(const std::shared_ptr<Friend>& player) {
        server->WithGame([&](GameServer& game) { game.Closed(player); });
    }
    // Plays his part of a challenge. None begins a new one.
    std::string PlayAlone(const std::shared_ptr<Friend>& player, const std::string& challenge, int goals) {
        const Json start = challenge.empty()
                               ? Ask(player, "async_challenge_user", Json::Object().Set("userId", UserModelTX::Instance().UserId()))
                               : Ask(player, "respond_to_async_challenge", Json::Object().Set("challengeId", challenge));
        Pass(70);
        const std::string id = start["matchStarting"]["matchId"].Text();
        const SendOfflineChallengeRequest result{.challengeId = id, .stats = {.score = 15 * goals, .shots = 12, .goals = goals}};
        EXPECT_TRUE(Ask(player, challenge.empty() ? "async_challenge_match_finished" : "async_challenge_second_match_finished",
                        Json::Parse(WriteRecordJson(result)))["status"].Bool());
        return id;
    }
};
