#pragma once

#include "core/events/EventDispatcher.h"
#include "engine/singletons/GenericSingleton.h"

#include <map>
#include <string>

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

// By the keys that the payment settings name. There is none yet: the store's comes with the shop.
class PaymentProviders final : public Util::Singleton::GenericSingleton<PaymentProviders> {
public:
    static constexpr const char* GoogleWalletKey = "Google";

    // None when there is none.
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
