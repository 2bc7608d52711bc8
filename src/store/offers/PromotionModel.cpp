#include "store/offers/PromotionModel.h"

#include "core/logger/NLog.h"
#include "core/time/NTime.h"
#include "core/time/TimeUtils.h"
#include "engine/debug/Commands.h"
#include "online/channel/SocketIOSession.h"
#include "platform/base/Json.h"
#include "platform/base/Text.h"
#include "store/payments/PaidPremiumCurrencyModelTX.h"

using Kavrin::Payments::PaidPremiumCurrencyModel;
using Kavrin::Torvane::Payments::PaidPremiumCurrencyModelTX;

namespace {

// The offers are a JSON text of their own within the message.
struct PromotionOfferMessage {
    std::string promotionOffers;

    REFLECT(PromotionOfferMessage, promotionOffers);
};

struct OffersList {
    PromotionModel::Promotions Offers;

    REFLECT(OffersList, Offers);
};

std::vector<int> DealsOf(const PromotionInfo& promotion) {
    std::vector<int> deals{promotion.DealId};
    deals.insert(deals.end(), promotion.NextDealIds.begin(), promotion.NextDealIds.end());
    return deals;
}

} // namespace

DESCRIBE(PromotionModel) {
    type COMMANDS(PromotionModel, AddDummyStarterPack);
}

void PromotionModel::Initialize(const LoginResponse& response) {
    GameModel::Initialize(response);
    nextOffersBatchIndex = 0;
    allPromotions.clear();
    promotionsByDealId.clear();
    SocketIOSession::Instance().Subscribe(MessageEvents::PromotionOffersBroadcast,
                                          Bind<&PromotionModel::OnPromotionOffersBroadcastReceived>(this));
    PaidPremiumCurrencyModel::Instance().Subscribe(PaidPremiumCurrencyModel::InAppPurchaseCompleted,
                                                   Bind<&PromotionModel::OnInAppPurchaseCompleted>(this));
}

void PromotionModel::Clear() {
    GameModel::Clear();
    SocketIOSession::Instance().Unsubscribe(MessageEvents::PromotionOffersBroadcast,
                                            Bind<&PromotionModel::OnPromotionOffersBroadcastReceived>(this));
    PaidPremiumCurrencyModel::Instance().Unsubscribe(PaidPremiumCurrencyModel::InAppPurchaseCompleted,
                                                     Bind<&PromotionModel::OnInAppPurchaseCompleted>(this));
    allPromotions.clear();
    promotionsByDealId.clear();
    nextOffersBatchIndex = 0;
}

PromotionModel::Promotions PromotionModel::AllActivePromotions() const {
    Promotions active;
    for (const Ptr<PromotionInfo>& promotion : allPromotions)
        if (promotion->IsActive())
            active.push_back(promotion);
    return active;
}

PromotionModel::Promotions PromotionModel::LatestActivePromotions() const {
    Promotions latest = AllActivePromotions();
    std::erase_if(latest, [this](const Ptr<PromotionInfo>& promotion) { return promotion->Batch + 1 != nextOffersBatchIndex; });
    return latest;
}

Ptr<PromotionInfo> PromotionModel::HighestPriorityPromotion() const {
    const Promotions active = AllActivePromotions();
    const auto first = std::min_element(active.begin(), active.end(), [](const Ptr<PromotionInfo>& a, const Ptr<PromotionInfo>& b) {
        return a->OfferIndex < b->OfferIndex;
    });
    return first == active.end() ? nullptr : *first;
}

Ptr<PromotionInfo> PromotionModel::GetPromotion(const std::string& dealId) const {
    const auto found = promotionsByDealId.find(dealId);
    return found == promotionsByDealId.end() ? nullptr : found->second;
}

void PromotionModel::Purchase(const PromotionInfo& promotion) {
    PaidPremiumCurrencyModel::Instance().Purchase(*promotion.InAppPurchase, {{"dealId", std::to_string(promotion.DealId)}});
}

