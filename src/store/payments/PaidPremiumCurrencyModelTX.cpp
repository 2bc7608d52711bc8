#include "store/payments/PaidPremiumCurrencyModelTX.h"

#include "analytics/attribution/AppsFlyerWrapper.h"
#include "analytics/tracking/AnalyticsUtilTracker.h"
#include "core/logger/NLog.h"
#include "engine/frame/MainThreadInvoker.h"
#include "login/user/UserModelTX.h"
#include "platform/base/Text.h"
#include "platform/scene/Time.h"
#include "records/store/PromotionInfo.h"
#include "store/payments/GoogleWalletPaymentProvider.h"
#include "store/payments/PurchaseRefusal.h"
#include "ui/popups/Toaster.h"

namespace Kavrin::Payments {

Ptr<GoogleWalletPaymentProvider> PaidPremiumCurrencyModel::NativePaymentProvider() {
    return PaymentProviders::Instance().GetProvider(PaymentProviders::GoogleWalletKey).As<GoogleWalletPaymentProvider>();
}

std::vector<Ptr<TokenOffer>> PaidPremiumCurrencyModel::InAppPurchases() const {
    std::vector<Ptr<TokenOffer>> purchases;
    if (const auto provider = NativePaymentProvider())
        for (const Ptr<TokenOffer>& offer : provider->TokenOffers())
            if (offer->HasPrice())
                purchases.push_back(offer);
    return purchases;
}

void PaidPremiumCurrencyModel::SetInAppPurchasesFetched(bool value) {
    inAppPurchasesFetched = value;
    Dispatch(InAppPurchasesUpdated);
}

void PaidPremiumCurrencyModel::Purchase(const TokenOffer& offer, Parameters parameters) {
    if (const auto provider = NativePaymentProvider())
        provider->Purchase(offer.ProductId, offer.PremiumCurrencyAmount(), offer.Price, offer.PriceCurrency, parameters);
}

void PaidPremiumCurrencyModel::OnPopulateModel(const PaymentsSettings& settings, const std::string& userId) {
    PopulateAvailableProvidersList(settings.PaidPremiumCurrency.Providers);
    if (userId.empty())
        return NLog::FatalError("Cannot initialize paid token providers since userId is null", "PaidPremiumCurrencyModel");
    InitializeProviders(userId);
    SubscribeToTransactionEvents();
}

void PaidPremiumCurrencyModel::SubscribeToTransactionEvents() {
    const auto provider = NativePaymentProvider();
    if (!provider)
        return;
    provider->Subscribe(DirectPaymentProvider::TransactionStateChangedEvent,
                        Bind<&PaidPremiumCurrencyModel::OnTransactionStateChanged>(this));
    provider->Subscribe(PaymentProvider::ProviderStateChanged, Bind<&PaidPremiumCurrencyModel::OnProviderStateChanged>(this));
}

void PaidPremiumCurrencyModel::OnProviderStateChanged() {
    SetInAppPurchasesFetched(NativePaymentProvider()->State() == PaymentProvider::ProviderState::Ready);
}

void PaidPremiumCurrencyModel::OnTransactionStateChanged(EventArgs& args) {
    const auto& transaction = dynamic_cast<DirectPaymentProvider::TransactionStatusChangedEventArgs&>(args);
    switch (transaction.TransactionStatus) {
    case TransactionStatus::Started: break;
    case TransactionStatus::Cancelled: return Tell(InAppPurchaseCancelled, transaction.ProductId, transaction.DealId);
    case TransactionStatus::Success: return OnPurchaseSuccessful(transaction.ProductId, transaction.DealId);
    case TransactionStatus::Failed: return OnPurchaseFailed(transaction.ProductId, transaction.DealId);
    }
}

void PaidPremiumCurrencyModel::Tell(EventType type, const std::string& productId, const std::string& dealId) {
    const auto provider = NativePaymentProvider();
    Dispatch(type, InAppPurchaseEventArgs(this, provider ? provider->FindOffer(productId) : nullptr, dealId));
}

// The first digits of "gems_80_new".
static std::string NumberIn(const std::string& productId) {
    constexpr const char* Digits = "0123456789";
    const std::size_t start = std::min(productId.find_first_of(Digits), productId.size());
    return productId.substr(start, productId.find_first_not_of(Digits, start) - start);
}

void PaidPremiumCurrencyModel::OnPurchaseSuccessful(const std::string& productId, const std::string& dealId) {
    const auto provider = NativePaymentProvider();
    const Ptr<TokenOffer> offer = provider ? provider->FindOffer(productId) : nullptr;
    Toaster::ToastLocalized("Payment_done_successfully");
    const std::string amount = !offer || IsWhiteSpace(offer->PriceValue) ? NumberIn(productId)
                                                                         : std::to_string(offer->PremiumCurrencyAmount());
    AnalyticsUtilTracker::PaymentValidated(amount);
    try {
        AppsFlyerWrapper::trackPurchase(offer ? offer->PriceValue : "", offer ? offer->PriceCurrency : "",
                                        amount.empty() ? "0" : amount);
    } catch (const std::exception& exception) {
        NLog::FatalError(std::string("Exception tracking AppsFlyer purchase: ") + exception.what(), "PaidPremiumCurrencyModel");
    }
    Tell(InAppPurchaseCompleted, productId, dealId);
}

void PaidPremiumCurrencyModel::OnPurchaseFailed(const std::string& productId, const std::string& dealId) {
    AnalyticsUtilTracker::PaymentFailed(productId, dealId);
    if (const int frame = Time::FrameCount(); purchaseFailedFrame != frame) { // one alert is enough
        purchaseFailedFrame = frame;
        Util::EngineLib::MainThreadInvoker::InvokeOnNextUpdate(&TellRefusedPurchase);
    }
    Tell(InAppPurchaseFailed, productId, dealId);
}

} // namespace Kavrin::Payments

