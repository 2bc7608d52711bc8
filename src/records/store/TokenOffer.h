#pragma once

#include "platform/base/Reflect.h"

#include <map>
#include <string>

namespace Kavrin::Payments {

// A product that the store sells for real money.
struct TokenOffer {
    std::string ProductId;
    // How much of what the player gets; "Premium" are gems.
    std::map<std::string, int> Items;
    // What it was before, shown struck through.
    std::map<std::string, int> OldItems;
    std::string DescriptionKey; // of the badge's text
    int Index = 0;              // offers are shown in its order
    std::string PaymentWallImageUrl;
    // From the store: as the player reads it, as a number, and the currency's code.
    std::string Price;
    std::string PriceValue;
    std::string PriceCurrency;

    bool HasPrice() const;
    int PremiumCurrencyAmount() const;
    int OldPremiumCurrencyAmount() const;

    // By Index, those that are missing first. Negative, 0 or positive.
    static int CompareTokenPackagesByOrder(const Ptr<TokenOffer>& a, const Ptr<TokenOffer>& b);

    REFLECT(TokenOffer, ProductId, Items, OldItems, DescriptionKey, Index, PaymentWallImageUrl, Price, PriceValue,
            PriceCurrency);
};

} // namespace Kavrin::Payments
