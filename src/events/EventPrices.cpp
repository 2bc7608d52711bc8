#include "events/EventPrices.h"

#include "store/payments/PaidPremiumCurrencyModelTX.h"

using Kavrin::Payments::PaidPremiumCurrencyModel;
using Kavrin::Payments::TokenOffer;
using Kavrin::Torvane::Payments::PaidPremiumCurrencyModelTX;
using Kavrin::Util::EngineLib::NTimer;

Ptr<TokenOffer> EventPrices::Find(const std::string& productId) {
    for (const Ptr<TokenOffer>& offer : PaidPremiumCurrencyModel::Instance().InAppPurchases())
        if (offer->ProductId == productId)
            return offer;
    return nullptr;
}

bool EventPrices::HasAll(const std::vector<std::string>& productIds) {
    return std::all_of(productIds.begin(), productIds.end(), [](const std::string& id) { return bool(Find(id)); });
}

void EventPrices::Fetch(std::vector<std::string> productIds, Callback<void()> done) {
    Cancel();
    onDone = std::move(done);
    products = std::move(productIds);
    if (HasAll(products)) {
        Finish();
        return;
    }
    timeOut = NTimer::Start(SecondsToWait, Bind<&EventPrices::Finish>(this));
    if (auto* const store = PaidPremiumCurrencyModelTX::Instance())
        store->FetchInAppPurchases(products);
    // Only now: asking for them tells of an update, too.
    if (onDone)
        PaidPremiumCurrencyModel::Instance().Subscribe(PaidPremiumCurrencyModel::InAppPurchasesUpdated,
                                                       Bind<&EventPrices::OnPricesUpdated>(this));
}

void EventPrices::OnPricesUpdated() {
    if (HasAll(products) || PaidPremiumCurrencyModel::Instance().InAppPurchasesFetched())
        Finish();
}

void EventPrices::Cancel() {
    NTimer::TerminateAndClear(timeOut, false);
    PaidPremiumCurrencyModel::Instance().Unsubscribe(PaidPremiumCurrencyModel::InAppPurchasesUpdated,
                                                     Bind<&EventPrices::OnPricesUpdated>(this));
    onDone = nullptr;
}

void EventPrices::Finish() {
    const Callback<void()> done = std::exchange(onDone, nullptr);
    Cancel();
    if (done)
        done();
}
