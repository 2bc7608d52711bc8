#include "settings/gui/SkinSettings.h"

DESCRIBE(SkinSettings) {
    type.Field("ToastPath", &SkinSettings::ToastPath)
        .Field("ToastVerticalPositionRelativeToScreen", &SkinSettings::ToastVerticalPositionRelativeToScreen)
        .Field("DefaultSpinnerPath", &SkinSettings::DefaultSpinnerPath)
        .Field("AlertPopupPath", &SkinSettings::AlertPopupPath)
        .Field("AlertPopupWithImagePath", &SkinSettings::AlertPopupWithImagePath)
        .Field("BackgroundDisablerPath", &SkinSettings::BackgroundDisablerPath)
        .Field("PopupForDropDownPath", &SkinSettings::PopupForDropDownPath)
        .Field("NativePaymentProviderOffersPopupPath", &SkinSettings::NativePaymentProviderOffersPopupPath)
        .Field("DefaultDropDownMenuRendererPath", &SkinSettings::DefaultDropDownMenuRendererPath)
        .Field("DefaultListPickerRendererPath", &SkinSettings::DefaultListPickerRendererPath)
        .Field("TextLineRenderePath", &SkinSettings::TextLineRenderePath)
        .Field("WebViewPopupPath", &SkinSettings::WebViewPopupPath)
        .Field("HintOverlayPath", &SkinSettings::HintOverlayPath)
        .Field("TooltipOverlayPath", &SkinSettings::TooltipOverlayPath)
        .Field("DefaultDingLabelParameters", &SkinSettings::DefaultDingLabelParameters);
}

DESCRIBE(SkinSettingsZU) { type.Base<SkinSettings>(); }

SkinSettingsZU::SkinSettingsZU() {
    ToastVerticalPositionRelativeToScreen = 0.75f;
    AlertPopupPath = "UITemplates/Popups/AlertPopup";
    BackgroundDisablerPath = "UITemplates/Popups/BackgroundDisabler";
    HintOverlayPath = "UITemplates/Hint/HintOverlay";
    PopupForDropDownPath = "UITemplates/Popups/DropDown";
}
