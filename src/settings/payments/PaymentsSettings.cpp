#include "settings/payments/PaymentsSettings.h"

#include "platform/base/Text.h"

DESCRIBE(PaymentsSettings) {
    type.Field("PaidPremiumCurrency", &PaymentsSettings::PaidPremiumCurrency)
        FIELDS(PaymentsSettings, FreePremiumCurrency, PaymentOffers, BillingVerification, PaymentValidation, Mediation,
               HelpshiftTags, SupersonicApplicationId, FyberSecurityToken, TokenAdsApplicationId, AdColonyApplicationId,
               TapjoyApplicationSDKKey, FlurryApplicationId, TrialPayPremiumCurrencyVcName, TrialPayPremiumCurrencyVic,
               BuiltInAdsGameId, SkipClientReceiptValidation, ReturnIfOngoingTransaction, ReturnPurchaseIfHaveNoOffers,
               EditorPaymentsShouldFailOnBuying, UseThirdPartyMediation)
        .Property<&PaymentsSettings::FyberApplicationId, &PaymentsSettings::SetFyberApplicationId>("FyberApplicationId");
}

const std::string& PaymentsSettings::FyberApplicationId() const {
    if (!IsWhiteSpace(fyberApplicationId))
        return fyberApplicationId;
    return UseThirdPartyMediation ? FyberAppIdForFyberMediation : FyberAppIdForKavrinMediation;
}
