#include "records/MessageEvents.h"
#include "records/store/ShopRecords.h"
#include "server/game/GameServer.h"
#include "server/subjects/Account.h"
#include "server/subjects/Packs.h"
#include "server/subjects/Subjects.h"
#include "server/subjects/Wallet.h"

namespace {

// What is sold grows with the arenas.
ShopInfo CatalogueOf(ServedPlayer& player) {
    const Json& catalogues = player.Server().World("shop")["catalogues"];
    ShopInfo shop = catalogues[std::size_t(AccountOf(player).bestArena)].As<ShopInfo>();
    for (const Ptr<PackShopItem>& offer : shop.packShopItems)
        offer->packInfo = PackInfoOf(player, offer->packInfo.typeId, offer->packInfo.level);
    return shop;
}

Json BuyCoins(ServedPlayer& player, const PurchaseCoinShopItemRequest& request) {
    for (const Ptr<CoinShopItem>& offer : CatalogueOf(player).coinShopItems)
        if (offer->productId == request.productId) {
            Wallet(player).Pay({.gems = offer->priceInGems});
            Wallet(player).Add({.coins = offer->coinAmount});
            return Wallet(player).Document();
        }
    throw Refusal("no such offer");
}

// At the price that the player was shown.
Json BuyPack(ServedPlayer& player, const PurchasePackShopItemRequest& request) {
    for (const Ptr<PackShopItem>& offer : CatalogueOf(player).packShopItems)
        if (offer->packInfo.typeId == request.typeId && offer->packInfo.level == request.level &&
            offer->priceInGems == request.priceInGems) {
            Wallet(player).Pay({.gems = offer->priceInGems});
            return OpenBoughtPack(player, request.typeId, request.level);
        }
    throw Refusal("no such offer");
}

} // namespace

void AddShop(GameServer& server) {
    server.On(MessageEvents::GetShopInfo, [](ServedPlayer& player) { return ToJson(CatalogueOf(player)); });
    server.On<PurchaseCoinShopItemRequest>(MessageEvents::PurchaseCoinShopItem, BuyCoins);
    server.On<PurchasePackShopItemRequest>(MessageEvents::PurchasePackShopitem, BuyPack);
}
