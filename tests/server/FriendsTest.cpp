#include "records/login/FriendRecords.h"
#include "records/pvp/AsyncChallengeRecords.h"
#include "server/subjects/Duels.h"
#include "server/subjects/Network.h"
#include "tests/server/ServerTest.h"

using namespace Kavrin::Torvane::Social;
using Kavrin::Torvane::SnIdentity;

namespace {

constexpr std::int64_t Second = 1000;

class FriendsTest : public ServerTest {
protected:
    struct Game {
        std::string name;
        std::shared_ptr<Client> client = std::make_shared<Client>();
        std::int64_t id = 0;
    };

    void SetUp() override {
        server = Start();
        for (Game* const game : {&ada, &ben}) {
            game->id = IdOf(LogIn(*server, game->client)).Integer();
            Ask(*server, game->client, "sn_link", Json::Object().Set("snIdentity", Json::Object().Set("type", 2).Set("id", game->name)));
        }
        now += Second;
    }
    template <class Answer, class Request>
    Answer Say(Game& game, const char* event, const Request& request) {
        const Json answer = Ask(*server, game.client, event, Json::Parse(WriteRecordJson(request)));
        return answer.IsNull() ? Answer{} : answer.As<Answer>();
    }
    static int Told(const Game& game, const std::string& event) {
        return int(game.client->Told(event).size());
    }
    void Pass(std::int64_t milliseconds) {
        for (const std::int64_t end = now + milliseconds; now < end;) {
            now = std::min(now + 100, end);
            server->RunTimers();
        }
    }
    FriendWithScore Row(Game& game, const Game& other) {
        const auto answer = Say<GetFriendsResponse>(game, "get_online_friends", GetFriendsRequest{{{SocialNetworkType::FACEBOOK, other.name}}});
        return answer.friends.empty() ? FriendWithScore{} : answer.friends.front();
    }
    ChallengeUserResponse Challenge(Game& game, const Game& other) {
        return Say<ChallengeUserResponse>(game, "challenge_user", ChallengeUserRequest{other.id});
    }
    RespondToChallenegStatus Respond(Game& game, const std::string& id, bool accept) {
        return Say<RespondToChallengeResponse>(game, "respond_to_challenge", RespondToChallengeRequest{id, accept}).status;
    }

