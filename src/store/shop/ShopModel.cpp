#include "store/shop/ShopModel.h"

#include "core/logger/NLog.h"
#include "login/user/LeaderboardsModel.h"
#include "online/channel/SocketIOSession.h"
#include "online/models/ResourcesModel.h"
#include "records/store/BallPurchase.h"
#include "squad/balls/BallsModel.h"

static void LogFailure(const std::string& words, const std::string& json, const std::exception& exception) {
    NLog::Logger().Error(words + " failed! Response received: " + json);
    NLog::Logger().Error(exception);
}

void ShopModel::Initialize(const LoginResponse& response) {
    GameModel::Initialize(response);
    SocketIOSession::Instance().Subscribe(MessageEvents::PaymentCompleted, Bind<&ShopModel::OnPaymentCompleted>(this));
}

void ShopModel::Clear() {
    GameModel::Clear();
    CoinShopItems.clear();
    PackShopItems.clear();
    SocketIOSession::Instance().Unsubscribe(MessageEvents::PaymentCompleted, Bind<&ShopModel::OnPaymentCompleted>(this));
}

void ShopModel::RequestShopInfo(Callback<void()> onDone) {
    SocketIOSession::Instance().SendMessage(
        MessageEvents::GetShopInfo, MessageEvents::EmptyRequest, Bind(this, [this, onDone](const std::string& json) {
            try {
                ShopInfo shop = ReadJson<ShopInfo>(json);
                if (shop.coinShopItems.empty() && shop.packShopItems.empty()) // a refusal: what was for sale stays
                    throw InvalidOperationException("The answer has nothing for sale.");
                CoinShopItems = std::move(shop.coinShopItems);
                PackShopItems = std::move(shop.packShopItems);
            } catch (const std::exception& exception) {
                LogFailure("Get Shop Info request", json, exception);
            }
            if (onDone)
                onDone();
        }),
        true);
}

void ShopModel::PurchaseCoinShopItem(const std::string& productId, Callback<void(const std::optional<Currencies>&)> onDone) {
    SocketIOSession::Instance().SendMessage(
        MessageEvents::PurchaseCoinShopItem, WriteRecordJson(PurchaseCoinShopItemRequest{productId}),
        Bind(this, [onDone](const std::string& json) {
            std::optional<Currencies> currencies;
            try {
                const Json answer = Json::Parse(json);
                if (!answer["coins"].IsInteger() || !answer["gems"].IsInteger()) // a refusal
                    throw InvalidOperationException("The answer has no money.");
                currencies = answer.As<Currencies>();
                ResourcesModel::Instance().UpdateCurrencies(currencies);
            } catch (const std::exception& exception) {
                LogFailure("PurchaseCoinShopItem", json, exception);
            }
            if (onDone)
                onDone(currencies);
        }),
        true);
}

void ShopModel::PurchasePackShopItem(const PackShopItem& item, Callback<void(const std::optional<OpenedPack>&)> onDone) {
    SocketIOSession::Instance().SendMessage(
        MessageEvents::PurchasePackShopitem,
        WriteRecordJson(PurchasePackShopItemRequest{item.packInfo.level, item.packInfo.typeId, item.priceInGems}),
        Bind(this, [onDone](const std::string& json) {
            std::optional<OpenedPack> opened;
            try {
                opened = OpenedPack::Apply(ReadJson<PackContent>(json), LeaderboardsModel::Instance().MyDivisionBonusMultiplier());
            } catch (const std::exception& exception) {
                LogFailure("PurchasePackShopItem", json, exception);
            }
            if (onDone)
                onDone(opened);
        }),
        true);
}

// Whoever waits is called in any case: it was paid.
void ShopModel::OnPaymentCompleted(const std::string& json) {
    std::optional<StateAfterPayment> after = StateAfterPayment();
    std::optional<StateBeforePayment> before;
    try {
        after = ReadJson<StateAfterPayment>(json);
        before = StateAfterRewardProcessor::ProcessStateAfterReward(after);
    } catch (const std::exception& exception) {
        LogFailure("Payment completed", json, exception);
        after = StateAfterPayment();
    }
    PaymentCompleted.Dispatch(*after, before.value_or(StateBeforePayment()));
}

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
                LogFailure(operation, json, exception);
                isBought = false;
            }
            if (onDone)
                onDone(isBought, ball);
        }),
        true);
}
