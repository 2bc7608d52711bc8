#include "Journey.h"

#include "login/user/UserModelTX.h"
#include "platform/base/Clock.h"
#include "pvp/friends/AsyncChallengeMatchModel.h"
#include "pvp/match/PvPMatchModel.h"
#include "settings/deployment/Deployment.h"

namespace {

// Friends of the player who speak with the server as games do, without being one.
class FriendsJourney : public Journey {
protected:
    struct Friend final : GameServer::Connection {
        void Send(std::string packet) override { packets.push_back(std::move(packet)); }
        void Close() override {}

        std::vector<std::string> packets;
        std::int64_t id = 0;
    };

    void SetUp() override {
        server = std::make_unique<LocalServer>(
            LocalServer::Options{.game = {.clock = [ahead = ahead] { return Clock::WallMicroseconds() / 1000 + *ahead; }}});
        Deployment::Set({.localPort = server->Port()});
    }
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
            game.Receive(player, event, body, 7);
            for (const std::string& packet : player->packets)
                if (packet.starts_with("437"))
                    answer = Json::Parse(packet.substr(3))[std::size_t(0)];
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
        *ahead += 70000;
        const std::string id = start["matchStarting"]["matchId"].Text();
        const SendOfflineChallengeRequest result{.challengeId = id, .stats = {.score = 15 * goals, .shots = 12, .goals = goals}};
        EXPECT_TRUE(Ask(player, challenge.empty() ? "async_challenge_match_finished" : "async_challenge_second_match_finished",
                        Json::Parse(WriteRecordJson(result)))["status"].Bool());
        return id;
    }

    std::shared_ptr<std::atomic<std::int64_t>> ahead = std::make_shared<std::atomic<std::int64_t>>(0);
};

TEST_F(FriendsJourney, ThePlayerFindsHisFriends) {
    Start();
    WaitFor("Play/Button");
    const auto tafari = Enter("Tafari_16");
    const auto musa = Enter("Musa");
    const auto dario = Enter("xDariox");
    Leave(dario);
    Tap("Play/Button");
    WaitFor("Ways/Friends");
    Tap("Ways/Friends");
    WaitFor("Content/Connect/Button");
    Rest();
    Look("friends_connect");
    Tap("Content/Connect/Button");
    WaitFor("All/Rows/List/ItemRenderer002");
    EXPECT_TRUE(IsShown("Online/There/List/ItemRenderer001"));
    // He challenges the player, and says no to another one.
    PlayAlone(musa, {}, 9);
    Leave(musa);
    Tap("Tabs/ItemRenderer002");
    WaitFor("Play/Button");
    Tap("Play/Button");
    Tap("Ways/Friends");
    Rest();
    Look("friends_connected");
    Ask(tafari, "challenge_user", Json::Object().Set("userId", UserModelTX::Instance().UserId()));
    WaitFor("Card/Refuse");
    Rest();
    Look("friends_challenged");
    Tap("Card/Refuse");
    WaitUntilGone("Card/Refuse");
    Ask(tafari, "cancel_challenge", Json::Object().Set("challengeId", ""));
    Tap("Online/There/List/ItemRenderer000/Keys/Play");
    WaitFor("Search/Cancel");
    Rest();
    Look("friends_waiting");
    Tap("Search/Cancel");
    WaitUntilGone("Search/Cancel");
}

