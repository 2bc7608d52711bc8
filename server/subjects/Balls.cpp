#include "server/subjects/Balls.h"

#include "records/MessageEvents.h"
#include "records/store/BallPurchase.h"
#include "server/game/GameServer.h"
#include "server/subjects/Account.h"
#include "server/subjects/Subjects.h"
#include "server/subjects/Wallet.h"

namespace {

// What is sold grows with the arenas.
void PutOffers(ServedPlayer& player, BallsInventoryInfo& inventory) {
    const Json& catalogue = player.Server().World("shop")["catalogues"][std::size_t(AccountOf(player).bestArena)];
    for (const Json& offer : catalogue["balls"].Items())
        for (const Ptr<BallInfo>& ball : inventory.balls)
            if (int(ball->typeId) == offer["typeId"].Integer())
                ball->shopInfo = offer["shopInfo"].As<BallShopInfo>();
}

// The world's balls may be others than when he last came: how many he has is his, all else theirs.
void TakeRules(ServedPlayer& player) {
    std::vector<Ptr<BallInfo>>& own = BallsOf(player).balls;
    for (const Json& ball : player.Server().World("newplayer")["ballsInventory"]["balls"].Items()) {
        const auto today = MakePtr<BallInfo>(ball.As<BallInfo>());
        const auto known = std::ranges::find(own, today->typeId, [](const Ptr<BallInfo>& one) { return one->typeId; });
        if (known == own.end()) {
            own.push_back(today);
            continue;
        }
        today->amount = (*known)->amount;
        today->selected = (*known)->selected;
        *known = today;
    }
}

} // namespace

BallsInventoryInfo& BallsOf(ServedPlayer& player) {
    BallsInventoryInfo& inventory = player.State<BallsInventoryInfo>();
    if (inventory.balls.empty())
        inventory = player.Server().World("newplayer")["ballsInventory"].As<BallsInventoryInfo>();
    PutOffers(player, inventory);
    return inventory;
}

void GiveBalls(ServedPlayer& player, BallType type, int amount) {
    for (const Ptr<BallInfo>& ball : BallsOf(player).balls)
        if (ball->typeId == type && !ball->HasUnlimited())
            ball->amount += amount;
}

void ChooseBall(ServedPlayer& player, BallType type) {
    const std::vector<Ptr<BallInfo>>& balls = BallsOf(player).balls;
    const auto chosen =
        std::find_if(balls.begin(), balls.end(), [&](const Ptr<BallInfo>& ball) { return ball->typeId == type && ball->amount > 0; });
    if (chosen == balls.end())
        throw Refusal("he has no such ball");
    for (const Ptr<BallInfo>& ball : balls)
        ball->selected = ball == *chosen;
}

Json BuyBalls(ServedPlayer& player, const std::string& productId, std::int64_t priceInGems) {
    for (const Ptr<BallInfo>& ball : BallsOf(player).balls)
        for (const BallShopItem& offer : ball->shopInfo.ballShopItems)
            if (offer.productId == productId && offer.price.gems == priceInGems) {
                Wallet(player).Pay(offer.price.gems > 0 ? Currencies{.gems = offer.price.gems} : offer.price);
                ball->amount += offer.amount;
                return Json::Object()
                    .Set("currencies", Wallet(player).Document())
                    .Set("ballsInventory", ToJson(BallsOf(player)));
            }
    throw Refusal("no such offer");
}

void AddBalls(GameServer& server) {
    server.OnLoggingIn([](ServedPlayer& player, const Json&) { TakeRules(player); });
    server.OnLogin([](ServedPlayer& player, Json& answer) { answer.Set("ballsInventory", ToJson(BallsOf(player))); });
    server.On<SelectBallRequest>(MessageEvents::SelectBall, [](ServedPlayer& player, const SelectBallRequest& request) {
        ChooseBall(player, request.typeId);
        return Json::Object().Set("inventory", ToJson(BallsOf(player)));
    });
    server.On<PurchaseBallShopItemRequest>(
        MessageEvents::PurchaseBallShopItem, [](ServedPlayer& player, const PurchaseBallShopItemRequest& request) {
            return BuyBalls(player, request.productId, request.priceInGems);
        });
}
