#include "store/shop/ShopModel.h"

#include "core/logger/NLog.h"
#include "online/channel/SocketIOSession.h"
#include "online/models/ResourcesModel.h"
#include "squad/balls/BallsModel.h"
#include "store/shop/BallPurchase.h"

void ShopModel::PurchaseBall(BallType type, const BallShopItem& item, BallCallback onDone) {
    Purchase(MessageEvents::PurchaseBallShopItem, "PurchaseBallShopItem",
             WriteRecordJson(PurchaseBallShopItemRequest{item.productId, item.price.gems}), type, true, std::move(onDone));
}

void ShopModel::PurchaseMatchBall(const std::string& matchId, BallType type, const BallShopItem& item, BallCallback onDone) {
    Purchase(MessageEvents::PurchaseZerkosBall, "PurchaseZerkosBall",
             WriteRecordJson(PurchaseZerkosBallRequest{matchId, item.productId, item.price.gems}), type, false, std::move(onDone));
}

void ShopModel::Purchase(const char* event, const char* operation, const std::string& request, BallType type, bool tells,
                         BallCallback onDone) {
    SocketIOSession::Instance().SendMessage(
        event, request, Bind(this, [=, this](const std::string& json) {
            bool isBought = true;
            Ptr<BallInfo> ball;
            try {
                const auto response = ReadJson<PurchaseBallShopItemResponse>(json);
                if (!response.ballsInventory)
                    throw InvalidOperationException("The answer has no balls.");
                BallsModel::Instance().PopulateAllBalls(response.ballsInventory->balls);
                ResourcesModel::Instance().UpdateCurrencies(response.currencies);
                if (tells)
                    Dispatch(BallBought);
                ball = BallsModel::Instance().GetBallByType(type);
            } catch (const std::exception& exception) {
                NLog::Logger().Error(std::string(operation) + " failed! Response received: " + json);
                NLog::Logger().Error(exception);
                isBought = false;
            }
            if (onDone)
                onDone(isBought, ball);
        }),
        true);
}
