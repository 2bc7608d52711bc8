#pragma once

#include "core/delegates/NDelegate.h"
#include "engine/singletons/NSettings.h"

#include <optional>

// The version of this build, and the versions of everything that comes over the network.
class VersionSettings : public Kavrin::Util::Settings::NSettings<VersionSettings> {
public:
    virtual ~VersionSettings() = default;

    int ApplicationVersion() const { return applicationVersion; }
    // Of the folder with the asset bundles.
    int AssetBundlesVersion() const { return assetBundlesVersion; }
    void SetAssetBundlesVersion(int value) { Change(assetBundlesVersion, value); }
    // Of the language files.
    int Localization() const { return localization; }
    void SetLocalization(int value) { Change(localization, value); }

    int Latest = 0;  // older builds are offered an update
    int Minimal = 0; // older builds have to update

    static const std::optional<std::string>& BuildUniqueId() { return GetBuildUniqueId(); }
    static void SetBuildUniqueId(std::optional<std::string> value) { GetBuildUniqueId() = std::move(value); }

    // One of the versions that have setters has another value now. For the main thread.
    static Kavrin::Util::BaseLib::NDelegate<>& OnVersionChanged();

protected:
    void SetApplicationVersion(int value) { Change(applicationVersion, value); }
    static void Change(int& version, int value);

private:
    static std::optional<std::string>& GetBuildUniqueId();
    void ReadBuildUniqueId(const std::optional<std::string>& value) { SetBuildUniqueId(value); }

    int applicationVersion = 0;
    int assetBundlesVersion = 0;
    int localization = 0;

    REFLECTED(VersionSettings);
};
