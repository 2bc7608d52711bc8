#pragma once

#include "core/common/RequestStatus.h"
#include "engine/singletons/BaseModel.h"
#include "settings/payments/PaymentsSettings.h"
#include "store/payments/PaymentProviders.h"

namespace Kavrin::Payments {

// Who sells to the player, as the payment settings say; the login fetches them.
template <class T>
class BasePaymentModel : public BaseMVC::BaseModel<T> {
public:
    using FetchingRequestStatus = Util::BaseLib::FetchingRequestStatus;

    FetchingRequestStatus FetchingStatus = FetchingRequestStatus::NotFetched;

    bool PaymentEnabled() const { return !availableProviders.empty(); }

    void SignalFetchingStarted() { FetchingStatus = FetchingRequestStatus::Fetching; }
    void PopulateModel(const PaymentsSettings& settings, const std::string& userId) {
        OnPopulateModel(settings, userId);
        FetchingStatus = FetchingRequestStatus::Fetched;
    }
    void Clear() override {
        BaseMVC::BaseModel<T>::Clear();
        availableProviders.clear();
        FetchingStatus = FetchingRequestStatus::NotFetched;
    }

protected:
    virtual void InitializeProviders(const std::string& userId) {
        for (const Ptr<PaymentProvider>& provider : availableProviders)
            provider->Initialize(userId);
    }
    virtual void OnPopulateModel(const PaymentsSettings&, const std::string& /*userId*/) {}

    // In the settings' order; those that the game doesn't have are skipped.
    void PopulateAvailableProvidersList(const ProvidersSettings& settings) {
        availableProviders.clear();
        for (const std::string& key : settings.Order)
            if (const Ptr<PaymentProvider> provider = PaymentProviders::Instance().GetProvider(key))
                availableProviders.push_back(provider);
    }

private:
    std::vector<Ptr<PaymentProvider>> availableProviders;
};

} // namespace Kavrin::Payments
