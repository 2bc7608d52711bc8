#pragma once

#include "online/models/GameModel.h"
#include "squad/records/BallRecords.h"

// Buying for coins and gems. The server owns prices and balances.
class ShopModel final : public GameModel<ShopModel> {
public:
    // After a ball was bought outside a match.
    inline static const EventType BallBought = Kavrin::Util::EventManagement::EventManager::CreateEventType();

    // Gets whether it worked, and all that the player has of that ball now.
    using BallCallback = Callback<void(bool, const Ptr<BallInfo>&)>;

    void PurchaseBall(BallType type, const BallShopItem& item, BallCallback onDone);
    // For the match that is being played.
    void PurchaseMatchBall(const std::string& matchId, BallType type, const BallShopItem& item, BallCallback onDone);

private:
    void Purchase(const char* event, const char* operation, const std::string& request, BallType type, bool tells,
                  BallCallback onDone);
};
