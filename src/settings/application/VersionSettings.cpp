#include "settings/application/VersionSettings.h"

DESCRIBE(VersionSettings) {
    type.Property<&VersionSettings::ApplicationVersion, &VersionSettings::SetApplicationVersion>("ApplicationVersion")
        .Property<&VersionSettings::AssetBundlesVersion, &VersionSettings::SetAssetBundlesVersion>("AssetBundlesVersion")
        .Property<&VersionSettings::Localization, &VersionSettings::SetLocalization>("Localization")
        .Property<nullptr, &VersionSettings::ReadBuildUniqueId>("BuildUniqueId")
        FIELDS(VersionSettings, Latest, Minimal);
}

Kavrin::Util::BaseLib::NDelegate<>& VersionSettings::OnVersionChanged() {
    static auto& changed = *new Kavrin::Util::BaseLib::NDelegate<>;
    return changed;
}

void VersionSettings::Change(int& version, int value) {
    if (std::exchange(version, value) != value)
        OnVersionChanged().Dispatch();
}

std::optional<std::string>& VersionSettings::GetBuildUniqueId() {
    static auto& id = *new std::optional<std::string>;
    return id;
}
