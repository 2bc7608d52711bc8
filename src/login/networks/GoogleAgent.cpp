#include "login/networks/GoogleAgent.h"

DESCRIBE(GoogleAgent) {
    type.Base<GenericBehaviourSingletonBase>()
        .Method<&GoogleAgent::PurchaseSuccessful>("PurchaseSuccessful")
        .Method<&GoogleAgent::PricesFound>("PricesFound")
        .Method<&GoogleAgent::PurchaseFailed>("PurchaseFailed")
        .Method<&GoogleAgent::PurchaseValidationFailed>("PurchaseValidationFailed")
        .Method<&GoogleAgent::OnLastMessageLoaded>("OnLastMessageLoaded");
}
