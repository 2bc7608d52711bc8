#include "settings/application/VersionSettingsZU.h"

DESCRIBE(VersionSettingsZU) {
    type.Base<VersionSettings>()
        .Property<&VersionSettingsZU::GameMechanicsVersion, &VersionSettingsZU::SetGameMechanicsVersion>(
            "GameMechanicsVersion")
        .Field("MinimalAssetBundleVersion", &VersionSettingsZU::MinimalAssetBundleVersion);
}

VersionSettingsZU::VersionSettingsZU() {
    SetApplicationVersion(276);
    SetLocalization(111);
}
