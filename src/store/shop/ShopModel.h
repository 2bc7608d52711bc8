#pragma once

#include "online/models/GameModel.h"
#include "records/store/ShopRecords.h"
#include "squad/packs/OpenedPack.h"
#include "store/rewards/StateAfterReward.h"

// Buying for coins and gems. The server owns prices and balances.
class ShopModel final : public GameModel<ShopModel> {
public:
    // After a ball was bought outside a match.
    inline static const EventType BallBought = Kavrin::Util::EventManagement::EventManager::CreateEventType();

    // Gets whether it worked, and all that the player has of that ball now.
    using BallCallback = Callback<void(bool, const Ptr<BallInfo>&)>;

    // Of the last catalogue; empty before the first one.
    std::vector<Ptr<CoinShopItem>> CoinShopItems;
    std::vector<Ptr<PackShopItem>> PackShopItems;

    // What was paid for with real money is the player's now: his state after it and before it.
    Kavrin::Util::BaseLib::NDelegate<const StateAfterPayment&, const StateBeforePayment&> PaymentCompleted;

    void Initialize(const LoginResponse& response) override;
    void Clear() override;

    // The callback runs whether or not there is a new catalogue.
    void RequestShopInfo(Callback<void()> onDone);
    // Gets none when it didn't work.
    void PurchaseCoinShopItem(const std::string& productId, Callback<void(const std::optional<Currencies>&)> onDone);
    void PurchasePackShopItem(const PackShopItem& item, Callback<void(const std::optional<OpenedPack>&)> onDone);

    void PurchaseBall(BallType type, const BallShopItem& item, BallCallback onDone);
    // For the match that is being played.
    void PurchaseMatchBall(const std::string& matchId, BallType type, const BallShopItem& item, BallCallback onDone);

private:
    void OnPaymentCompleted(const std::string& json);
    void Purchase(const char* event, const std::string& request, BallType type, bool tells, BallCallback onDone);
};
