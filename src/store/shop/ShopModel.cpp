#include "store/shop/ShopModel.h"

#include "core/logger/NLog.h"
#include "login/user/LeaderboardsModel.h"
#include "online/channel/SocketIOSession.h"
#include "online/models/ResourcesModel.h"
#include "records/store/BallPurchase.h"
#include "squad/balls/BallsModel.h"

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
    SocketIOSession::Instance().Ask(
        MessageEvents::GetShopInfo, MessageEvents::EmptyRequest,
        [this](const ShopInfo& shop) {
            if (shop.coinShopItems.empty() && shop.packShopItems.empty()) // a refusal: what was for sale stays
                throw InvalidOperationException("The answer has nothing for sale.");
            CoinShopItems = shop.coinShopItems;
            PackShopItems = shop.packShopItems;
        },
        std::move(onDone));
}

void ShopModel::PurchaseCoinShopItem(const std::string& productId, Callback<void(const std::optional<Currencies>&)> onDone) {
    SocketIOSession::Instance().Ask(
        MessageEvents::PurchaseCoinShopItem, WriteRecordJson(PurchaseCoinShopItemRequest{productId}),
        [](const Json& answer) {
            if (!answer["coins"].IsInteger() || !answer["gems"].IsInteger()) // a refusal
                throw InvalidOperationException("The answer has no money.");
            const auto currencies = answer.As<Currencies>();
            ResourcesModel::Instance().UpdateCurrencies(currencies);
            return currencies;
        },
        std::move(onDone));
}

void ShopModel::PurchasePackShopItem(const PackShopItem& item, Callback<void(const std::optional<OpenedPack>&)> onDone) {
    SocketIOSession::Instance().Ask(
        MessageEvents::PurchasePackShopitem,
        WriteRecordJson(PurchasePackShopItemRequest{item.packInfo.level, item.packInfo.typeId, item.priceInGems}),
        [price = item.priceInGems](const PackContent& pack) {
            return OpenedPack::Apply(pack, LeaderboardsModel::Instance().MyDivisionBonusMultiplier(), price);
        },
        std::move(onDone));
}

// Whoever waits is called in any case: it was paid.
void ShopModel::OnPaymentCompleted(const std::string& json) {
    std::optional<StateAfterPayment> after = StateAfterPayment();
    std::optional<StateBeforePayment> before;
    try {
        after = ReadJson<StateAfterPayment>(json);
        before = StateAfterRewardProcessor::ProcessStateAfterReward(after);
    } catch (const std::exception& exception) {
        NLog::Logger().Error("Payment completed failed! Response received: " + json);
        NLog::Logger().Error(exception);
        after = StateAfterPayment();
    }
    PaymentCompleted.Dispatch(*after, before.value_or(StateBeforePayment()));
}

void ShopModel::PurchaseBall(BallType type, const BallShopItem& item, BallCallback onDone) {
    Purchase(MessageEvents::PurchaseBallShopItem, WriteRecordJson(PurchaseBallShopItemRequest{item.productId, item.price.gems}),
             type, true, std::move(onDone));
}

void ShopModel::PurchaseMatchBall(const std::string& matchId, BallType type, const BallShopItem& item, BallCallback onDone) {
    Purchase(MessageEvents::PurchaseZerkosBall,
             WriteRecordJson(PurchaseZerkosBallRequest{matchId, item.productId, item.price.gems}), type, false, std::move(onDone));
}

void ShopModel::Purchase(const char* event, const std::string& request, BallType type, bool tells, BallCallback onDone) {
    SocketIOSession::Instance().Ask(
        event, request,
        [this, type, tells](const PurchaseBallShopItemResponse& response) {
            if (!response.ballsInventory)
                throw InvalidOperationException("The answer has no balls.");
            BallsModel::Instance().PopulateAllBalls(response.ballsInventory->balls);
            ResourcesModel::Instance().UpdateCurrencies(response.currencies);
            if (tells)
                Dispatch(BallBought);
            return std::pair(true, BallsModel::Instance().GetBallByType(type));
        },
        std::move(onDone));
}
