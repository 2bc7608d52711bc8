#include "Journey.h"

#include "app/login/LoginModelTX.h"
#include "login/user/LastLogin.h"
#include "login/user/UserModelTX.h"
#include "online/models/ResourcesModel.h"
#include "pvp/match/PvPMatchModel.h"
#include "records/store/PromotionInfo.h"
#include "server/subjects/Account.h"
#include "server/subjects/Offers.h"
#include "server/subjects/Packs.h"
#include "server/subjects/Store.h"
#include "server/subjects/Wallet.h"
#include "store/shop/NotEnoughResourcesPopup.h"
#include "store/shop/ShopScreen.h"
#include "tests/server/GameClient.h"
#include "ui/effects/FlyingCurrency.h"
#include "ui/scrolling/NDraggableContentHolder.h"

namespace {

class ShopJourney : public Journey {
protected:
    static std::int64_t Gems() { return ResourcesModel::Instance().GemsAmount(); }
    static std::int64_t Coins() { return ResourcesModel::Instance().CoinsAmount(); }

    // Offers begin then.
    void OpenArena(int arena) {
        server->WithGame([arena](GameServer& value) {
            value.Transact([&] {
                ServedPlayer& player = *value.Find(value.Store().Players().at(0));
                AccountOf(player).bestArena = arena;
                TellOffers(player);
            });
        });
    }

    // Through all that a pack or an offer holds.
    void SeeAllUntil(const std::string& end) {
        const auto isShowing = [&] { return IsShown("Front/Tap") || IsShown("Front/Info"); };
        host->StepUntil([&] { return isShowing(); }, 15);
        for (int tap = 0; tap < 80 && (isShowing() || !IsShown(end)); ++tap)
            isShowing() ? Do("0 tap 0.5 0.1") : Rest(0.5);
        EXPECT_TRUE(IsShown(end));
    }

