#pragma once

#include "engine/singletons/NSettings.h"

// The exchange of codes for goods.
class RedeemSettings : public Kavrin::Util::Settings::NSettings<RedeemSettings> {
public:
    bool Enabled = false;
    std::string RedeemUrl;
    std::string ValidationMethods;

    REFLECT(RedeemSettings, Enabled, RedeemUrl, ValidationMethods);
};
