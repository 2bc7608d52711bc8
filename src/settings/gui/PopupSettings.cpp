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
    ConfirmButtonText = NLocalization::Get("alert_confirmbutton_text");
    YesButtonText = NLocalization::Get("alert_yesbutton_text");
    NoButtonText = NLocalization::Get("alert_nobutton_text");
    CancelButtonText = NLocalization::Get("alert_cancelbutton_text");
    ScreenMarginLeft = ScreenMarginRight = ScreenMarginTop = ScreenMarginBottom = Dimension(0, 0);
}
