#pragma once

#include "engine/singletons/NSettings.h"

// Switches and limits of parts of the game that it could do without.
class OptionalModulesSettings : public Kavrin::Util::Settings::NSettings<OptionalModulesSettings> {
public:
    virtual ~OptionalModulesSettings() = default;

    // How long the address of a server is remembered.
    int DnsCacheTimeToLiveSeconds = 3600;

    REFLECT(OptionalModulesSettings, DnsCacheTimeToLiveSeconds);
};
