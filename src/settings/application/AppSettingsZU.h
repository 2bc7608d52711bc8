#pragma once

#include "settings/application/AppSettings.h"

class AppSettingsZU final : public AppSettings {
public:
    AppSettingsZU();

    // Nullptr when others are in use.
    static AppSettingsZU* Instance() { return dynamic_cast<AppSettingsZU*>(&AppSettings::Instance()); }
};