namespace Kavrin::Torvane::Payments {

using Kavrin::Payments::PaymentProvider;
using Kavrin::Payments::TokenOffer;

void PaidPremiumCurrencyModelTX::Purchase(const TokenOffer& offer, Parameters parameters) {
    const UserModelTX& user = UserModelTX::Instance();
    // Until the payment settings have come, the store would sell to whoever played here last.
    if (const auto provider = NativePaymentProvider(); provider && user.Me())
        provider->UserId = std::to_string(user.UserId());
    parameters.emplace_back("worldId", user.WorldId());
    PaidPremiumCurrencyModel::Purchase(offer, std::move(parameters));
}

void PaidPremiumCurrencyModelTX::FetchInAppPurchases(const std::vector<std::string>& productIds) {
    waitingProducts.insert(waitingProducts.end(), productIds.begin(), productIds.end());
    AskForWaitingProducts();
}

void PaidPremiumCurrencyModelTX::FetchInAppPurchasesForPromotions(const Promotions& promotions) {
    receivedPromotions = promotions;
    AskForWaitingProducts();
}

// Asked for while prices were on their way, they are put up together, and their prices come in one answer.
void PaidPremiumCurrencyModelTX::AskForWaitingProducts() {
    const auto provider = NativePaymentProvider();
    if (!provider || provider->State() != PaymentProvider::ProviderState::Ready || (waitingProducts.empty() && !receivedPromotions))
        return;
    for (const std::string& product : std::exchange(waitingProducts, {}))
        PutUpForSale(product);
    if (const std::optional<Promotions> promotions = std::exchange(receivedPromotions, std::nullopt)) {
        ProcessAllPromotions(*promotions);
        isWaitingForPromotionPrices = true;
    }
    provider->FetchStorePrices();
}

void PaidPremiumCurrencyModelTX::ProcessAllPromotions(const Promotions& promotions) {
    const std::vector<Ptr<TokenOffer>> former = std::exchange(promotionInAppPurchases, {});
    std::vector<Ptr<TokenOffer>>& purchases = promotionInAppPurchases;
    for (const Ptr<PromotionInfo>& promotion : promotions)
        if (const Ptr<TokenOffer> purchase = PutUpForSale(promotion->ClientConfig.paymentItem.productId)) {
            promotion->InAppPurchase = purchase;
            if (purchase->Items.empty()) // gems stay when the offer is over
                purchases.push_back(purchase);
        }
    for (const Ptr<TokenOffer>& purchase : former)
        if (std::find(purchases.begin(), purchases.end(), purchase) == purchases.end())
            std::erase(NativePaymentProvider()->TokenOffers(), purchase);
}

// One that is for sale already keeps its price until the next one comes. None without a product.
Ptr<TokenOffer> PaidPremiumCurrencyModelTX::PutUpForSale(const std::string& productId) {
    if (IsWhiteSpace(productId))
        return nullptr;
    const auto provider = NativePaymentProvider();
    Ptr<TokenOffer> offer = provider->FindOffer(productId);
    if (!offer) {
        offer = MakePtr<TokenOffer>();
        offer->ProductId = productId;
        provider->TokenOffers().push_back(offer);
    }
    return offer;
}

void PaidPremiumCurrencyModelTX::OnPopulateModel(const PaymentsSettings& settings, const std::string& userId) {
    PaidPremiumCurrencyModel::OnPopulateModel(settings, userId);
    if (const auto provider = NativePaymentProvider())
        provider->Subscribe(PaymentProvider::ProviderStateChanged,
                            Bind<&PaidPremiumCurrencyModelTX::OnProviderReady>(this));
}

void PaidPremiumCurrencyModelTX::OnProviderReady() {
    const auto provider = NativePaymentProvider();
    if (provider->State() != PaymentProvider::ProviderState::Ready)
        return;
    if (std::exchange(isWaitingForPromotionPrices, false) && provider->HasOffers())
        Dispatch(PromotionInAppPurchasesFetched);
    AskForWaitingProducts();
}

void PaidPremiumCurrencyModelTX::Clear() {
    PaidPremiumCurrencyModel::Clear();
    waitingProducts.clear();
    receivedPromotions.reset();
    promotionInAppPurchases.clear();
    isWaitingForPromotionPrices = false;
    if (const auto provider = NativePaymentProvider()) // its list is that of the old settings
        provider->SetState(PaymentProvider::ProviderState::NotReady);
}

} // namespace Kavrin::Torvane::Payments
