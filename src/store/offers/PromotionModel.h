#pragma once

#include "online/models/GameModel.h"
#include "records/store/PromotionInfo.h"

#include <map>

// The offers that the game server has for the player.
class PromotionModel final : public GameModel<PromotionModel> {
public:
    // The prices of new offers are there.
    inline static const EventType PromotionsUpdated = Kavrin::Util::EventManagement::EventManager::CreateEventType("PromotionsUpdated");
    inline static const EventType PromotionPurchased = Kavrin::Util::EventManagement::EventManager::CreateEventType("PromotionPurchased");

    struct PromotionEventArgs : EventArgs {
        PromotionEventArgs(Ref<IEventDispatcher> target, Ptr<PromotionInfo> promotion)
            : EventArgs(std::move(target)), Promotion(std::move(promotion)) {}

        const Ptr<PromotionInfo> Promotion;
    };

    using Promotions = std::vector<Ptr<PromotionInfo>>;

    void Initialize(const LoginResponse& response) override;
    void Clear() override;

    // Of the last broadcast, in its order.
    const Promotions& AllPromotions() const { return allPromotions; }
    // Those that can be bought.
    Promotions AllActivePromotions() const;
    bool HasActivePromotions() const { return !AllActivePromotions().empty(); }
    // Of these, those that came with the last broadcast.
    Promotions LatestActivePromotions() const;
    // None without offers.
    Ptr<PromotionInfo> HighestPriorityPromotion() const;
    // By any of its deals.
    Ptr<PromotionInfo> GetPromotion(const std::string& dealId) const;

    // How it ends tells PaidPremiumCurrencyModel.
    void Purchase(const PromotionInfo& promotion);

    void OnPromotionOffersBroadcastReceived(const std::string& json);
    // For developers: one more offer, which can't be bought.
    static void AddDummyStarterPack();

private:
    static std::optional<Promotions> ProcessPromotions(const std::string& json);
    void HandlePromotionInAppPurchasesFetched() { Dispatch(PromotionsUpdated); }
    void OnInAppPurchaseCompleted(EventArgs& args);

    Promotions allPromotions;
    std::map<std::string, Ptr<PromotionInfo>> promotionsByDealId;
    int nextOffersBatchIndex = 0;

    REFLECTED(PromotionModel);
};
