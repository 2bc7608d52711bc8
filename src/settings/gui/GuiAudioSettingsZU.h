#pragma once

#include "settings/gui/GuiAudioSettings.h"

class GuiAudioSettingsZU final : public GuiAudioSettings {
public:
    static constexpr int VoiceOverPhaseLevel = 10;
    static constexpr int CoolMoveBuffCount = 2;
    static constexpr const char* PopupInfoDismissOrTimeout = "UI_POPUP_DISMISS";
    // The game has no sounds of the middleware for these.
    static constexpr const char* GenericButtonPress = "";
    static constexpr const char* GenericButtonRelease = "";
    static constexpr const char* BackButtonPress = "";
    static constexpr const char* BackButtonRelease = "";

    GuiAudioSettingsZU();

    void PlaySound(const std::string& clipName) override;
};
