#pragma once

#include "engine/singletons/NSettings.h"

// The names under which the audio middleware knows the sounds of the user interface.
class GuiAudioSettings : public Kavrin::Util::Settings::NSettings<GuiAudioSettings> {
public:
    virtual ~GuiAudioSettings() = default;

    std::string DropDownListDownPressSound;
    std::string DropDownListDownReleaseSound;
    std::string ClosePopupPressSound;
    std::string ClosePopupReleaseSound;
    std::string CancelOrClosePressSound;
    std::string CancelOrCloseReleaseSound;
    std::string ConfirmPressSound;
    std::string ConfirmReleaseSound;
    std::string ShowPopupSound; // "{0}" stands for the popup's name
    std::string ClosePopupSound;
    std::string BlackSlideUpSound;
    std::string BlackSlideDownSound;
    std::string ValueChangedPressSound;
    std::string ValueChangedReleaseSound;
    std::string SlidePressSound;
    std::string SlideReleaseSound;
    std::string PageTurnSound;
    std::string CustomizationOptionReleaseSound;
    std::string TabPressSound;
    std::string TabReleaseSound;
    std::vector<std::string> TimeChangeSounds;

    virtual void PlaySound([[maybe_unused]] const std::string& clipName) {}
};
