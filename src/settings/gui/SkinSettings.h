#pragma once

#include "engine/singletons/NSettings.h"
#include "ui/addons/DingLabelParameters.h"
#include "ui/popups/AlertPopupInfo.h"

// The templates that popups, overlays and lists are made from, by their paths. Empty where the game has none.
class SkinSettings : public Kavrin::Util::Settings::NSettings<SkinSettings> {
public:
    static constexpr const char* UtilsToastSkinPath = "SkinTemplates/ToastDefaultSkin";
    static constexpr const char* UtilsTooltipDefaultSkinPath = "SkinTemplates/TooltipOverlayDefaultSkin";
    static constexpr const char* DummyUtilSpinnerPath = "DummyUtilSpinner";
    static constexpr const char* DefaultUtilAlertPopupPath = "Popups/DefaultUtilAlertPopup";
    static constexpr const char* UtilsDefaultDropDownMenuRendererPath = "Renderers/DropDownButtonRenderer";
    static constexpr const char* UtilsDefaultListPickerRendererPath = "Renderers/PickerRenderer";
    static constexpr const char* UtilsTextLineRendererPath = "Renderers/PlainTextLineRenderer";

    virtual ~SkinSettings() = default;

    std::string ToastPath = UtilsToastSkinPath;
    float ToastVerticalPositionRelativeToScreen = 0.85f;
    std::string DefaultSpinnerPath = DummyUtilSpinnerPath;
    std::string AlertPopupPath = DefaultUtilAlertPopupPath;
    std::string AlertPopupWithImagePath = DefaultUtilAlertPopupPath;
    std::string BackgroundDisablerPath;
    std::string PopupForDropDownPath;
    std::string NativePaymentProviderOffersPopupPath;
    std::string DefaultDropDownMenuRendererPath = UtilsDefaultDropDownMenuRendererPath;
    std::string DefaultListPickerRendererPath = UtilsDefaultListPickerRendererPath;
    std::string TextLineRenderePath = UtilsTextLineRendererPath;
    std::string WebViewPopupPath;
    std::string HintOverlayPath;
    std::string TooltipOverlayPath = UtilsTooltipDefaultSkinPath;
    AlertPopupInfo DefaultOkAlertPopupInfo = AlertPopupInfo::OkPopup; // of alerts that only have a message
    DingLabelParameters DefaultDingLabelParameters{
        .FontSize = 18, .AnimationDuration = 2.5f, .AnimationOffset = {100, 10}};

    REFLECTED(SkinSettings);
};

class SkinSettingsZU final : public SkinSettings {
public:
    SkinSettingsZU();

    REFLECTED(SkinSettingsZU);
};
