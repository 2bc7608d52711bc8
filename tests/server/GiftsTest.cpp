#include "ServerTest.h"

#include "server/subjects/Account.h"
#include "server/subjects/Packs.h"
#include "server/subjects/Wallet.h"

namespace {

// What the server gives away: by the day, for videos, and for gems that were spent.
class GiftsTest : public ServerTest {
protected:
    static constexpr std::int64_t Hour = 60 * 60 * 1000;
    static constexpr std::int64_t Day = 24 * Hour;

    Json Enter(std::int64_t hoursEast = 0) {
        client = std::make_shared<Client>();
        server->Opened(client);
        const Json answer = Ask(*server, client, "login",
                                Json::Object().Set("userId", player).Set("timeZone", Json::Object().Set("currentOffsetMillis", hoursEast * Hour)));
        player = IdOf(answer);
        return answer;
    }
    Json Claim(const std::string& event, const Json& body = Json::Object()) { return Ask(*server, client, event, body); }
    void Change(const std::function<void(ServedPlayer&)>& change) {
        server->Transact([&] { change(*server->Find(player.Integer())); });
    }
    // The last broadcast of that name.
    Json Pushed(const std::string& event) const {
        const std::vector<Json> told = client->Told(event);
        if (told.empty())
            return {};
        return told.back().IsText() ? Json::Parse(told.back().Text()) : told.back();
    }

    std::unique_ptr<GameServer> server = Start();
    Json player = nullptr;
};

TEST_F(GiftsTest, ADayBeginsAtThePlayersMidnight) {
    now = 1'800'000'000'000 / Day * Day + 14 * Hour; // 23 o'clock nine hours further east
    const auto claim = [&](const char* event, int day) { return !Claim(event, Json::Object().Set("day", day)).IsNull(); };
    Enter(9);
    EXPECT_TRUE(claim("claim_daily_login_reward", 1));
    EXPECT_FALSE(claim("claim_daily_login_reward", 2));
    now += 2 * Hour;
    EXPECT_TRUE(claim("claim_video_ad_daily_login_reward", 1)) << "midnight has passed since";
    EXPECT_FALSE(claim("claim_video_ad_daily_login_reward", 1));
    const Json calendar = Enter(9)["dailyLoginRewardsInfo"];
    EXPECT_EQ(calendar["currentDay"].Integer(), 2);
    EXPECT_FALSE(calendar["claimed"].Bool());
    EXPECT_TRUE(claim("claim_daily_login_reward", 2));
    Enter(-9);
    EXPECT_FALSE(claim("claim_daily_login_reward", 3)) << "who flies west gets no second one";
}

TEST_F(GiftsTest, GemsComeBackOnceTheEventIsOver) {
    const auto spend = [&](std::int64_t gems) {
        client->packets.clear();
        Change([&](ServedPlayer& one) {
            Wallet(one).Add({.gems = gems});
            Wallet(one).Pay({.gems = gems});
        });
        return Pushed("cashback_update");
    };
    EXPECT_TRUE(Enter()["cashbackEvent"].IsNull());
    EXPECT_TRUE(spend(100).IsNull()) << "before it begins";
    now += 3 * Day;
    EXPECT_EQ(Enter()["cashbackEvent"]["remainingTimeInSeconds"].Integer(), 72 * 3600);
    EXPECT_EQ(spend(40)["currentRewardInGems"].Integer(), 0);
    EXPECT_EQ(spend(170)["currentRewardInGems"].Integer(), 31);
    EXPECT_TRUE(Claim("claim_cashback_reward").IsNull());
    now += 3 * Day - 1;
    EXPECT_EQ(Enter()["cashbackEvent"]["remainingTimeInSeconds"].Integer(), 1);
    now += 30 * Day; // it waits
    EXPECT_TRUE(spend(100).IsNull());
    const Json waiting = Enter();
    EXPECT_EQ(waiting["cashbackEvent"]["remainingTimeInSeconds"].Integer(), 0);
    const Json claimed = Claim("claim_cashback_reward", Json::Object().Set("rewardInGems", 5000));
    EXPECT_EQ(claimed["currencies"]["gems"].Integer(), waiting["currencies"]["gems"].Integer() + 31);
    EXPECT_TRUE(Claim("claim_cashback_reward").IsNull());
    EXPECT_EQ(Enter()["cashbackEvent"]["currentAmountOfGems"].Integer(), 0) << "the next one";
    now += 100 * Day;
    EXPECT_FALSE(Enter()["cashbackEvent"].IsNull());
}

TEST_F(GiftsTest, AGiftBoxHoldsWhatItsEntriesBring) {
    Enter();
    Change([](ServedPlayer& one) { AccountOf(one).bestArena = 4; });
    const auto claim = [&](const std::string& rewards) {
        return !Claim("video_ad_giftbox", Json::Parse(R"({"rewardInfo":[)" + rewards + "]}")).IsNull();
    };
    const std::string coins = R"({"currencies":{"coins":200,"gems":0}})";
    const std::string silver = R"({"pack":{"typeId":1,"level":3}})"; // rolled when arena 3 was the best
    EXPECT_FALSE(claim(R"({"currencies":{"coins":1000000,"gems":0}})"));
    EXPECT_FALSE(claim(coins + "," + coins)) << "each entry brings one";
    EXPECT_FALSE(claim(R"({"pack":{"typeId":1,"level":5}})")) << "of an arena that isn't open";
    EXPECT_FALSE(claim(coins + "," + silver + R"(,{"currencies":{"coins":0,"gems":3}})"));
    EXPECT_TRUE(claim(coins + "," + silver));
    EXPECT_TRUE(claim(R"({"currencies":{"coins":0,"gems":3}})"));
    EXPECT_FALSE(claim(coins)) << "two a day";
    now += Day;
    EXPECT_TRUE(claim(coins));

    int opened = 1;
    for (int i = 0; i < 20; ++i) {
        Enter(i % 2 == 0 ? -14 : 14);
        opened += claim(coins) + claim(coins);
    }
    EXPECT_LE(opened, 4) << "only a later day brings new ones";
}

TEST_F(GiftsTest, AClockThatRanAheadBlocksNothing) {
    const auto take = [&] {
        const int day = int(Enter()["dailyLoginRewardsInfo"]["currentDay"].Integer());
        return !Claim("claim_daily_login_reward", Json::Object().Set("day", day)).IsNull() + !Claim("open_free_pack").IsNull() +
               !Claim("open_free_pack").IsNull() + !Claim("unlock_match_pack", Json::Object().Set("indexOfPack", 0)).IsNull();
    };
    Enter();
    Change([](ServedPlayer& one) {
        WinMatchPack(one, 0);
        WinMatchPack(one, 0);
    });
    now += 365 * Day;
    EXPECT_EQ(take(), 4);
    now -= 365 * Day;
    EXPECT_EQ(take(), 0);
    now += Day;
    EXPECT_FALSE(Claim("open_match_pack", Json::Object().Set("indexOfPack", 0)).IsNull());
    EXPECT_EQ(take(), 3);
}

} // namespace
