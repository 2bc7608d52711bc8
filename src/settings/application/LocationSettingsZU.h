#pragma once

#include "settings/application/LocationSettings.h"

class LocationSettingsZU final : public LocationSettings {
public:
    LocationSettingsZU();

    // Nullptr when others are live.
    static LocationSettingsZU* Instance() { return dynamic_cast<LocationSettingsZU*>(&LocationSettings::Instance()); }

    REFLECTED(LocationSettingsZU);
};
