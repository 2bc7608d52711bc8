#pragma once

#include "engine/singletons/NSettings.h"

#include <string_view>

// Which identifiers of devices are shared by many, so that they can't tell guests apart.
class GuestSettings : public Kavrin::Util::Settings::NSettings<GuestSettings> {
public:
    // Beside the ones that are always bad.
    std::vector<std::string> BadSerialIdsArray;
    std::vector<std::string> BadAndroidIdsArray;
    int RetryAutoLinkingDaysCount = 3;

    // Those with fewer than eight characters are bad, too.
    bool IsSerialBad(std::string_view serial) const;
    bool IsAndroidIdBad(std::string_view androidId) const;

    REFLECT(GuestSettings, BadSerialIdsArray, BadAndroidIdsArray, RetryAutoLinkingDaysCount);
};
