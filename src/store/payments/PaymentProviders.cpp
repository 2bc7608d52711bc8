#include "store/payments/PaymentProviders.h"

#include "analytics/tracking/AnalyticsUtilTracker.h"
#include "core/logger/NLog.h"
#include "platform/base/Json.h"
#include "platform/base/Text.h"
#include "engine/device/StoreData.h"
#include "settings/payments/PaymentsSettings.h"
#include "store/payments/GoogleWalletPaymentProvider.h"

namespace Kavrin::Payments {

DirectPaymentProvider::Offers& DirectPaymentProvider::NoOffers() {
    static auto& none = *new Offers;
    none.clear();
    return none;
}

Ptr<TokenOffer> DirectPaymentProvider::FindOffer(const std::string& productId) const {
    const auto found = std::find_if(offers->begin(), offers->end(),
                                    [&](const Ptr<TokenOffer>& offer) { return offer->ProductId == productId; });
    return found == offers->end() ? nullptr : *found;
}

bool DirectPaymentProvider::IsInitialized() const { return !IsWhiteSpace(UserId); }

bool DirectPaymentProvider::HasOffers() const {
    return State() == ProviderState::Ready &&
           std::any_of(offers->begin(), offers->end(), [](const Ptr<TokenOffer>& offer) { return offer->HasPrice(); });
}

void DirectPaymentProvider::Initialize(const std::string& userId) {
    PaymentProvider::Initialize(userId);
    offers = &PaymentsSettings::Instance().PaymentOffers;
    std::erase(*offers, nullptr);
    for (const Ptr<TokenOffer>& offer : *offers) // only the store knows them
        offer->Price = offer->PriceValue = offer->PriceCurrency = {};
    FetchStorePrices();
}

void DirectPaymentProvider::ShowOffers() {
    throw InvalidOperationException("Native payment provider offers popup could not be instantiated.");
}

void DirectPaymentProvider::Clear() {
    PaymentProvider::Clear();
    EnableDelayForNativePayment(true);
}

void DirectPaymentProvider::FetchStorePrices() {
    if (!IsInitialized())
        return;
    SetState(ProviderState::Initializing);
    FetchStorePricesFromNativeCode();
}

void DirectPaymentProvider::SetPrices(const std::string& productId, const std::string& price, const std::string& value,
                                      const std::string& currency) {
    for (const Ptr<TokenOffer>& offer : *offers)
        if (offer->ProductId == productId) {
            offer->Price = price;
            offer->PriceValue = value;
            offer->PriceCurrency = currency;
        }
}

void DirectPaymentProvider::PricesFound(const std::string& json) {
    bool isRead = true;
    try {
        const Json answer = Json::Parse(json);
        if (!answer.IsObject())
            throw FormatException("no object of products");
        for (const Json::Member& product : answer.Members())
            for (const char* member : {"price", "priceDouble", "priceCurrency"})
                if (!product.value[member].IsText())
                    throw FormatException(product.key + " has no " + member);
        for (const Ptr<TokenOffer>& offer : *offers)
            if (!answer.Contains(offer->ProductId))
                offer->Price = offer->PriceValue = offer->PriceCurrency = {};
        for (const Json::Member& product : answer.Members())
            SetPrices(product.key, product.value["price"].Text(), product.value["priceDouble"].Text(),
                      product.value["priceCurrency"].Text());
        std::stable_sort(offers->begin(), offers->end(), [](const Ptr<TokenOffer>& a, const Ptr<TokenOffer>& b) {
            return TokenOffer::CompareTokenPackagesByOrder(a, b) < 0;
        });
    } catch (const std::exception& exception) {
        NLog::Logger().Error("The store's prices can't be read: " + json);
        NLog::Logger().Error(exception);
        isRead = false;
    }
    SetState(ProviderState::Ready);
    EnableDelayForNativePayment(HasOffers());
    if (isRead && HasOffers())
        AnalyticsUtilTracker::PaymentRequstProductDataSuccess(StoreData::Instance().PlatformId);
    else
        AnalyticsUtilTracker::PaymentRequstProductDataFailed(StoreData::Instance().PlatformId);
}

void DirectPaymentProvider::Purchase(const std::string&, int, const std::string&, const std::string&, const Parameters&) {
    TransactionOngoing = true;
}

void DirectPaymentProvider::OnTransactionStarted(const std::string& productId, const std::string& dealId) {
    if (TransactionOngoing)
        return;
    TransactionOngoing = true;
    Tell(TransactionStatus::Started, productId, dealId);
}

void DirectPaymentProvider::OnTransactionCancelled(const std::string& productId, const std::string& dealId) {
    if (!TransactionOngoing)
        return;
    TransactionOngoing = false;
    Tell(TransactionStatus::Cancelled, productId, dealId);
}

void DirectPaymentProvider::OnTransactionSuccess(const std::string& productId, const std::string& dealId) {
    Tell(TransactionStatus::Success, productId, dealId);
}

void DirectPaymentProvider::OnTransactionFailed(const std::string& productId, const std::string& dealId) {
    Tell(TransactionStatus::Failed, productId, dealId);
}

void DirectPaymentProvider::Tell(TransactionStatus status, const std::string& productId, const std::string& dealId) {
    Dispatch(TransactionStateChangedEvent, TransactionStatusChangedEventArgs(this, status, productId, dealId));
}

PaymentProviders::PaymentProviders()
    : providersDictionary{{GoogleWalletKey, InstantiateProvider<GoogleWalletPaymentProvider>(GoogleWalletKey, "paymentsProvider-googleWallet")}} {}

} // namespace Kavrin::Payments
