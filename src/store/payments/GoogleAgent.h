#pragma once

#include "engine/singletons/GenericBehaviourSingleton.h"

// Where the store of Android phones answers, by the names of these methods.
class GoogleAgent final : public Kavrin::Util::Singleton::GenericBehaviourSingleton<GoogleAgent> {
public:
    void PurchaseSuccessful(const std::string& developerPayload);
    void PricesFound(const std::string& prices);
    void PurchaseFailed(const std::string& developerPayload);
    void PurchaseValidationFailed(const std::string& developerPayload);
    void OnLastMessageLoaded(const std::string& /*messageJSON*/) {}

    REFLECTED(GoogleAgent);
};
