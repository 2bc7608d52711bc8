#include "server/subjects/Store.h"

#include "records/MessageEvents.h"
#include "server/game/GameServer.h"
#include "server/subjects/Cup.h"
#include "server/subjects/Offers.h"
#include "server/subjects/Saga.h"
#include "server/subjects/Wallet.h"

#include <charconv>

namespace {

struct BookedOrder {
    std::string order;
    std::string productId;
    std::string price;
    std::int64_t time = 0;

    REFLECT(BookedOrder, order, productId, price, time);
};

struct StoreBook {
    std::vector<BookedOrder> orders;

    REFLECT(StoreBook, orders);
};

// Puts what was paid into the player's hands, and tells his game. False when it isn't for sale.
bool Deliver(ServedPlayer& player, const std::string& productId, const Json& parameters) {
    for (const Json& offer : player.Server().World("payments")["Payments"]["PaymentOffers"].Items())
        if (offer["ProductId"].Text() == productId) {
            Wallet(player).Add({.gems = offer["Items"]["Premium"].Integer()});
            const Json step = Json::Object()
                                  .Set("currencies", Wallet(player).Document())
                                  .Set("pack", nullptr)
                                  .Set("squad", nullptr)
                                  .Set("balls", nullptr);
            player.Push(MessageEvents::PaymentCompleted, Json::Object().Set("temporaryStates", Json::List({step})));
            return true;
        }
    return GiveBoughtOffer(player, productId, parameters["dealId"].Text()) || GiveBoughtLives(player, productId) ||
           GiveBoughtShots(player, productId, parameters["stageId"].Text());
}

} // namespace

Json StorePrices(GameServer& server, const Json& productIds) {
    Json prices = Json::Object();
    for (const Json& product : productIds.Items())
        if (const Json& price = server.World("store")[product.Text()]; price.IsObject())
            prices.Set(product.Text(), price);
    return prices;
}

std::string BuyInStore(GameServer& server, const Json& order) {
    const std::string number = order["order"].Text();
    const std::string productId = order["productId"].Text();
    const std::string userText = order["userId"].Text();
    std::int64_t userId = 0;
    std::from_chars(userText.data(), userText.data() + userText.size(), userId);
    const Json& price = server.World("store")[productId];
    if (number.empty() || !price.IsObject())
        return "refused";
    bool isPaid = false;
    server.Transact([&] {
        ServedPlayer* const player = server.Find(userId);
        if (!player)
            return;
        std::vector<BookedOrder>& orders = player->State<StoreBook>().orders;
        const auto known = std::find_if(orders.begin(), orders.end(), [&](const BookedOrder& one) { return one.order == number; });
        isPaid = known != orders.end() ? known->productId == productId : Deliver(*player, productId, order["parameters"]);
        if (isPaid && known == orders.end())
            orders.push_back({number, productId, price["price"].Text(), server.Now()});
    });
    return isPaid ? "paid" : "refused";
}
