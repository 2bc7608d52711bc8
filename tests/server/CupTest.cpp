#include "server/subjects/Store.h"
#include "tests/server/ServerTest.h"

namespace {

constexpr std::int64_t Hour = 60 * 60 * 1000;
constexpr int Red = 1, Green = 3, Goal = 4, Miss = 5, Emerald = 7, Quartz = 6;

class CupTest : public ServerTest {
protected:
    void SetUp() override {
        server = Start();
        id = IdOf(LogIn(*server, client));
    }

    Json Say(const char* event, Json body = Json::Object()) { return Ask(*server, client, event, body.Set("eventId", "1")); }
    Json Stage(std::size_t index) { return Say("get_free_kick_event")["stages"][index]; }
    // How many shots lie there; the first price is the free one.
    std::int64_t FreeShots(std::size_t index) {
        const Json price = Stage(index)["prices"][std::size_t(0)];
        return price["freeShot"].Bool() ? price["amount"].Integer() : 0;
    }
    bool Begin(int stage) { return Say("start_free_kick_match", Json::Object().Set("stage", stage))["success"].Bool(); }
    bool Shoot(int goalType) {
        now += 2000;
        return !Say("update_free_kick_match_status", Json::Object().Set("goalType", goalType)).IsNull();
    }
    Json Finish() { return Say("free_kick_match_finish")["stateAfterMatchFinished"]["temporaryStates"]; }
    Json Active() { return Say("get_active_match")["activeFreeKickMatch"]; }
    std::string Buy(const char* order, int stage) {
        return BuyInStore(*server, Json::Object()
                                       .Set("order", order)
                                       .Set("productId", "freekick_shots_3")
                                       .Set("userId", std::to_string(id.Integer()))
                                       .Set("parameters", Json::Object().Set("stageId", std::to_string(stage)).Set("eventId", "1")));
    }

    std::unique_ptr<GameServer> server;
    Json id;
};

TEST_F(CupTest, EachShotWinsItsPack) {
    EXPECT_GT(Stage(0)["rewards"][std::size_t(0)]["pack"]["totalCards"].Integer(), 0) << "the whole pack is described";
    EXPECT_FALSE(Shoot(Goal)) << "no match runs";
    EXPECT_EQ(FreeShots(0), 1);
    ASSERT_TRUE(Begin(0));
    ASSERT_EQ(client->packets.size(), 2u) << "the match comes by itself";
    EXPECT_NE(client->packets[1].find("free_kick_match_starting"), std::string::npos) << "after the answer";
    EXPECT_EQ(FreeShots(0), 0);
    EXPECT_FALSE(Begin(0)) << "its shot is used";
    EXPECT_TRUE(Finish().IsNull()) << "a shot is left";
    EXPECT_TRUE(Say("update_free_kick_match_status", Json::Object().Set("goalType", Goal)).IsNull()) << "nobody shoots so fast";
    EXPECT_FALSE(Shoot(0)) << "no result at all";
    EXPECT_TRUE(Shoot(Green));
    EXPECT_FALSE(Shoot(Green)) << "no shot is left";
    EXPECT_EQ(Active()["matchStatus"]["numOfShotsLeft"].Integer(), 0) << "the packs wait for the next login";
    const Json packs = Finish();
    ASSERT_EQ(packs.Items().size(), 1u);
    EXPECT_EQ(packs[std::size_t(0)]["pack"]["typeId"].Integer(), Emerald);
    EXPECT_TRUE(Finish().IsNull()) << "claimed twice";
    EXPECT_TRUE(Active().IsNull());
}

TEST_F(CupTest, ShotsAreNeverLost) {
    ASSERT_TRUE(Begin(0));
    ASSERT_TRUE(Begin(1)) << "nobody has shot yet";
    EXPECT_EQ(FreeShots(0), 1) << "back in its stage";
    EXPECT_EQ(Buy("a", 2), "paid");
    EXPECT_EQ(Active()["matchStatus"]["numOfShotsLeft"].Integer(), 3);
    EXPECT_EQ(FreeShots(1), 1);
    EXPECT_TRUE(Shoot(Miss));
    EXPECT_FALSE(Begin(1)) << "a match has begun";
    EXPECT_EQ(Buy("b", 2), "paid");
    EXPECT_EQ(Active()["matchStatus"]["numOfShotsLeft"].Integer(), 2) << "the new ones wait";
    EXPECT_EQ(FreeShots(2), 4);
    now += 73 * Hour;
    EXPECT_TRUE(Stage(0).IsNull()) << "the cup is over";
    EXPECT_EQ(Buy("c", 2), "refused");
    EXPECT_TRUE(Shoot(Goal));
    EXPECT_TRUE(Shoot(Goal));
    const Json packs = Finish();
    ASSERT_EQ(packs.Items().size(), 2u) << "what was begun is paid";
    EXPECT_EQ(packs[std::size_t(1)]["pack"]["typeId"].Integer(), Quartz);
}

TEST_F(CupTest, AMatchFromADateToComeGoesOn) {
    ASSERT_TRUE(Begin(0));
    now -= 365 * 24 * Hour;
    EXPECT_EQ(Active()["matchStatus"]["numOfShotsLeft"].Integer(), 1);
    EXPECT_TRUE(Shoot(Miss));
    EXPECT_FALSE(Finish().IsNull());
}

TEST_F(CupTest, AVideoBringsAShot) {
    const auto watch = [&](int shots) {
        return Say("video_ad_free_kick_shot", Json::Object().Set("stageId", 0).Set("amountOfLives", shots))["success"].Bool();
    };
    EXPECT_FALSE(watch(50));
    EXPECT_TRUE(watch(1));
    EXPECT_EQ(FreeShots(0), 2);
}

} // namespace
