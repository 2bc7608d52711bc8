#pragma once

#include "settings/application/VersionSettings.h"

class VersionSettingsZU final : public VersionSettings {
public:
    VersionSettingsZU();

    // Nullptr when others are live.
    static VersionSettingsZU* Instance() { return dynamic_cast<VersionSettingsZU*>(&VersionSettings::Instance()); }

    int GameMechanicsVersion() const { return gameMechanicsVersion; }
    void SetGameMechanicsVersion(int value) { Change(gameMechanicsVersion, value); }

    int MinimalAssetBundleVersion = 0;

private:
    int gameMechanicsVersion = 0;

    REFLECTED(VersionSettingsZU);
};