    GameServer* game = nullptr;
};

// All that one can buy, in one go. The player's header, the server and the store's book have to agree about it.
TEST_F(ShopJourney, GemsAreBoughtAndSpent) {
    server->WithGame([&](GameServer& value) {
        value.OnLogin([&](ServedPlayer& player, Json& answer) {
            for (int pack = 0; pack < 4; ++pack) // no place for another one
                WinMatchPack(player, 0);
            answer.Set("matchPacks", MatchPacksOf(player));
        });
    });
    Start();
    WaitForMenu();
    const std::int64_t id = UserModelTX::Instance().UserId();
    Tap("Money/Gems");
    WaitFor("Gems/List/ItemRenderer000");
    WaitFor("Coins/ItemRenderer000");
    Look("shop");
    const std::int64_t gems = Gems();
    Press("Gems/List/ItemRenderer000");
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
    SeeAllUntil("TabBar");

    // He wins a duel against somebody who doesn't shoot.
    const auto rival = std::make_shared<GameClient>();
    Tap("Tabs/ItemRenderer002");
    Tap("Play/Button");
    Tap("Ways/Duel");
    WaitFor("ItemRenderer000/Card/Enter");
    server->WithGame([&](GameServer& value) {
        value.Opened(rival);
        rival->Ask(value, "login", Json::Object().Set("userId", nullptr));
        rival->Ask(value, "start_global_match_making_in_arena", Json::Object().Set("arenaLevel", 0));
    });
    Tap("ItemRenderer000/Card/Enter");
    WaitFor("PvPMatchUI/Header", 40);
    for (int shot = 0; shot < 40 && PvPMatchModel::Instance().Score() == 0; ++shot) {
        Do("0 swipe 0.5 0.25 to 0.56 0.6 in 0.2");
        Rest(1);
    }
    WaitFor("EndGamePopup/Page/Continue", 90);
    Rest(1.5);

    // The pack could be opened now, but for a gem.
    const std::string unlock = TextOf("Unlock/Caption");
    const int price = std::stoi(unlock.substr(unlock.find_first_of("0123456789")));
    server->WithGame([&](GameServer& value) {
        value.Transact([&] {
            Wallet purse(*value.Find(id));
            purse.Add({.gems = price - 1 - purse.Amounts().gems});
            purse.Tell();
        });
    });
    ASSERT_TRUE(host->StepUntil([&] { return Gems() == price - 1; }, 10));
    Tap("Pack/Unlock");
    WaitFor("NotEnoughResourcesPopup/Card");
    Look("shop_pack_without_gems");
    Tap("Gems/List/ItemRenderer000");
    WaitUntilGone("NotEnoughResourcesPopup");
    EXPECT_EQ(Gems(), price - 1 + 80);
    Tap("Pack/Unlock");
    SeeAllUntil("EndGamePopup/Page/Continue");
    Tap("Continue/Button");
    CloseNews();

    OpenArena(1);
    WaitFor("PromotionsPopup/Card");
    Tap("PromotionsPopup/Card/Close");
    WaitFor("Home/Main/Offers");
    Tap("Home/Main/Offers");
    WaitFor("PromotionsPopup/Card");
    Tap("Buy/Button");
    SeeAllUntil("Home/Main/Events");
    WaitUntilGone("PromotionsPopup/Card");
    Rest(2);

    Json book;
    Currencies purse;
    server->WithGame([&](GameServer& value) {
        value.Transact([&] { purse = Wallet(*value.Find(id)).Amounts(); });
        book = Json::Parse(value.Store().Document(id, "StoreBook").value());
    });
    EXPECT_EQ(TextOf("Money/Gems/Amount"), std::to_string(purse.gems));
    EXPECT_EQ(Coins(), purse.coins);
    std::string sales;
    for (const Json& order : book["orders"].Items())
        sales += order["productId"].Text() + " " + order["price"].Text() + "; ";
    EXPECT_EQ(sales, "gems_1 €0.99; gems_1 €0.99; offer_101 €1.99; ");
}

TEST_F(ShopJourney, MissingGemsAreSoldThereAndThen) {
    Start();
    WaitForMenu();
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
    WaitForMenu();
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

// Another account on the same phone, while the service that tells what is sold is silent.
TEST_F(ShopJourney, WhoPlaysNowGetsWhatHeBuys) {
    areErrorsExpected = true;
    Start();
    WaitForMenu();
    const std::int64_t other = UserModelTX::Instance().UserId();
    Rest(3);
    server->Replace("/settings", [](const LocalServer::Request& request) -> std::optional<LocalServer::Answer> {
        return request.Form().front().second == "2" ? std::nullopt : std::optional(LocalServer::Answer{.status = 500});
    });
    LastLogin::Forget();
    LoginModelTX::Instance().Relogin();
    WaitUntilGone("TabBar");
    WaitForMenu();
    ASSERT_NE(UserModelTX::Instance().UserId(), other);
    Tap("Money/Gems");
    WaitFor("Gems/List/ItemRenderer000");
    const std::int64_t gems = Gems();
    Tap("Gems/List/ItemRenderer000");
    EXPECT_TRUE(host->StepUntil([&] { return Gems() == gems + 80; }, 10));
}

// Offers open by themselves in the menu, stand on the home screen and in the shop, and what they bring is shown.
TEST_F(ShopJourney, AnOfferIsBoughtOnTheHomeScreen) {
    Start();
    WaitForMenu();
    OpenArena(1);
    WaitFor("PromotionsPopup/Card");
    Rest(1);
    Look("offer_by_itself");
    Tap("PromotionsPopup/Card/Close");
    WaitUntilGone("PromotionsPopup/Card");
    WaitFor("Home/Main/Offers");
    Rest(1);
    Look("home_offer");

    const std::string title = TextOf("Offers/Face/Title");
    Tap("Home/Main/Offers");
    WaitFor("PromotionsPopup/Card");
    EXPECT_EQ(TextOf("Title/Words"), title);
    const std::int64_t gems = Gems(), coins = Coins();
    Tap("Buy/Button");
    ASSERT_TRUE(host->StepUntil([&] { return !FindAll<FlyingCurrency>().empty() || IsShown("Front/Tap"); }, 20));
    for (int tap = 0; tap < 60 && IsShown("PromotionsPopup/Card"); ++tap) // through all that its packs hold
        Do("0 tap 0.5 0.5");
    WaitUntilGone("PromotionsPopup/Card");
    EXPECT_TRUE(Gems() > gems || Coins() > coins);
    EXPECT_FALSE(IsShown("SpinnerPopup"));
    EXPECT_EQ(TextOf("Money/Gems/Amount"), std::to_string(Gems()));
    Rest(1);
    Look("home_after_offer");
}

TEST_F(ShopJourney, AnOfferThatEndsUnderHisEyesIsNoLongerSold) {
    Start();
    WaitForMenu();
    OpenArena(1);
    WaitFor("PromotionsPopup/Card");
    host->Step(1, 7 * 24 * 3600);
    Rest(1.5);
    Tap("Buy/Button");
    Look("offer_ended");
    EXPECT_FALSE(IsShown("AlertPopup/Card")) << "the store was asked";
}

// What an offer says and how players call themselves is shown as it is, or cut.
TEST_F(ShopJourney, WordsThatAreNoneDoNoHarm) {
    const std::string words = "[b]{c}[-]\n" + std::string(20'000, 'W') + Json::Parse("\"\\ud83d\"").Text();
    server->WithGame([&](GameServer& value) {
        value.OnRegistered([words](ServedPlayer& player, const Json&) { AccountOf(player).name = words; });
    });
    Start();
    WaitForMenu();
    Look("words_home");
    server->WithGame([&](GameServer& value) {
        value.Transact([&] {
            auto offer = value.World("promotions")["Offers"][std::size_t(0)].As<PromotionInfo>();
            offer.EndTime = value.Now() + 1'000'000;
            offer.ClientConfig.images = {};
            offer.Localizations = {words, words, words, words, words};
            const Json offers = Json::Object().Set("Offers", Json::List({ToJson(offer)}));
            value.Find(value.Store().Players().at(0))->Push("promotion_offers_broadcast", Json::Object().Set("promotionOffers", offers.Write()));
        });
    });
    WaitFor("PromotionsPopup/Card");
    Rest(1);
    Look("words_offer");
    EXPECT_TRUE(TextOf("Title/Words").starts_with("[b]{c}[-]"));
    Tap("PromotionsPopup/Card/Close");
    WaitFor("Home/Main/Offers");
    Rest(1);
    Look("words_home_offer");
    for (const char* const tab : {"3", "4"}) {
        Tap(std::string("Tabs/ItemRenderer00") + tab);
        Rest(1.5);
        Look(std::string("words_tab_") + tab);
    }
    Tap("Tabs/ItemRenderer002");
    Tap("Page/Player/Avatar");
    WaitFor("Card/Content/Rows");
    Look("words_profile");
}

TEST_F(ShopJourney, ThePageStaysWhileOffersComeIn) {
    Start();
    WaitForMenu();
    OpenArena(3);
    WaitFor("PromotionsPopup/Card");
    Tap("PromotionsPopup/Card/Close");
    WaitUntilGone("PromotionsPopup/Card");
    Tap("Money/Gems");
    WaitFor("Content/Offers");
    Do("0 swipe 0.5 0.7 to 0.5 0.25 in 0.3");
    Rest(1.5);
    Look("shop_offers");
    Tap("OffersTitle/Right");
    Rest(1);
    Look("shop_offers_next");
    Do("0 swipe 0.5 0.4 to 0.5 0.7 in 0.3");
    Rest(1.5);
    const auto place = [&] { return FindAll<ShopScreen>()[0]->GetComponentInChildren<NDraggableContentHolder>()->ContentOffset().y; };
    const float before = place();
    EXPECT_LT(before, 0);
    for (int i = 0; i < 10; ++i) {
        server->WithGame([](GameServer& value) { value.Transact([&] { TellOffers(*value.Find(value.Store().Players().at(0))); }); });
        for (int frame = 0; frame < 30; ++frame) {
            host->Step();
            ASSERT_FLOAT_EQ(place(), before) << i;
            ASSERT_EQ(TextOf("Gems/List/ItemRenderer005/Card/Price/Caption"), "€49.99");
        }
    }
}

// Whatever the store answers, wherever one buys: one alert, and the next tap works.
class FailedPurchases : public ShopJourney {
protected:
    void Refuse(const std::string& answer) {
        server->Replace("/store/buy", [answer](const LocalServer::Request&) { return LocalServer::Answer{.body = answer}; });
    }
    void BuyInVain(const std::string& key, const std::function<void()>& open = [] {}) {
        const std::int64_t gems = Gems();
        for (const char* answer : {"refused", "invalid"}) {
            Refuse(answer);
            open();
            Tap(key);
            WaitFor("Card/Content/Message");
            Tap("Buttons/Confirm");
            WaitUntilGone("Card/Content/Message");
            EXPECT_FALSE(IsShown("SpinnerPopup"));
            EXPECT_EQ(Gems(), gems);
        }
        // Silence ends after half a minute.
        server->Replace("/store/buy", [](const LocalServer::Request&) { return std::nullopt; });
        open();
        Tap(key);
        Rest(20);
        EXPECT_TRUE(IsShown("SpinnerPopup"));
        WaitFor("Card/Content/Message", 20);
        Tap("Buttons/Confirm");
        WaitUntilGone("Card/Content/Message");
        EXPECT_FALSE(IsShown("SpinnerPopup"));
    }
};

// The popup for missing gems closes itself. Was it paid while the connection went, the gems are there after the new start.
TEST_F(FailedPurchases, OfMissingGemsLeaveTheNextTapAlive) {
    areErrorsExpected = true;
    Start();
    WaitForMenu();
    const auto open = [this] {
        EXPECT_FALSE(IsShown("NotEnoughResourcesPopup"));
        NotEnoughResourcesPopup::Show(CurrencyType::Gems, nullptr, nullptr, true);
        WaitFor("Gems/List/ItemRenderer000");
    };
    BuyInVain("Gems/List/ItemRenderer000", open);
    const std::int64_t gems = Gems();
    server->WithGame([this](GameServer& value) { game = &value; });
    int orders = 0;
    server->Replace("/store/buy", [&](const LocalServer::Request& request) -> std::optional<LocalServer::Answer> {
        const std::string answer = BuyInStore(*game, Json::Parse(request.body));
        if (++orders > 1)
            return LocalServer::Answer{.body = answer};
        game->CloseConnections();
        return std::nullopt;
    });
    open();
    Tap("Gems/List/ItemRenderer000");
    WaitFor("Buttons/Confirm");
    Look("shop_connection_lost");
    Tap("Buttons/Confirm");
    WaitForMenu(60);
    EXPECT_EQ(Gems(), gems + 80);
    EXPECT_FALSE(IsShown("SpinnerPopup"));
    CloseNews();
    Tap("Play/Button");
    EXPECT_TRUE(IsShown("Ways/Duel"));
}

TEST_F(FailedPurchases, LeaveTheShopAndAnOfferOpen) {
    areErrorsExpected = true;
    Start();
    WaitForMenu();
    OpenArena(1);
    WaitFor("PromotionsPopup/Card");
    BuyInVain("Buy/Button");
    Tap("PromotionsPopup/Card/Close");
    WaitUntilGone("PromotionsPopup/Card");
    Tap("Money/Gems");
    WaitFor("Gems/List/ItemRenderer000");
    BuyInVain("Gems/List/ItemRenderer000");
    Do("0 swipe 0.5 0.7 to 0.5 0.25 in 0.3"); // they stand above the gems
    Rest(1.5);
    Look("shop_offer");
    BuyInVain("ItemRenderer000/Buy");
}

TEST_F(FailedPurchases, OfCoinsAndPacksAreTold) {
    areErrorsExpected = true;
    Start();
    WaitForMenu();
    Tap("Money/Coins");
    WaitFor("Coins/ItemRenderer000");
    server->WithGame([](GameServer& value) {
        value.Replace("purchase_coin_shop_item", [](const Json&) { return "[\"ERROR\"]"; });
        value.Replace("purchase_pack_shop_item", [](const Json&) { return "[\"ERROR\"]"; });
    });
    ResourcesModel::Instance().UpdateCurrencies(Currencies{.coins = 0, .gems = 5000});
    for (const char* key : {"Coins/ItemRenderer000", "Packs/ItemRenderer000/Price"}) {
        Tap(key);
        WaitFor("Card/Content/Message");
        Tap("Buttons/Confirm");
        WaitUntilGone("Card/Content/Message");
    }
}

} // namespace