    std::unique_ptr<GameServer> server;
    Game ada{"ada"}, ben{"ben"};
};

TEST_F(FriendsTest, FriendsLearnOfEachOther) {
    EXPECT_EQ((*AnswerOfNetwork(*server, "ada/friends", ""))["data"][std::size_t(0)]["id"].Text(), "ben");
    const auto online = Say<NotifyMyFriendsResponse>(ada, "notify_my_friends", NotifyMyFriendsRequest{{{SocialNetworkType::FACEBOOK, "ben"}}});
    ASSERT_EQ(online.onlineFriends.size(), 1u);
    EXPECT_EQ(online.onlineFriends.front().userIdentity.userId, ben.id);
    EXPECT_EQ(Told(ben, "friend_online"), 1);
    EXPECT_TRUE(Row(ada, ben).online);
    server->Closed(ben.client);
    EXPECT_FALSE(Row(ada, ben).online);
    EXPECT_EQ(Challenge(ada, ben).status, ChallengeUserStatus::ChallengeeNotOnline);
}

TEST_F(FriendsTest, AnInvitationEndsOnceAndFreesBoth) {
    const auto isFree = [&](const Game& game) {
        bool free = false;
        server->Transact([&] { free = EngagementOf(*server->Find(game.id)) == Engagement::None; });
        return free;
    };
    const ChallengeUserResponse first = Challenge(ada, ben);
    ASSERT_EQ(first.status, ChallengeUserStatus::OK);
    EXPECT_EQ(Told(ben, "challenge_received"), 1);
    EXPECT_EQ(Challenge(ben, ada).status, ChallengeUserStatus::UserIsAlreadyInChallenge);
    EXPECT_TRUE(Ask(*server, ben.client, "start_global_match_making_in_arena", Json::Object().Set("arenaLevel", 0)).IsNull());
    EXPECT_EQ(Respond(ada, first.challengeId, true), RespondToChallenegStatus::ChallengerCanceledChallenge) << "it isn't his to accept";
    EXPECT_EQ(Respond(ben, first.challengeId, false), RespondToChallenegStatus::OK);
    EXPECT_TRUE(isFree(ben));
    EXPECT_FALSE(isFree(ada)) << "he still waits";
    const auto cancel = [&] { return Say<CancelChallengeResponse>(ada, "cancel_challenge", CancelChallengeRequest{}).status; };
    EXPECT_EQ(cancel(), CancelChallengeResponseStatus::OK);
    EXPECT_EQ(cancel(), CancelChallengeResponseStatus::OK);

    const std::string second = Challenge(ada, ben).challengeId;
    Pass(42 * Second);
    EXPECT_FALSE(isFree(ben));
    Pass(2 * Second);
    EXPECT_TRUE(isFree(ada) && isFree(ben)) << "the challenger's clock still runs for a second";
    EXPECT_EQ(Respond(ben, second, true), RespondToChallenegStatus::ChallengerCanceledChallenge);
    EXPECT_EQ(Told(ada, "challenge_match_starting"), 0);

    const std::string third = Challenge(ada, ben).challengeId;
    EXPECT_EQ(Respond(ben, third, true), RespondToChallenegStatus::OK);
    EXPECT_EQ(Told(ada, "challenge_match_starting") + Told(ben, "challenge_match_starting"), 2);
    EXPECT_EQ(cancel(), CancelChallengeResponseStatus::Failed) << "too late";
}

TEST_F(FriendsTest, WhoeverPlaysIsNotInvited) {
    constexpr std::int64_t Hour = 60 * 60 * Second;
    const auto expect = [&](ChallengeUserStatus status, const char* match) {
        EXPECT_EQ(Challenge(ada, ben).status, status) << match;
        Say<CancelChallengeResponse>(ada, "cancel_challenge", CancelChallengeRequest{});
    };
    Ask(*server, ben.client, "start_single_match", Json::Object());
    expect(ChallengeUserStatus::ChallengeeIsInMatch, "solo");
    Ask(*server, ben.client, "finish_singleplayer_match", Json::Object().Set("score", 0).Set("coins", 0).Set("claimCoins", false));
    expect(ChallengeUserStatus::OK, "none");
    now += 73 * Hour;
    ASSERT_FALSE(Ask(*server, ben.client, "start_saga_match", Json::Object().Set("eventId", "2").Set("stage", 1)).IsNull());
    expect(ChallengeUserStatus::ChallengeeIsInMatch, "saga");
    Ask(*server, ben.client, "login", Json::Object().Set("userId", ben.id));
    expect(ChallengeUserStatus::OK, "none any more");
    now += 120 * Hour;
    ASSERT_FALSE(Ask(*server, ben.client, "start_free_kick_match", Json::Object().Set("eventId", "1").Set("stage", 0)).IsNull());
    expect(ChallengeUserStatus::ChallengeeIsInMatch, "cup");
}

// Answers that come at any moment: either both play, or both are free. CANCELS=1000 tries more of them.
TEST_F(FriendsTest, NobodyWaitsForSomebodyWhoIsNotThere) {
    Random dice(5);
    int played = 0;
    for (int i = 0; i < Cancels(); ++i) {
        const std::string id = Challenge(ada, ben).challengeId;
        ASSERT_FALSE(id.empty()) << i;
        Pass(dice.Range(41000, 45000));
        const bool isAccepted = Respond(ben, id, true) == RespondToChallenegStatus::OK;
        const auto canceled = Say<CancelChallengeResponse>(ada, "cancel_challenge", CancelChallengeRequest{id}).status;
        ASSERT_EQ(isAccepted, canceled == CancelChallengeResponseStatus::Failed) << i;
        played += isAccepted;
        if (isAccepted)
            Pass(110 * Second);
    }
    EXPECT_GT(played, 5);
    EXPECT_LT(played, Cancels() - 5);
}

TEST_F(FriendsTest, EachPlaysAlone) {
    const auto challenge = Say<AsyncChallengeUserResponse>(ada, "async_challenge_user", AsyncChallengeUserRequest{ben.id});
    ASSERT_TRUE(challenge.success);
    const std::string id = challenge.matchStarting->matchId;
    EXPECT_TRUE(Row(ben, ada).asyncChallengesInfos.empty()) << "not played yet";
    const auto finish = [&](Game& game, bool isAnswer, const MatchStats& stats) {
        return Say<SendOfflineChallengeResponse>(game, isAnswer ? "async_challenge_second_match_finished" : "async_challenge_match_finished",
                                                 SendOfflineChallengeRequest{.challengeId = id, .stats = stats})
            .status;
    };
    const MatchStats honest{.score = 30, .shots = 10, .goals = 2};
    EXPECT_FALSE(finish(ada, false, honest)) << "before its time has passed";
    Pass(75 * Second);
    for (const MatchStats& lie : {MatchStats{.score = 30, .shots = 300, .goals = 2}, MatchStats{.score = 9000, .shots = 10, .goals = 10},
                                  MatchStats{.score = 90, .shots = 10, .goals = 2, .playerBonuses = 60},
                                  MatchStats{.score = 30, .shots = 1, .goals = 2}, MatchStats{.score = 900, .shots = 10, .ballBonuses = 900}})
        EXPECT_FALSE(finish(ada, false, lie)) << WriteRecordJson(lie);
    EXPECT_TRUE(finish(ada, false, honest));
    EXPECT_FALSE(finish(ada, false, {.score = 45, .shots = 10, .goals = 3})) << "the first result counts";
    EXPECT_FALSE(finish(ada, true, honest)) << "one's own challenge";

    ASSERT_EQ(Row(ben, ada).asyncChallengesInfos.size(), 1u);
    EXPECT_EQ(Row(ben, ada).asyncChallengesInfos.front().chalengerScore->score, 30);
    EXPECT_FALSE(Say<AsyncChallengeUserResponse>(ben, "async_challenge_user", AsyncChallengeUserRequest{ada.id}).success);
    const auto answer = Say<RespondToAsyncChallengeResponse>(ben, "respond_to_async_challenge", RespondToAsyncChallengeRequest{id});
    ASSERT_TRUE(answer.success);
    EXPECT_EQ(answer.opponentStats->goals, 2);
    EXPECT_EQ(answer.matchStarting->matchIdHash, challenge.matchStarting->matchIdHash);
    Pass(75 * Second);
    EXPECT_TRUE(finish(ben, true, {.score = 45, .shots = 10, .goals = 3}));

    const FriendWithScore row = Row(ada, ben);
    EXPECT_EQ(row.asyncChallengesInfos.front().chalengeeScore->score, 45);
    EXPECT_EQ(row.friendWins, 1);
    EXPECT_EQ(row.myWins, 0);
    Say<SendOfflineChallengeResponse>(ada, "acknowledge_async_challenge_result", AcknowledgeAsyncChallengeResultRequest{id});
    EXPECT_TRUE(Row(ada, ben).asyncChallengesInfos.empty());
}

// The second time is for accidents.
TEST_F(FriendsTest, AMatchAloneBeginsTwiceAtMost) {
    const auto challenge = [&] { return Say<AsyncChallengeUserResponse>(ada, "async_challenge_user", AsyncChallengeUserRequest{ben.id}); };
    const auto first = challenge();
    ASSERT_TRUE(first.success);
    EXPECT_EQ(Challenge(ben, ada).status, ChallengeUserStatus::ChallengeeIsInMatch);
    const auto second = challenge();
    ASSERT_TRUE(second.success);
    const std::string id = second.matchStarting->matchId;
    EXPECT_EQ(id, first.matchStarting->matchId);
    Pass(75 * Second);
    Say<SendOfflineChallengeResponse>(ada, "async_challenge_match_finished",
                                      SendOfflineChallengeRequest{.challengeId = id, .stats = {.score = 30, .shots = 10, .goals = 2}});
    EXPECT_EQ(Challenge(ben, ada).status, ChallengeUserStatus::OK);
    Say<CancelChallengeResponse>(ben, "cancel_challenge", CancelChallengeRequest{});

    for (const bool begins : {true, true, false, false})
        EXPECT_EQ(Say<RespondToAsyncChallengeResponse>(ben, "respond_to_async_challenge", RespondToAsyncChallengeRequest{id}).success, begins);
    EXPECT_EQ(Row(ada, ben).myWins, 1);
}

} // namespace
