#pragma once

#include "core/events/EventDispatcher.h"
#include "engine/singletons/GenericSingleton.h"
#include "records/store/TokenOffer.h"

#include <map>
#include <string>
#include <utility>
#include <vector>

namespace Kavrin::Payments {

// Sells for real money.
class PaymentProvider : public Util::EventManagement::EventDispatcher {
public:
    enum class ProviderState { NotReady = 0, Initializing = 1, Ready = 2 };

    inline static const EventType ProviderStateChanged = Util::EventManagement::EventManager::CreateEventType();

    PaymentProvider(std::string name, std::string spriteName) : Name(std::move(name)), SpriteName(std::move(spriteName)) {}

    const std::string Name;
    const std::string SpriteName;
    std::string UserId; // whom it sells to; empty until Initialize

    ProviderState State() const { return state; }
    // Told also when it stays the same.
    void SetState(ProviderState value) {
        state = value;
        Dispatch(ProviderStateChanged);
    }

    virtual bool HasOffers() const { return false; }
    virtual void Initialize(const std::string& userId) { UserId = userId; }
    virtual void ShowOffers() {}
    virtual void Clear() { SetState(ProviderState::NotReady); }

private:
    ProviderState state = ProviderState::NotReady;
};

enum class TransactionStatus { Started = 0, Cancelled = 1, Success = 2, Failed = 3 };

// Sells the products of the payment settings through a store.
class DirectPaymentProvider : public PaymentProvider {
public:
    using Parameters = std::vector<std::pair<std::string, std::string>>; // in the order in which the store gets them
    using Offers = std::vector<Ptr<TokenOffer>>;

    struct TransactionStatusChangedEventArgs : EventArgs {
        TransactionStatusChangedEventArgs(Ref<IEventDispatcher> target, Payments::TransactionStatus status,
                                          std::string productId, std::string dealId)
            : EventArgs(std::move(target)), TransactionStatus(status), ProductId(std::move(productId)),
              DealId(std::move(dealId)) {}

        Payments::TransactionStatus TransactionStatus;
        std::string ProductId; // empty when the store doesn't tell
        std::string DealId;
    };

    inline static const EventType TransactionStateChangedEvent =
        Util::EventManagement::EventManager::CreateEventType("TransactionStateChangedEvent");

    using PaymentProvider::PaymentProvider;

    bool TransactionOngoing = false;

    // Those of the payment settings themselves: what is added here stands there, too. Empty until Initialize.
    Offers& TokenOffers() { return *offers; }
    Ptr<TokenOffer> FindOffer(const std::string& productId) const;

    bool IsInitialized() const;
    bool HasOffers() const override;
    void Initialize(const std::string& userId) override;
    void ShowOffers() override;
    void Clear() override;

    // Offers keep the prices that they have until the answer comes.
    void FetchStorePrices();
    // The store's answer: {"gems_1": {"price": "€0.99", "priceDouble": "0.99", "priceCurrency": "EUR"}, ...}. A product that
    // it doesn't name can't be bought; one that can't be read changes nothing.
    void PricesFound(const std::string& json);
    void SetPrices(const std::string& productId, const std::string& price, const std::string& value,
                   const std::string& currency);
    virtual void Purchase(const std::string& productId, int amount, const std::string& price, const std::string& currency,
                          const Parameters& parameters);

    void OnTransactionStarted(const std::string& productId, const std::string& dealId);
    void OnTransactionCancelled(const std::string& productId, const std::string& dealId);
    void OnTransactionSuccess(const std::string& productId, const std::string& dealId);
    void OnTransactionFailed(const std::string& productId, const std::string& dealId);

protected:
    virtual void FetchStorePricesFromNativeCode() {}
    virtual void EnableDelayForNativePayment(bool) {}

private:
    void Tell(TransactionStatus status, const std::string& productId, const std::string& dealId);

    static Offers& NoOffers();
    Offers* offers = &NoOffers(); // in settings, which are never destroyed
};

// By the keys that the payment settings name.
class PaymentProviders final : public Util::Singleton::GenericSingleton<PaymentProviders> {
public:
    static constexpr const char* GoogleWalletKey = "Google";

    PaymentProviders();

    template <class Provider>
    static Ptr<Provider> InstantiateProvider(const std::string& name, const std::string& spriteName) {
        return MakePtr<Provider>(name, spriteName);
    }
    // May be none.
    Ptr<PaymentProvider> GetProvider(const std::string& key) const {
        const auto found = providersDictionary.find(key);
        return found == providersDictionary.end() ? nullptr : found->second;
    }
    bool Contains(const std::string& key) const { return providersDictionary.contains(key); }
    void Clear() {
        for (const auto& [key, provider] : providersDictionary)
            provider->Clear();
    }

private:
    std::map<std::string, Ptr<PaymentProvider>> providersDictionary;
};

} // namespace Kavrin::Payments
