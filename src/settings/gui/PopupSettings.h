#pragma once

#include "engine/singletons/NSettings.h"
#include "ui/components/Dimension.h"

// The usual texts of alerts, and the room that popups leave at the screen's edges.
class PopupSettings : public Kavrin::Util::Settings::NSettings<PopupSettings> {
public:
    virtual ~PopupSettings() = default;

    // What alerts show, each time anew.
    virtual std::string YesText() const { return YesButtonText; }
    virtual std::string NoText() const { return NoButtonText; }
    virtual std::string ConfirmText() const { return ConfirmButtonText; }
    virtual std::string CancelText() const { return CancelButtonText; }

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

// Its texts follow the language, unless the settings service has others.
class PopupSettingsZU final : public PopupSettings {
public:
    PopupSettingsZU();

    std::string YesText() const override;
    std::string NoText() const override;
    std::string ConfirmText() const override;
    std::string CancelText() const override;

    REFLECTED(PopupSettingsZU);
};
