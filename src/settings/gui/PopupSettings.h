#pragma once

#include "engine/singletons/NSettings.h"
#include "ui/components/Dimension.h"

// The usual texts of alerts, and the room that popups leave at the screen's edges.
class PopupSettings : public Kavrin::Util::Settings::NSettings<PopupSettings> {
public:
    virtual ~PopupSettings() = default;

    std::string YesButtonText = "Yes";
    std::string NoButtonText = "No";
    std::string ConfirmButtonText = "OK";
    std::string CancelButtonText = "Cancel";
    float PopupZStep = 0; // from one popup to the next above it
    float PopupHolderZPosition = 0;
    Dimension ScreenMarginLeft{36, 2.5f};
    Dimension ScreenMarginRight{36, 2.5f};
    Dimension ScreenMarginTop{18, 1.5f};
    Dimension ScreenMarginBottom{18, 1.5f};

    REFLECTED(PopupSettings);
};

// Its texts are those of the language in which they are first asked for.
class PopupSettingsZU final : public PopupSettings {
public:
    PopupSettingsZU();
};
