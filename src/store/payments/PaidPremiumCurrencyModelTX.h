#pragma once

#include "store/payments/BasePaymentModel.h"

namespace Kavrin::Payments {

// What players buy with real money.
class PaidPremiumCurrencyModel : public BasePaymentModel<PaidPremiumCurrencyModel> {
protected:
    void OnPopulateModel(const PaymentsSettings& settings, const std::string& userId) override;
};

} // namespace Kavrin::Payments

namespace Kavrin::Torvane::Payments {

class PaidPremiumCurrencyModelTX final : public Kavrin::Payments::PaidPremiumCurrencyModel {
public:
    // Nullptr when another one is in use.
    static PaidPremiumCurrencyModelTX* Instance() {
        return dynamic_cast<PaidPremiumCurrencyModelTX*>(&PaidPremiumCurrencyModel::Instance());
    }
};

} // namespace Kavrin::Torvane::Payments
