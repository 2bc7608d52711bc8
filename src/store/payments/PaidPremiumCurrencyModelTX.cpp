#include "store/payments/PaidPremiumCurrencyModelTX.h"

#include "analytics/attribution/AppsFlyerWrapper.h"
#include "analytics/tracking/AnalyticsUtilTracker.h"
#include "core/logger/NLog.h"
#include "engine/frame/MainThreadInvoker.h"
#include "login/user/UserModelTX.h"
#include "platform/base/Text.h"
#include "platform/scene/Time.h"
#include "settings/localization/NLocalization.h"
#include "store/payments/GoogleWalletPaymentProvider.h"
#include "ui/popups/AlertPopup.h"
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
        Util::EngineLib::MainThreadInvoker::InvokeOnNextUpdate([] {
            AlertPopupInfo info = AlertPopupInfo::OkPopup;
            info.Message = NLocalization::Get("validation_failed");
            AlertPopup::Show(info);
        });
    }
    Tell(InAppPurchaseFailed, productId, dealId);
}

} // namespace Kavrin::Payments

namespace Kavrin::Torvane::Payments {

using Kavrin::Payments::PaymentProvider;
using Kavrin::Payments::TokenOffer;

void PaidPremiumCurrencyModelTX::Purchase(const TokenOffer& offer, Parameters parameters) {
    parameters.emplace_back("worldId", UserModelTX::Instance().WorldId());
    PaidPremiumCurrencyModel::Purchase(offer, std::move(parameters));
}

void PaidPremiumCurrencyModelTX::FetchInAppPurchases(const std::vector<std::string>& productIds) {
    waitingProducts.insert(waitingProducts.end(), productIds.begin(), productIds.end());
    AskForWaitingProducts();
}

void PaidPremiumCurrencyModelTX::AskForWaitingProducts() {
    const auto provider = NativePaymentProvider();
    if (!provider || provider->State() != PaymentProvider::ProviderState::Ready || waitingProducts.empty())
        return;
    const std::vector<std::string> products = std::move(waitingProducts);
    waitingProducts.clear();
    auto& offers = provider->TokenOffers();
    for (const std::string& product : products) {
        if (IsWhiteSpace(product))
            continue;
        const Ptr<TokenOffer> former = provider->FindOffer(product);
        std::erase_if(offers, [&](const Ptr<TokenOffer>& offer) { return offer->ProductId == product; });
        auto offer = MakePtr<TokenOffer>();
        offer->ProductId = product;
        if (former) { // its price stays until the next one comes
            offer->Price = former->Price;
            offer->PriceValue = former->PriceValue;
            offer->PriceCurrency = former->PriceCurrency;
        }
        offers.push_back(std::move(offer));
    }
    provider->FetchStorePrices();
}

void PaidPremiumCurrencyModelTX::OnPopulateModel(const PaymentsSettings& settings, const std::string& userId) {
    PaidPremiumCurrencyModel::OnPopulateModel(settings, userId);
    if (const auto provider = NativePaymentProvider())
        provider->Subscribe(PaymentProvider::ProviderStateChanged,
                            Bind<&PaidPremiumCurrencyModelTX::AskForWaitingProducts>(this));
}

void PaidPremiumCurrencyModelTX::Clear() {
    PaidPremiumCurrencyModel::Clear();
    waitingProducts.clear();
    if (const auto provider = NativePaymentProvider()) // its list is that of the old settings
        provider->SetState(PaymentProvider::ProviderState::NotReady);
}

} // namespace Kavrin::Torvane::Payments
