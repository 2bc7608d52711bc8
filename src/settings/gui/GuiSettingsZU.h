#pragma once

#include "settings/gui/GuiSettings.h"

class GuiSettingsZU final : public GuiSettings {
public:
    GuiSettingsZU();
};
