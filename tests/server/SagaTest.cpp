#include "server/subjects/Store.h"
#include "tests/server/ServerTest.h"

namespace {

constexpr std::int64_t Hour = 60 * 60 * 1000;
constexpr int Goal = 4, Miss = 5, Green = 3, Red = 1;

class SagaTest : public ServerTest {
protected:
    void SetUp() override {
        server = Start();
        id = IdOf(LogIn(*server, client));
    }

    Json Get() { return Ask(*server, client, "get_saga_event", Json::Object().Set("eventId", "2"))["sagaEvent"]; }
    Json Begin(int stage) {
        return Ask(*server, client, "start_saga_match", Json::Object().Set("eventId", "2").Set("stage", stage));
    }
    Json Finish(int stage, int goalType) {
        return Ask(*server, client, "saga_match_finish",
                   Json::Object().Set("eventId", "2").Set("goalType", goalType).Set("stageId", stage))["sagaEvent"];
    }
    Json Play(int stage, int goalType) {
        EXPECT_FALSE(Begin(stage).IsNull()) << stage;
        now += 3000;
        return Finish(stage, goalType);
    }
    Json Claim(std::int64_t prize) {
        return Ask(*server, client, "saga_event_finished", Json::Object().Set("eventId", "2").Set("prize", prize));
    }
    Json Events() { return Ask(*server, client, "login", Json::Object().Set("userId", id))["activeEvents"]; }
    Json Buy(const char* order, const char* product) {
        return BuyInStore(*server, Json::Object().Set("order", order).Set("productId", product).Set("userId", std::to_string(id.Integer())));
    }

