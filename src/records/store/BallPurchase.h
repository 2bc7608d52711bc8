#pragma once

#include "records/Currencies.h"
#include "records/squad/BallRecords.h"

#include <optional>
#include <string>

struct PurchaseBallShopItemRequest {
    std::string productId;
    std::int64_t priceInGems = 0; // 0 for a ball that costs coins

    REFLECT(PurchaseBallShopItemRequest, productId, priceInGems);
};

// In a running match.
struct PurchaseZerkosBallRequest {
    std::string matchId;
    std::string productId;
    std::int64_t priceInGems = 0;

    REFLECT(PurchaseZerkosBallRequest, matchId, productId, priceInGems);
};

struct PurchaseBallShopItemResponse {
    std::optional<Currencies> currencies;
    Ptr<BallsInventoryInfo> ballsInventory;

    REFLECT(PurchaseBallShopItemResponse, currencies, ballsInventory);
};
