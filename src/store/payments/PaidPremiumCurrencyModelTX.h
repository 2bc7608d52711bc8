#pragma once

#include "store/payments/BasePaymentModel.h"

struct PromotionInfo;

namespace Kavrin::Payments {

class GoogleWalletPaymentProvider;

// What players buy with real money. A purchase ends with one of the three events here; what was bought comes from the game
// server: see ShopModel::PaymentCompleted.
class PaidPremiumCurrencyModel : public BasePaymentModel<PaidPremiumCurrencyModel> {
public:
    using Parameters = DirectPaymentProvider::Parameters;

    struct InAppPurchaseEventArgs : EventArgs {
        InAppPurchaseEventArgs(Ref<IEventDispatcher> target, Ptr<TokenOffer> purchase, std::string dealId)
            : EventArgs(std::move(target)), InAppPurchase(std::move(purchase)), DealId(std::move(dealId)) {}

        Ptr<TokenOffer> InAppPurchase; // none when it isn't for sale any more
        std::string DealId;            // of an offer, else empty
    };

    inline static const EventType InAppPurchaseCompleted = Util::EventManagement::EventManager::CreateEventType("InAppPurchaseCompleted");
    inline static const EventType InAppPurchaseFailed = Util::EventManagement::EventManager::CreateEventType("InAppPurchaseFailed");
    inline static const EventType InAppPurchaseCancelled = Util::EventManagement::EventManager::CreateEventType("InAppPurchaseCancelled");
    // When prices are asked for, and when they have come.
    inline static const EventType InAppPurchasesUpdated = Util::EventManagement::EventManager::CreateEventType("InAppPurchasesUpdated");

    static Ptr<GoogleWalletPaymentProvider> NativePaymentProvider();
    // Those that have a price.
    std::vector<Ptr<TokenOffer>> InAppPurchases() const;
    bool InAppPurchasesFetched() const { return inAppPurchasesFetched; }
    void SetInAppPurchasesFetched(bool value);

    virtual void Purchase(const TokenOffer& offer, Parameters parameters = {});

protected:
    void OnPopulateModel(const PaymentsSettings& settings, const std::string& userId) override;

private:
    void SubscribeToTransactionEvents();
    void OnTransactionStateChanged(EventArgs& args);
    void OnProviderStateChanged();
    void OnPurchaseSuccessful(const std::string& productId, const std::string& dealId);
    void OnPurchaseFailed(const std::string& productId, const std::string& dealId);
    void Tell(EventType type, const std::string& productId, const std::string& dealId);

    bool inAppPurchasesFetched = false;
    int purchaseFailedFrame = -1;
};

} // namespace Kavrin::Payments

namespace Kavrin::Torvane::Payments {

class PaidPremiumCurrencyModelTX final : public Kavrin::Payments::PaidPremiumCurrencyModel {
public:
    using Promotions = std::vector<Ptr<PromotionInfo>>;

    inline static const EventType PromotionInAppPurchasesFetched =
        Util::EventManagement::EventManager::CreateEventType("PromotionInAppPurchasesFetched");

    // Nullptr when another one is in use.
    static PaidPremiumCurrencyModelTX* Instance() {
        return dynamic_cast<PaidPremiumCurrencyModelTX*>(&PaidPremiumCurrencyModel::Instance());
    }

    // The store gets to know the player's world, too.
    void Purchase(const Kavrin::Payments::TokenOffer& offer, Parameters parameters = {}) override;

    // Puts the products of an event up for sale. InAppPurchasesUpdated tells when their prices are there.
    void FetchInAppPurchases(const std::vector<std::string>& productIds);
    // The same for offers, each of which gets its product. PromotionInAppPurchasesFetched tells when their prices are there.
    void FetchInAppPurchasesForPromotions(const Promotions& promotions);

    const std::vector<Ptr<Kavrin::Payments::TokenOffer>>& PromotionInAppPurchases() const { return promotionInAppPurchases; }

    void Clear() override;

protected:
    void OnPopulateModel(const PaymentsSettings& settings, const std::string& userId) override;

private:
    void OnProviderReady();
    void AskForWaitingProducts();
    void ProcessAllPromotions(const Promotions& promotions);
    Ptr<Kavrin::Payments::TokenOffer> PutUpForSale(const std::string& productId);

    std::vector<std::string> waitingProducts; // asked for while prices were on their way
    std::optional<Promotions> receivedPromotions; // the same
    std::vector<Ptr<Kavrin::Payments::TokenOffer>> promotionInAppPurchases;
    bool isWaitingForPromotionPrices = false;
};

} // namespace Kavrin::Torvane::Payments
