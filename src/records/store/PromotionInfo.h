#pragma once

#include "records/store/PaymentItem.h"
#include "records/store/TokenOffer.h"

#include <set>
#include <string>
#include <vector>

struct ReportedOffer;

// An offer for real money and for a while, as the game server sends it.

struct PaymentItems {
    std::vector<PaymentItem> items;
    Currencies price;
    std::string productId; // of the phone's store

    REFLECT(PaymentItems, items, price, productId);
};

// Addresses on the content network.
struct OfferImages {
    std::string backgroundUrl;
    std::string notificationBackgroundUrl; // of the home screen's card
    std::string badgeUrl;
    std::string ribbonUrl;

    REFLECT(OfferImages, backgroundUrl, notificationBackgroundUrl, badgeUrl, ribbonUrl);
};

struct ClientConfig {
    PaymentItems paymentItem;
    OfferImages images;

    REFLECT(ClientConfig, paymentItem, images);
};

// In the player's language, shown as they are.
struct Localizations {
    std::string title;
    std::string notificationTitle;
    std::string discountDescription;
    std::string description;
    std::string buyDescription;

    REFLECT(Localizations, title, notificationTitle, discountDescription, description, buyDescription);
};

struct PromotionInfo {
    std::int64_t StartTime = 0; // milliseconds since 1970
    std::int64_t EndTime = 0;
    bool IsBought = false; // to the last of its deals
    int CampaignId = 0;
    int OfferId = 0;
    int OfferIndex = 0; // the lowest comes first
    int DealId = 0;     // what is on sale now
    std::vector<int> NextDealIds;
    int TotalPieces = 0;
    ::ClientConfig ClientConfig;
    ::Localizations Localizations;

    // Never sent.
    Ptr<Kavrin::Payments::TokenOffer> InAppPurchase; // what the phone's store sells
    int Batch = 0;                                   // in which broadcast it first came

    bool HasExpired() const;
    bool HasAllInfo() const { return InAppPurchase && InAppPurchase->HasPrice(); }
    bool IsActive() const { return !IsBought && !HasExpired() && HasAllInfo(); }
    std::set<std::string> AllImageUrls() const;
    operator ReportedOffer() const; // for analytics

    REFLECT(PromotionInfo, StartTime, EndTime, IsBought, CampaignId, OfferId, OfferIndex, DealId, NextDealIds, TotalPieces,
            ClientConfig, Localizations);
};
