#include "settings/gui/SkinSettings.h"

DESCRIBE(SkinSettings) {
    type.Field("ToastPath", &SkinSettings::ToastPath)
        FIELDS(SkinSettings, ToastVerticalPositionRelativeToScreen, DefaultSpinnerPath, AlertPopupPath,
               AlertPopupWithImagePath, BackgroundDisablerPath, PopupForDropDownPath,
               NativePaymentProviderOffersPopupPath, DefaultDropDownMenuRendererPath, DefaultListPickerRendererPath,
               TextLineRenderePath, WebViewPopupPath, HintOverlayPath, TooltipOverlayPath, DefaultDingLabelParameters);
}

DESCRIBE(SkinSettingsZU) { type.Base<SkinSettings>(); }

SkinSettingsZU::SkinSettingsZU() {
    ToastVerticalPositionRelativeToScreen = 0.75f;
    AlertPopupPath = "UITemplates/Popups/AlertPopup";
    BackgroundDisablerPath = "UITemplates/Popups/BackgroundDisabler";
    HintOverlayPath = "UITemplates/Hint/HintOverlay";
    PopupForDropDownPath = "UITemplates/Popups/DropDown";
}
