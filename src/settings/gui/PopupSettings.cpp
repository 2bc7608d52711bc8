#include "settings/gui/PopupSettings.h"

#include "settings/localization/NLocalization.h"

DESCRIBE(PopupSettings) {
    type.Field("YesButtonText", &PopupSettings::YesButtonText)
        FIELDS(PopupSettings, NoButtonText, ConfirmButtonText, CancelButtonText, PopupZStep, PopupHolderZPosition,
               ScreenMarginLeft, ScreenMarginRight, ScreenMarginTop, ScreenMarginBottom);
}

DESCRIBE(PopupSettingsZU) { type.Base<PopupSettings>(); }

PopupSettingsZU::PopupSettingsZU() {
    for (std::string* const text : {&YesButtonText, &NoButtonText, &ConfirmButtonText, &CancelButtonText})
        text->clear();
    ScreenMarginLeft = ScreenMarginRight = ScreenMarginTop = ScreenMarginBottom = Dimension(0, 0);
}

std::string PopupSettingsZU::YesText() const {
    return YesButtonText.empty() ? NLocalization::Get("alert_yesbutton_text") : YesButtonText;
}
std::string PopupSettingsZU::NoText() const {
    return NoButtonText.empty() ? NLocalization::Get("alert_nobutton_text") : NoButtonText;
}
std::string PopupSettingsZU::ConfirmText() const {
    return ConfirmButtonText.empty() ? NLocalization::Get("alert_confirmbutton_text") : ConfirmButtonText;
}
std::string PopupSettingsZU::CancelText() const {
    return CancelButtonText.empty() ? NLocalization::Get("alert_cancelbutton_text") : CancelButtonText;
}
