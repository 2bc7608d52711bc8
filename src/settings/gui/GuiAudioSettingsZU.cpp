#include "settings/gui/GuiAudioSettingsZU.h"

#include "engine/audio/AudioSystem.h"

GuiAudioSettingsZU::GuiAudioSettingsZU() {
    DropDownListDownPressSound = "UI_DROPDOWNLISTDOWNPRESS";
    DropDownListDownReleaseSound = "UI_DROPDOWNLISTDOWNRELEASE";
    ClosePopupPressSound = "UI_POPUP_CLOSE_PRESS";
    ClosePopupReleaseSound = "UI_POPUP_CLOSE_RELEASE";
    CancelOrClosePressSound = "UI_CANCELORCLOSEPRESS";
    CancelOrCloseReleaseSound = "UI_CANCELORCLOSERELEASE";
    ConfirmPressSound = "UI_CONFIRMPRESS";
    ConfirmReleaseSound = "UI_CONFIRMRELEASE";
    ShowPopupSound = "UI_POPUP_{0}_SHOW";
    ClosePopupSound = "UI_POPUP_{0}_CLOSE";
    BlackSlideUpSound = "UI_BLACKSLIDEUP";
    BlackSlideDownSound = "UI_BLACKSLIDEDOWN";
    ValueChangedPressSound = "UI_VALUECHANGEDPRESS";
    ValueChangedReleaseSound = "UI_VALUECHANGEDRELEASE";
    SlidePressSound = "UI_SLIDEPRESS";
    SlideReleaseSound = "UI_SLIDERELEASE";
    PageTurnSound = "UI_PAGETURN";
    CustomizationOptionReleaseSound = "UI_CUSTOMIZATIONOPTIONRELEASE";
    TabPressSound = "UI_TABPRESS";
    TabReleaseSound = "UI_TABRELEASE";
    TimeChangeSounds = {"UI_TIMECHANGESOUNDS"};
}

void GuiAudioSettingsZU::PlaySound(const std::string& clipName) {
    Kavrin::Audio::AudioSystem::PostEvent(clipName);
}
