#pragma once

#include "settings/gui/GuiSettings.h"

#include <optional>

class GuiSettingsZU final : public GuiSettings {
public:
    GuiSettingsZU();

    // Where a picture of the network is kept. None for what is no web address. Unlike other files, pictures whose path
    // ends in "/" are told apart by their query.
    static std::optional<std::string> UrlToRelativeCachePath(const std::string& url, int version);
};
