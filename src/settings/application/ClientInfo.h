#pragma once

#include "engine/singletons/NSettings.h"

#include <optional>

// What the settings service tells of this installation.
class ClientInfo : public Kavrin::Util::Settings::NSettings<ClientInfo> {
public:
    std::optional<std::string> CountryCode;

    REFLECT(ClientInfo, CountryCode);
};