    std::unique_ptr<GameServer> server;
    Json id;
};

TEST_F(SagaTest, FollowsTheCup) {
    EXPECT_EQ(Events().Items().size(), 1u) << "the cup alone";
    EXPECT_TRUE(Get().IsNull());
    now += 49 * Hour;
    ASSERT_EQ(Events().Items().size(), 2u) << "announced on the cup's last day";
    EXPECT_EQ(Get()["lives"].Integer(), 10);
    EXPECT_EQ(Get()["progressState"]["stages"][std::size_t(0)]["usersCompleted"].Integer(), 0) << "nobody has begun";
    EXPECT_TRUE(Begin(1).IsNull());
    now += 24 * Hour;
    ASSERT_EQ(Events().Items().size(), 1u);
    EXPECT_EQ(Events()[std::size_t(0)]["eventId"].Text(), "2");
    now += 120 * Hour;
    EXPECT_EQ(Events()[std::size_t(0)]["eventId"].Text(), "1") << "and all of it again";
    EXPECT_TRUE(Claim(0).IsNull()) << "too late";
}

TEST_F(SagaTest, AStageCostsALifeUnlessItIsPassed) {
    now += 73 * Hour;
    EXPECT_TRUE(Begin(2).IsNull()) << "not open yet";
    EXPECT_TRUE(Finish(1, Goal).IsNull()) << "not started";
    EXPECT_FALSE(Begin(1).IsNull());
    EXPECT_EQ(Get()["lives"].Integer(), 9);
    EXPECT_TRUE(Finish(1, Goal).IsNull()) << "nobody shoots so fast";
    now += 3000;
    EXPECT_TRUE(Finish(1, Red).IsNull()) << "the stage has no target";
    EXPECT_TRUE(Finish(1, 0).IsNull()) << "no result at all";
    const Json passed = Finish(1, Goal);
    EXPECT_EQ(passed["lives"].Integer(), 10);
    EXPECT_TRUE(passed["progressState"]["stages"][std::size_t(0)]["completed"].Bool());
    EXPECT_TRUE(Finish(1, Goal).IsNull()) << "sent twice";
    EXPECT_EQ(Play(2, Goal)["lives"].Integer(), 9) << "a goal beside the green target";
    EXPECT_FALSE(Begin(2).IsNull());
    EXPECT_FALSE(Begin(2).IsNull()) << "the one before is lost";
    EXPECT_EQ(Get()["lives"].Integer(), 7);
    now += 3000;
    EXPECT_EQ(Finish(2, Green)["lives"].Integer(), 8);
    for (int i = 8; i > 0; --i)
        Play(3, Miss);
    EXPECT_TRUE(Begin(3).IsNull()) << "no life is left";

    const auto watch = [&](int lives) {
        return Ask(*server, client, "video_ad_free_saga_life", Json::Object().Set("eventId", "2").Set("amountOfLives", lives));
    };
    EXPECT_TRUE(watch(50).IsNull());
    EXPECT_TRUE(watch(1)["success"].Bool());
    EXPECT_TRUE(watch(1)["success"].Bool());
    EXPECT_TRUE(watch(1).IsNull()) << "two a day";
    client->packets.clear();
    EXPECT_EQ(Buy("a", "saga_lives_3").Text(), "paid");
    ASSERT_EQ(client->packets.size(), 1u);
    EXPECT_NE(client->packets[0].find("saga_lives_bought"), std::string::npos);
    EXPECT_EQ(Buy("a", "saga_lives_3").Text(), "paid") << "the same order";
    EXPECT_EQ(Get()["lives"].Integer(), 5);
    now += 96 * Hour;
    EXPECT_EQ(Buy("b", "saga_lives_3").Text(), "refused") << "nobody needs them any more";
}

TEST_F(SagaTest, ThePrizeIsPaidOnce) {
    now += 73 * Hour;
    for (int stage = 1; stage <= 10; ++stage) {
        const Json match = Begin(stage);
        now += 3000;
        Finish(stage, int(match["objectives"][std::size_t(0)].Integer()));
    }
    EXPECT_TRUE(Begin(11).IsNull());
    EXPECT_TRUE(Claim(55).IsNull()) << "it still runs";
    now += 96 * Hour;
    const Json result = Get()["finishedState"];
    EXPECT_EQ(result["usersCompleted"].Integer(), 646);
    EXPECT_EQ(result["userReward"].Integer(), 55);
    EXPECT_TRUE(Claim(36000).IsNull());
    const std::int64_t before = Ask(*server, client, "login", Json::Object().Set("userId", id))["currencies"]["gems"].Integer();
    EXPECT_EQ(Claim(55)["currencies"]["gems"].Integer(), before + 55);
    EXPECT_TRUE(Claim(55).IsNull());
    EXPECT_TRUE(Events().Items().empty());
}

TEST_F(SagaTest, TenFriendsBringLives) {
    tutorialFinished = false;
    SetUp();
    now += 49 * Hour;
    const Json tracking = Ask(*server, client, "login", Json::Object().Set("userId", id))["trackingId"];
    const auto other = std::make_shared<Client>();
    server->Opened(other);
    const auto invite = [&] {
        const Json invitation = Json::Object().Set("viralLoginId", std::stoll(tracking.Text()));
        return IdOf(Ask(*server, other, "login", Json::Object().Set("userId", nullptr).Set("trackingInfo", invitation)));
    };
    const auto learn = [&](const char* lesson) { Ask(*server, other, "tutorial_explanation_finished", Json::Object().Set(lesson, true)); };
    const Json friendId = invite();
    learn("shotTutorialFinished");
    EXPECT_EQ(Get()["lives"].Integer(), 10) << "he may be made up";
    learn("metaTutorialFinished");
    learn("metaTutorialFinished");
    EXPECT_EQ(Get()["lives"].Integer(), 13) << "once";
    const Json told = Events()[std::size_t(1)]["lives"];
    ASSERT_EQ(told.Items().size(), 1u);
    EXPECT_EQ(told[std::size_t(0)]["amount"].Integer(), 3);
    EXPECT_EQ(told[std::size_t(0)]["referral"]["userIdentity"]["userId"], friendId);
    EXPECT_TRUE(Events()[std::size_t(1)]["lives"].IsNull()) << "he knows it";
    for (int i = 0; i < 20; ++i) {
        invite();
        learn("shotTutorialFinished");
        learn("metaTutorialFinished");
    }
    EXPECT_EQ(Get()["lives"].Integer(), 40);
}

} // namespace
