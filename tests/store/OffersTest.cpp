#include "../online/OnlineTest.h"

#include "core/time/NTime.h"
#include "core/time/TimeUtils.h"
#include "home/widgets/PromotionOfferNotifier.h"
#include "store/offers/PaymentItemExtensions.h"
#include "store/offers/PromotionModel.h"
#include "store/payments/FreePremiumCurrencyModel.h"
#include "store/payments/GoogleWalletPaymentProvider.h"
#include "store/payments/PaidPremiumCurrencyModelTX.h"

using Kavrin::Payments::GoogleWalletPaymentProvider;
using Kavrin::Payments::PaidPremiumCurrencyModel;
using testing::ElementsAre;

namespace {

constexpr std::int64_t Day = Kavrin::Util::BaseLib::TimeUtils::MilisecondsInDay;

std::int64_t Now() { return Kavrin::Util::BaseLib::TimeUtils::ToEpochTimestamp(Kavrin::Util::BaseLib::NTime::UtcNow()); }

class Offers : public OnlineTest {
protected:
    Offers() {
        LoginModelTX::Instance().Initialize();
        store = PaidPremiumCurrencyModel::NativePaymentProvider();
        store->Initialize("7");
        PaidPremiumCurrencyModel::Instance().PopulateModel(PaymentsSettings::Instance(), "7");
        model.Initialize({});
        model.Subscribe(PromotionModel::PromotionsUpdated, Bind([this] { ++updates; }));
        model.Subscribe(PromotionModel::PromotionPurchased, Bind([this] { ++purchases; }));
    }

    static Json Offer(int deal, std::vector<Json> next = {}, int index = 0) {
        return Json::Object()
            .Set("StartTime", 0)
            .Set("EndTime", Now() + Day)
            .Set("OfferIndex", index)
            .Set("DealId", deal)
            .Set("NextDealIds", Json::List(std::move(next)))
            .Set("ClientConfig", Json::Object().Set("paymentItem", Json::Object().Set("productId", "offer")));
    }
    static std::string Message(std::vector<Json> offers) {
        return Json::Object()
            .Set("promotionOffers", Json::Object().Set("Offers", Json::List(std::move(offers))).Write())
            .Write();
    }
    void Tell(std::vector<Json> offers) {
        model.OnPromotionOffersBroadcastReceived(Message(std::move(offers)));
        for (int answer = 0; answer < 2; ++answer) // of what was asked before, and of these
            store->PricesFound(R"({"offer": {"price": "€1.99", "priceDouble": "1.99", "priceCurrency": "EUR"}})");
    }
    void Bought(int deal) {
        store->PurchaseSuccessful(R"({"productId": "offer", "dealId": ")" + std::to_string(deal) + "\"}");
    }
    static std::vector<int> Deals(const PromotionModel::Promotions& promotions) {
        std::vector<int> deals;
        for (const Ptr<PromotionInfo>& promotion : promotions)
            deals.push_back(promotion->DealId);
        return deals;
    }

    PromotionModel& model = PromotionModel::Instance();
    Ptr<GoogleWalletPaymentProvider> store;
    int updates = 0;
    int purchases = 0;
};

TEST_F(Offers, KnowWhichOnesAreNew) {
    Tell({Offer(1), Offer(2)});
    EXPECT_THAT(Deals(model.LatestActivePromotions()), ElementsAre(1, 2));
    EXPECT_GT(updates, 0);
    Tell({Offer(1), Offer(3, {7})});
    EXPECT_THAT(Deals(model.AllActivePromotions()), ElementsAre(1, 3));
    EXPECT_THAT(Deals(model.LatestActivePromotions()), ElementsAre(3));
    Tell({Offer(7)}); // the same offer, further on
    EXPECT_TRUE(model.LatestActivePromotions().empty());
}

TEST_F(Offers, StayForSaleWhilePricesAreAskedForAgain) {
    Tell({Offer(1)});
    model.OnPromotionOffersBroadcastReceived(Message({Offer(1)}));
    EXPECT_THAT(Deals(model.AllActivePromotions()), ElementsAre(1));
    model.OnPromotionOffersBroadcastReceived(Message({Offer(1), Offer(2)}));
    EXPECT_EQ(Deals(model.AllActivePromotions())[0], 1);
}

