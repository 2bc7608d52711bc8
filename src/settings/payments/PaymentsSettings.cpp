#include "settings/payments/PaymentsSettings.h"

#include "platform/base/Text.h"

DESCRIBE(PaymentsSettings) {
    type.Field("PaidPremiumCurrency", &PaymentsSettings::PaidPremiumCurrency)
        .Field("FreePremiumCurrency", &PaymentsSettings::FreePremiumCurrency)
        .Field("PaymentOffers", &PaymentsSettings::PaymentOffers)
        .Field("BillingVerification", &PaymentsSettings::BillingVerification)
        .Field("PaymentValidation", &PaymentsSettings::PaymentValidation)
        .Field("Mediation", &PaymentsSettings::Mediation)
        .Field("HelpshiftTags", &PaymentsSettings::HelpshiftTags)
        .Field("SupersonicApplicationId", &PaymentsSettings::SupersonicApplicationId)
        .Field("FyberSecurityToken", &PaymentsSettings::FyberSecurityToken)
        .Field("TokenAdsApplicationId", &PaymentsSettings::TokenAdsApplicationId)
        .Field("AdColonyApplicationId", &PaymentsSettings::AdColonyApplicationId)
        .Field("TapjoyApplicationSDKKey", &PaymentsSettings::TapjoyApplicationSDKKey)
        .Field("FlurryApplicationId", &PaymentsSettings::FlurryApplicationId)
        .Field("TrialPayPremiumCurrencyVcName", &PaymentsSettings::TrialPayPremiumCurrencyVcName)
        .Field("TrialPayPremiumCurrencyVic", &PaymentsSettings::TrialPayPremiumCurrencyVic)
        .Field("BuiltInAdsGameId", &PaymentsSettings::BuiltInAdsGameId)
        .Field("SkipClientReceiptValidation", &PaymentsSettings::SkipClientReceiptValidation)
        .Field("ReturnIfOngoingTransaction", &PaymentsSettings::ReturnIfOngoingTransaction)
        .Field("ReturnPurchaseIfHaveNoOffers", &PaymentsSettings::ReturnPurchaseIfHaveNoOffers)
        .Field("EditorPaymentsShouldFailOnBuying", &PaymentsSettings::EditorPaymentsShouldFailOnBuying)
        .Field("UseThirdPartyMediation", &PaymentsSettings::UseThirdPartyMediation)
        .Property<&PaymentsSettings::FyberApplicationId, &PaymentsSettings::SetFyberApplicationId>("FyberApplicationId");
}

const std::string& PaymentsSettings::FyberApplicationId() const {
    if (!IsWhiteSpace(fyberApplicationId))
        return fyberApplicationId;
    return UseThirdPartyMediation ? FyberAppIdForFyberMediation : FyberAppIdForKavrinMediation;
}
