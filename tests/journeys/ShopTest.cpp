#include "Journey.h"

#include "home/resources/NotEnoughResourcesPopup.h"
#include "online/models/ResourcesModel.h"
#include "platform/input/TouchScript.h"
#include "server/subjects/Store.h"
#include "ui/effects/FlyingCurrency.h"

namespace {

class ShopJourney : public Journey {
protected:
    static std::int64_t Gems() { return ResourcesModel::Instance().GemsAmount(); }
    static std::int64_t Coins() { return ResourcesModel::Instance().CoinsAmount(); }

    GameServer* game = nullptr;
};

TEST_F(ShopJourney, GemsAreBoughtAndSpent) {
    Start();
    WaitFor("TabBar");
    Tap("Money/Gems");
    WaitFor("Gems/List/ItemRenderer000");
    WaitFor("Coins/ItemRenderer000");
    Look("shop");
    const std::int64_t gems = Gems();
    TouchScript tap("0 tap 0.15 0.77");
    for (int frame = 0; frame < 8; ++frame) {
        tap.Feed(frame / 60.0);
        host->Step();
    }
    ASSERT_TRUE(host->StepUntil([&] { return !FindAll<FlyingCurrency>().empty(); }, 20));
    EXPECT_EQ(FindAll<FlyingCurrency>().size(), 20u);
    host->Step(14);
    Look("shop_gems_fly");
    Rest(3);
    EXPECT_EQ(Gems(), gems + 80);
    EXPECT_EQ(TextOf("Money/Gems/Amount"), std::to_string(gems + 80));
    EXPECT_FALSE(IsShown("SpinnerPopup"));

    Tap("Money/Coins"); // scrolls to them
    Rest(1);
    Look("shop_coins");
    const std::int64_t coins = Coins();
    Tap("Coins/ItemRenderer000");
    ASSERT_TRUE(host->StepUntil([&] { return Coins() > coins; }, 20));
    EXPECT_EQ(Gems(), gems + 70);
    Rest(3);

    Do("0 swipe 0.5 0.25 to 0.5 0.7 in 0.4");
    Rest(1.5);
    Look("shop_packs");
    Tap("Packs/ItemRenderer000/Price");
    WaitFor("Front/Tap");
    EXPECT_GE(Gems(), gems + 15) << "the pack may hold a few";
    EXPECT_LT(Gems(), gems + 70);
}

TEST_F(ShopJourney, MissingGemsAreSoldThereAndThen) {
    Start();
    WaitFor("TabBar");
    const std::int64_t gems = Gems();
    NotEnoughResourcesPopup::Show(CurrencyType::Gems, nullptr, nullptr, true);
    WaitFor("Gems/List/ItemRenderer000");
    Look("shop_missing_gems");
    Tap("Gems/List/ItemRenderer000");
    WaitUntilGone("NotEnoughResourcesPopup");
    EXPECT_EQ(Gems(), gems + 80);
    EXPECT_FALSE(IsShown("SpinnerPopup"));
    EXPECT_TRUE(IsShown("Screens/Home"));
}

TEST_F(ShopJourney, WhatTheStoreRefusesCanBeTriedAgain) {
    areErrorsExpected = true;
    Start();
    WaitFor("TabBar");
    Tap("Money/Gems");
    WaitFor("Gems/List/ItemRenderer000");
    const std::int64_t gems = Gems();
    server->Replace("/store/buy", [](const LocalServer::Request&) { return LocalServer::Answer{.body = "refused"}; });
    Tap("Gems/List/ItemRenderer000");
    WaitFor("Card/Content/Message");
    Look("shop_refused");
    Tap("Buttons/Confirm");
    WaitUntilGone("Card/Content/Message");
    EXPECT_FALSE(IsShown("SpinnerPopup"));
    EXPECT_EQ(Gems(), gems);

    // The server books the order, and its answer is lost.
    int orders = 0;
    server->Replace("/store/buy", [&](const LocalServer::Request& request) -> std::optional<LocalServer::Answer> {
        const std::string answer = BuyInStore(*game, Json::Parse(request.body));
        return ++orders < 3 ? LocalServer::Answer{.status = 500} : LocalServer::Answer{.body = answer};
    });
    server->WithGame([this](GameServer& value) { game = &value; });
    Tap("Gems/List/ItemRenderer000");
    ASSERT_TRUE(host->StepUntil([&] { return orders == 3; }, 20));
    Rest(3);
    EXPECT_EQ(Gems(), gems + 80) << "once";
    EXPECT_FALSE(IsShown("SpinnerPopup"));
}

} // namespace
