#include "records/store/PromotionInfo.h"
#include "server/subjects/Account.h"
#include "server/subjects/Offers.h"
#include "server/subjects/Store.h"
#include "tests/server/ServerTest.h"

namespace {

constexpr std::int64_t Hour = 60 * 60 * 1000;

class OffersTest : public ServerTest {
protected:
    void SetUp() override {
        server = Start();
        id = IdOf(LogIn(*server, client)).Integer();
    }

    void OpenArena(int arena) {
        server->Transact([&] { AccountOf(*server->Find(id)).bestArena = arena; });
    }
    // What his game was told last; empty when it was told nothing.
    std::vector<Ptr<PromotionInfo>> Told() const {
        const std::vector<Json> told = client->Told("promotion_offers_broadcast");
        if (told.empty())
            return {};
        return Json::Parse(told.back()["promotionOffers"].Text())["Offers"].As<std::vector<Ptr<PromotionInfo>>>();
    }
    std::vector<Ptr<PromotionInfo>> Offers() {
        Ask(*server, client, "get_active_match", Json::Object());
        return Told();
    }
    std::string Buy(const std::string& product, int deal, const std::string& order) {
        client->packets.clear();
        return BuyInStore(*server, Json::Object()
                                       .Set("order", order)
                                       .Set("productId", product)
                                       .Set("userId", std::to_string(id))
                                       .Set("parameters", Json::Object().Set("dealId", std::to_string(deal))));
    }
    Json Paid() const {
        const std::vector<Json> told = client->Told("payment_completed");
        return told.empty() ? Json() : told.front()["temporaryStates"];
    }

    std::unique_ptr<GameServer> server;
    std::int64_t id = 0;
};

TEST_F(OffersTest, EachBeginsOnceWhenItsArenaOpensAndLastsForItsHours) {
    EXPECT_TRUE(Offers().empty());
    OpenArena(1);
    ASSERT_EQ(Offers().size(), 1u);
    EXPECT_EQ(Told()[0]->Localizations.title, "Starter bundle");
    EXPECT_EQ(Told()[0]->EndTime, now + 48 * Hour);
    EXPECT_EQ(Told()[0]->ClientConfig.paymentItem.items[1].pack->level, 1) << "a pack of his best arena";

    now += 47 * Hour;
    OpenArena(2);
    ASSERT_EQ(Offers().size(), 2u);
    EXPECT_EQ(Told()[1]->StartTime, now);
    now += 1 * Hour;
    ASSERT_EQ(Offers().size(), 1u);
    EXPECT_EQ(Told()[0]->DealId, 201);
    now += 1000 * Hour;
    EXPECT_TRUE(Offers().empty()) << "none begins anew";
}

TEST_F(OffersTest, SpeaksThePlayersLanguage) {
    OpenArena(1);
    Offers();
    Ask(*server, client, "change_user_locale", Json::Object().Set("locale", "de_DE"));
    ASSERT_EQ(Told().size(), 1u);
    EXPECT_EQ(Told()[0]->Localizations.title, "Starterpaket");
}

TEST_F(OffersTest, DealsFollowOneAnother) {
    OpenArena(3);
    Offers();
    EXPECT_EQ(Buy("offer_301", 302, "a"), "refused") << "not its turn";
    EXPECT_EQ(Buy("offer_301", 301, "b"), "paid");
    // Coins, then the pack with the balls in it.
    const Json steps = Paid();
    ASSERT_EQ(steps.Items().size(), 2u);
    EXPECT_TRUE(steps[std::size_t(0)]["currencies"].IsObject());
    EXPECT_EQ(steps[std::size_t(1)]["pack"]["typeId"].Integer(), 10);
    EXPECT_GE(steps[std::size_t(1)]["pack"]["ballsInventory"]["balls"][std::size_t(5)]["amount"].Integer(), 10);
    EXPECT_EQ(Told().back()->DealId, 302);

    EXPECT_EQ(Buy("offer_301", 301, "b"), "paid") << "the first answer again";
    EXPECT_TRUE(Paid().IsNull());
    EXPECT_EQ(Buy("offer_301", 301, "c"), "refused") << "bought already";
    EXPECT_EQ(Buy("offer_301", 302, "d"), "paid");
    EXPECT_EQ(Buy("offer_301", 303, "e"), "paid");
    EXPECT_TRUE(Told().back()->IsBought);
    EXPECT_EQ(Buy("offer_301", 303, "f"), "refused");
    now += 100 * Hour;
    EXPECT_EQ(Buy("offer_201", 201, "g"), "refused") << "over";
    EXPECT_TRUE(Paid().IsNull());
}

} // namespace