// None when it can't be read, or names a deal twice.
std::optional<PromotionModel::Promotions> PromotionModel::ProcessPromotions(const std::string& json) {
    try {
        Promotions promotions = ReadJson<OffersList>(ReadJson<PromotionOfferMessage>(json).promotionOffers).Offers;
        std::erase(promotions, nullptr);
        std::set<int> deals;
        for (const Ptr<PromotionInfo>& promotion : promotions)
            for (const int deal : DealsOf(*promotion))
                if (!deals.insert(deal).second)
                    throw FormatException("deal " + std::to_string(deal) + " belongs to two offers");
        return promotions;
    } catch (const std::exception& exception) {
        NLog::Logger().Error("The offers can't be read: " + json);
        NLog::Logger().Error(exception);
        return std::nullopt;
    }
}

void PromotionModel::OnPromotionOffersBroadcastReceived(const std::string& json) {
    std::optional<Promotions> promotions = ProcessPromotions(json);
    if (!promotions || promotions->empty())
        return;
    const Promotions previous = std::exchange(allPromotions, std::move(*promotions));
    promotionsByDealId.clear();
    for (const Ptr<PromotionInfo>& promotion : allPromotions) {
        const auto known = std::find_if(previous.begin(), previous.end(), [&](const Ptr<PromotionInfo>& one) {
            const std::vector<int> deals = DealsOf(*one);
            return std::find(deals.begin(), deals.end(), promotion->DealId) != deals.end();
        });
        promotion->Batch = known == previous.end() ? nextOffersBatchIndex : (*known)->Batch;
        // It stays for sale while its price is asked for again.
        if (known != previous.end() && (*known)->ClientConfig.paymentItem.productId == promotion->ClientConfig.paymentItem.productId)
            promotion->InAppPurchase = (*known)->InAppPurchase;
        for (const int deal : DealsOf(*promotion))
            promotionsByDealId[std::to_string(deal)] = promotion;
    }
    ++nextOffersBatchIndex;
    if (PaidPremiumCurrencyModelTX* const store = PaidPremiumCurrencyModelTX::Instance()) {
        store->Subscribe(PaidPremiumCurrencyModelTX::PromotionInAppPurchasesFetched,
                         Bind<&PromotionModel::HandlePromotionInAppPurchasesFetched>(this));
        store->FetchInAppPurchasesForPromotions(allPromotions);
    }
}

void PromotionModel::OnInAppPurchaseCompleted(EventArgs& args) {
    const Ptr<PromotionInfo> promotion =
        GetPromotion(dynamic_cast<const PaidPremiumCurrencyModel::InAppPurchaseEventArgs&>(args).DealId);
    if (!promotion)
        return;
    std::vector<int>& next = promotion->NextDealIds;
    if (next.empty()) {
        promotion->IsBought = true;
    } else {
        promotion->DealId = next.front();
        next.erase(next.begin());
    }
    Dispatch(PromotionPurchased, PromotionEventArgs(this, promotion));
}

void PromotionModel::AddDummyStarterPack() {
    using Kavrin::Util::BaseLib::TimeUtils;
    constexpr int FirstDeal = 1'000'000; // which the server never uses
    OffersList offers{Instance().allPromotions};
    const std::int64_t now = TimeUtils::ToEpochTimestamp(Kavrin::Util::BaseLib::NTime::UtcNow());
    offers.Offers.push_back(MakePtr<PromotionInfo>(PromotionInfo{
        .StartTime = now,
        .EndTime = now + TimeUtils::MilisecondsInDay,
        .DealId = FirstDeal + int(offers.Offers.size()),
        .ClientConfig = {.paymentItem = {.items = {{.currencies = Currencies{.coins = 1000, .gems = 100}}}, .productId = "offer_101"}},
        .Localizations = {.title = "Starter pack", .notificationTitle = "Starter pack", .discountDescription = "-50%"}}));
    Instance().OnPromotionOffersBroadcastReceived(WriteRecordJson(PromotionOfferMessage{WriteRecordJson(offers)}));
}