TEST_F(FriendsJourney, ChallengesArePlayedAlone) {
    Start();
    WaitFor("Play/Button");
    const auto musa = Enter("Musa");
    Tap("Play/Button");
    Tap("Ways/Friends");
    WaitFor("Content/Connect/Button");
    Tap("Content/Connect/Button");
    WaitFor("All/Rows/List/ItemRenderer000");
    Tap("All/Rows/List/ItemRenderer000/Keys/Play");

    const auto play = [this](const std::string& name) {
        AsyncChallengeMatchModel& match = AsyncChallengeMatchModel::Instance();
        ASSERT_TRUE(host->StepUntil([&] { return match.MatchInfo() && match.GetMatchStatus() == MatchStatus::Playing; }, 20));
        Rest();
        Do("0 swipe 0.5 0.3 to 0.5 0.55 in 0.12");
        Rest(1.5);
        Look(name);
        WaitFor("Continue/Button", 90);
        Rest();
    };
    const auto openFriends = [this] {
        Tap("Play/Button");
        Tap("Ways/Friends");
        WaitFor("All/Rows/List/ItemRenderer000");
    };
    play("friends_alone_match");
    Look("friends_alone_sent");
    EXPECT_EQ(TextOf("Card/ScoreTheirs"), "-");
    const std::string score = TextOf("Card/ScoreMine");
    Tap("Continue/Button");
    WaitUntilGone("Continue/Button");
    openFriends();
    Look("friends_sent");
    EXPECT_FALSE(IsShown("All/Rows/List/ItemRenderer000/Keys/Play"));

    // He plays, and has the better of it. The result goes with a tap.
    const Json challenge = Ask(musa, "get_online_friends", FriendsOfMusa())["friends"][std::size_t(0)]["asyncChallengesInfos"][std::size_t(0)];
    EXPECT_EQ(std::to_string(challenge["chalengerScore"]["score"].Integer()), score);
    PlayAlone(musa, challenge["challengeId"].Text(), 10);
    Tap("Tabs/ItemRenderer002");
    WaitFor("Play/Button");
    openFriends();
    Look("friends_result");
    Tap("All/Rows/List/ItemRenderer000/Keys/Play");
    EXPECT_EQ(TextOf("Rows/List/ItemRenderer000/Keys/Play/Caption"), "Challenge");

    // His own challenge is easy to beat.
    PlayAlone(musa, {}, 0);
    Tap("Tabs/ItemRenderer002");
    WaitFor("Play/Button");
    openFriends();
    Tap("All/Rows/List/ItemRenderer000/Keys/Play");
    play("friends_alone_answer");
    Look("friends_alone_won");
    EXPECT_EQ(TextOf("Card/ScoreTheirs"), "0");
}

TEST_F(FriendsJourney, ALevelDuelGoesOnAndAWonOneBringsAPack) {
    Start();
    WaitFor("Play/Button");
    const auto musa = Enter("Musa");
    Tap("Play/Button");
    Tap("Ways/Friends");
    WaitFor("Content/Connect/Button");
    Tap("Content/Connect/Button");
    WaitFor("All/Rows/List/ItemRenderer000");
    Tap("Tabs/ItemRenderer002");
    WaitFor("Play/Button");
    Leave(musa);
    server->WithGame([&](GameServer& game) { game.Opened(musa); });
    Ask(musa, "login", Json::Object().Set("userId", musa->id));
    Ask(musa, "notify_my_friends", FriendsOfMusa());
    WaitFor("FriendCameOnlineNotification");
    Look("friend_came_online");

    // He searches in the same arena, and then stands there: after a minute without a goal it is level.
    Ask(musa, "start_global_match_making_in_arena", Json::Object().Set("arenaLevel", 0));
    Tap("Play/Button");
    Tap("Ways/Duel");
    WaitFor("ItemRenderer000/Card/Enter");
    Rest();
    Tap("ItemRenderer000/Card/Enter");
    WaitFor("PvPMatchUI/Header", 40);
    WaitFor("PvPMatchUI/ExtraTime", 90);
    Look("duel_extra_time");
    const PvPMatchModel& match = PvPMatchModel::Instance();
    while (match.MatchInfo() && match.Score() == 0)
        Do("0 swipe 0.5 0.25 to 0.56 0.6 in 0.2");
    WaitFor("EndGamePopup/Page/Continue", 40);
    Rest(1.5);
    Look("duel_pack");
    EXPECT_EQ(TextOf("Page/Title"), "Winner");
}

} // namespace
