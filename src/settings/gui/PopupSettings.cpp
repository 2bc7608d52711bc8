#include "settings/gui/PopupSettings.h"

#include "settings/localization/NLocalization.h"

DESCRIBE(PopupSettings) {
    type.Field("YesButtonText", &PopupSettings::YesButtonText)
        .Field("NoButtonText", &PopupSettings::NoButtonText)
        .Field("ConfirmButtonText", &PopupSettings::ConfirmButtonText)
        .Field("CancelButtonText", &PopupSettings::CancelButtonText)
        .Field("PopupZStep", &PopupSettings::PopupZStep)
        .Field("PopupHolderZPosition", &PopupSettings::PopupHolderZPosition)
        .Field("ScreenMarginLeft", &PopupSettings::ScreenMarginLeft)
        .Field("ScreenMarginRight", &PopupSettings::ScreenMarginRight)
        .Field("ScreenMarginTop", &PopupSettings::ScreenMarginTop)
        .Field("ScreenMarginBottom", &PopupSettings::ScreenMarginBottom);
}

PopupSettingsZU::PopupSettingsZU() {
    ScreenMarginLeft = ScreenMarginRight = ScreenMarginTop = ScreenMarginBottom = Dimension(0, 0);
}

std::string PopupSettingsZU::YesText() const { return NLocalization::Get("alert_yesbutton_text"); }
std::string PopupSettingsZU::NoText() const { return NLocalization::Get("alert_nobutton_text"); }
std::string PopupSettingsZU::ConfirmText() const { return NLocalization::Get("alert_confirmbutton_text"); }
std::string PopupSettingsZU::CancelText() const { return NLocalization::Get("alert_cancelbutton_text"); }
