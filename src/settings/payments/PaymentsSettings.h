#pragma once

#include "engine/singletons/NSettings.h"
#include "records/store/TokenOffer.h"

// The keys of payment providers, in the order in which players see them.
struct ProvidersSettings {
    std::vector<std::string> Order;

    REFLECT(ProvidersSettings, Order);
};

struct TabOrderSettings {
    int NonPayerMinimumDays = 0;

    REFLECT(TabOrderSettings, NonPayerMinimumDays);
};

struct PaidPremiumCurrencySettings {
    ProvidersSettings Providers;

    REFLECT(PaidPremiumCurrencySettings, Providers);
};

struct FreePremiumCurrencySettings {
    ProvidersSettings Providers;
    TabOrderSettings TabOrder;

    REFLECT(FreePremiumCurrencySettings, Providers, TabOrder);
};

struct PaymentValidationSettings {
    std::vector<std::string> DisabledOperations;
    std::vector<std::string> BlacklistedReceipts;
    bool ValidationEnabled = true;

    REFLECT(PaymentValidationSettings, DisabledOperations, BlacklistedReceipts, ValidationEnabled);
};

struct FreeItemsSettings {
    std::vector<std::string> Order;

    REFLECT(FreeItemsSettings, Order);
};

struct ProviderConfig {
    std::string Name;
    int Order = 0;
    int Limit = 0;
    std::map<std::string, std::string> Zones;

    REFLECT(ProviderConfig, Name, Order, Limit, Zones);
};

// Of the advertising networks.
struct Mediation {
    int Limit = 0;
    std::vector<ProviderConfig> ProviderConfigs;
    std::vector<std::string> ProviderSequence = {"Tapjoy",   "Tapjoy",     "AdColony",
                                                 "AdColony", "BuiltInAds", "SuperSonicBrand"};

    REFLECT(Mediation, Limit, ProviderConfigs, ProviderSequence);
};

// Who sells what for real money. The settings service sends them after the login.
class PaymentsSettings : public Kavrin::Util::Settings::NSettings<PaymentsSettings> {
public:
    virtual ~PaymentsSettings() = default;

    PaidPremiumCurrencySettings PaidPremiumCurrency;
    FreePremiumCurrencySettings FreePremiumCurrency;
    // The payment provider adds the products of events to them and takes them out again.
    std::vector<Ptr<Kavrin::Payments::TokenOffer>> PaymentOffers;
    std::string BillingVerification; // the address that verifies purchases
    PaymentValidationSettings PaymentValidation;
    ::Mediation Mediation;
    std::vector<std::string> HelpshiftTags;

    // The networks' names for this game.
    std::string SupersonicApplicationId;
    std::string FyberSecurityToken;
    std::string TokenAdsApplicationId;
    std::string AdColonyApplicationId;
    std::string TapjoyApplicationSDKKey;
    std::string FlurryApplicationId;
    std::string TrialPayPremiumCurrencyVcName;
    std::string TrialPayPremiumCurrencyVic;
    std::string BuiltInAdsGameId;

    bool SkipClientReceiptValidation = false;
    bool ReturnIfOngoingTransaction = false;
    bool ReturnPurchaseIfHaveNoOffers = false;
    bool EditorPaymentsShouldFailOnBuying = false;
    bool UseThirdPartyMediation = false;

    // The one that was set, else the one for the mediation in use.
    const std::string& FyberApplicationId() const;
    void SetFyberApplicationId(const std::string& value) { fyberApplicationId = value; }

protected:
    std::string FyberAppIdForFyberMediation;
    std::string FyberAppIdForKavrinMediation;

private:
    std::string fyberApplicationId;

    REFLECTED(PaymentsSettings);
};