TEST_F(Offers, ThatCantBeReadChangeNothing) {
    Tell({Offer(1)});
    updates = 0;
    for (const std::string& json : {std::string(), std::string("rubbish"), std::string(R"({"promotionOffers": "rubbish"})"),
                                    std::string(R"({"promotionOffers": "{}"})"), Message({}), Message({Offer(2), Offer(3, {2})})})
        model.OnPromotionOffersBroadcastReceived(json);
    EXPECT_THAT(Deals(model.AllActivePromotions()), ElementsAre(1));
    EXPECT_EQ(updates, 0);
}

TEST_F(Offers, GoOnToTheirNextDeal) {
    Tell({Offer(1, {7, 8}, 2), Offer(2, {}, 2)});
    EXPECT_EQ(model.HighestPriorityPromotion()->DealId, 1);
    Bought(1);
    EXPECT_THAT(Deals(model.AllActivePromotions()), ElementsAre(7, 2));
    EXPECT_EQ(model.GetPromotion("1"), model.GetPromotion("7"));
    Bought(7);
    Bought(8);
    EXPECT_THAT(Deals(model.AllActivePromotions()), ElementsAre(2));
    Bought(99);
    store->PurchaseSuccessful(R"({"productId": "gems_1"})");
    EXPECT_EQ(purchases, 3);
}

TEST_F(Offers, ComeFromDevelopersToo) {
    Tell({Offer(1)});
    PromotionModel::AddDummyStarterPack();
    for (int answer = 0; answer < 2; ++answer)
        store->PricesFound(R"({"offer": {"price": "€1.99", "priceDouble": "1.99", "priceCurrency": "EUR"},
                               "offer_101": {"price": "€1.99", "priceDouble": "1.99", "priceCurrency": "EUR"}})");
    EXPECT_EQ(model.AllActivePromotions().size(), 2u);
}

TEST_F(Offers, OfFreeGemsNameWhoGivesThem) {
    using Kavrin::Payments::FreePremiumCurrencyModel;
    PaymentsSettings settings;
    settings.FreePremiumCurrency = {.Providers = {{"Nobody", "Google"}}, .TabOrder = {3}};
    FreePremiumCurrencyModel& free = FreePremiumCurrencyModel::Instance();
    free.PopulateModel(settings, "7");
    EXPECT_TRUE(free.PaymentEnabled());
    EXPECT_EQ(free.NonPayerMinimumDays, 3);
    free.Clear();
    EXPECT_FALSE(free.PaymentEnabled());
}

TEST(PaymentItems, TellWhatTheyAre) {
    using Extensions = PaymentItemExtensions;
    PaymentItem item{.currencies = Currencies{.coins = 0, .gems = 25}};
    EXPECT_EQ(Extensions::GetPaymentItemType(item), PaymentItemType::Gems);
    item.currencies->coins = 10;
    EXPECT_EQ(Extensions::GetPaymentItemType(item), PaymentItemType::Coins);
    EXPECT_EQ(Extensions::GetAmount(item), 10);
    item.ball = BallPaymentItem{.typeId = 3, .amount = 5};
    EXPECT_EQ(Extensions::GetTitleKey(item), "ball_name_3");
    item.pack = PackPaymentItem{.typeId = PackType::Gold, .level = 4};
    EXPECT_EQ(Extensions::GetPaymentItemType(item), PaymentItemType::Pack);
    EXPECT_EQ(Extensions::GetTitleKey(item), "packs_match_type_2_uppercase");
    EXPECT_EQ(Extensions::GetAmount(item), 0);
    EXPECT_EQ(Extensions::GetPaymentItemType({}), PaymentItemType::Invalid);
}

TEST(OfferDays, CountFromTheOffersStart) {
    EXPECT_EQ(PromotionOfferNotifier::GetWholeDaySincePromotionStarted({.StartTime = Now() - Day + 60'000}), 0);
    EXPECT_EQ(PromotionOfferNotifier::GetWholeDaySincePromotionStarted({.StartTime = Now() - Day - 60'000}), 1);
    EXPECT_EQ(PromotionOfferNotifier::GetWholeDaySincePromotionStarted({.StartTime = Now() + 3 * Day}), 0);
}

} // namespace
