#pragma once

#include "engine/singletons/GenericSingleton.h"

// What the player has switched on. The server keeps the sound switch, the device the one for vibration.
class SettingsModel final : public Kavrin::Util::Singleton::GenericSingleton<SettingsModel> {
public:
    // Off until the server has told.
    bool SoundEnabled() const { return soundEnabled; }
    bool VibrationEnabled() const { return vibrationEnabled; }

    void Initialize(bool soundEnabled);
    void ChangeSoundEnable();
    void ChangeVibrationEnable();

private:
    bool soundEnabled = false;
    bool vibrationEnabled = false;
};
