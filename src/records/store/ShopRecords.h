#pragma once

#include "records/squad/PackRecords.h"

// What the shop sells for gems.

struct CoinShopItem {
    std::string productId; // names its picture, too
    int discountPercentage = 0;
    int oldCoinAmount = 0; // before the discount
    int coinAmount = 0;
    int priceInGems = 0;

    REFLECT(CoinShopItem, productId, discountPercentage, oldCoinAmount, coinAmount, priceInGems);
};

struct ShopInfo {
    std::vector<Ptr<CoinShopItem>> coinShopItems;
    std::vector<Ptr<PackShopItem>> packShopItems;

    REFLECT(ShopInfo, coinShopItems, packShopItems);
};

struct PurchaseCoinShopItemRequest {
    std::string productId;

    REFLECT(PurchaseCoinShopItemRequest, productId);
};

struct PurchasePackShopItemRequest {
    int level = 0;
    PackType typeId = PackType::Bronze;
    int priceInGems = 0;

    REFLECT(PurchasePackShopItemRequest, level, typeId, priceInGems);
};
