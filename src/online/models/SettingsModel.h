#pragma once

#include "online/models/GameModel.h"
#include "platform/base/Reflect.h"

struct SoundEnabledMessage {
    bool soundEnabled = false;

    REFLECT(SoundEnabledMessage, soundEnabled);
};

// What the player has switched on. The server keeps the sound switch, the device the one for vibration.
class SettingsModel final : public GameModel<SettingsModel> {
public:
    // Off until the server has told.
    bool SoundEnabled() const { return soundEnabled; }
    bool VibrationEnabled() const { return vibrationEnabled; }

    void Initialize(const LoginResponse& response) override;
    void ChangeSoundEnable();
    void ChangeVibrationEnable();

private:
    bool soundEnabled = false;
    bool vibrationEnabled = false;
};
