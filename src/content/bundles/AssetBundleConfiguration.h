#pragma once

#include "content/bundles/CDNManifest.h"
#include "engine/singletons/SingletonDataAsset.h"

#include <map>

// The bundles and raw files of this build. assets/AssetBundles/bundles.json says what is in it.
class AssetBundleConfiguration final
    : public Kavrin::Util::Singleton::SingletonDataAssetResources<AssetBundleConfiguration> {
public:
    enum class CDNTargetPlatforms { Android = 0, iOS = 1 };
    REFLECT_NESTED_ENUM(CDNTargetPlatforms, Android, iOS);

    struct Config {
        std::string Name;
        std::vector<std::string> DependsOn;
        bool IsEmbedded = false;            // one of those that the first start needs
        bool IsCompressedOnAndroid = false; // in the package; unpacked at the first start

        REFLECT(Config, Name, DependsOn, IsEmbedded, IsCompressedOnAndroid);
    };
    struct RawFileConfig {
        std::string Name;
        std::string Path;
        bool IsEmbedded = false;
        std::string Type; // "soundbank"

        REFLECT(RawFileConfig, Name, Path, IsEmbedded, Type);
    };
    struct IgnoredDependency {
        std::string BundleName;
        std::string DependentBundleNameToIgnore;

        REFLECT(IgnoredDependency, BundleName, DependentBundleNameToIgnore);
    };

    // Nothing has to be downloaded.
    bool EverythingIsEmbedded() const { return everythingIsEmbedded; }
    CDNTargetPlatforms CDNTargetPlatform() const { return cdnTargetPlatform; }
    // Ends in "/".
    const std::string& CDNAddress() const;
    // Of the bundles in the package.
    int EmbeddedVersion() const { return embeddedVersion; }
    const std::vector<Config>& AssetBundleConfigs() const { return assetBundleConfigs; }
    const std::vector<RawFileConfig>& RawFilesConfig() const { return rawFilesConfig; }

    // By name, by path, and by the bundle that doesn't need them. Made at the first question; the first two throw
    // ArgumentException when a name is there twice.
    const std::map<std::string, Config>& AssetBundleConfigurations();
    const std::map<std::string, RawFileConfig>& RawFilesConfigurations();
    const std::map<std::string, std::vector<std::string>>& IgnoredDependenciesMap();
    // Makes the first two anew.
    void RefreshConfigurations();

    // Of the version that the servers want; none until it was downloaded.
    Ptr<CDNManifest> Manifest;

private:
    bool everythingIsEmbedded = false;
    CDNTargetPlatforms cdnTargetPlatform = CDNTargetPlatforms::Android;
    std::string cdnAddress; // the deployment's when empty
    int embeddedVersion = 0;
    std::vector<Config> assetBundleConfigs;
    std::vector<IgnoredDependency> ignoredDependencies;
    std::vector<RawFileConfig> rawFilesConfig;

    std::optional<std::map<std::string, Config>> configsDictionary;
    std::optional<std::map<std::string, RawFileConfig>> rawConfigsDictionary;
    std::optional<std::map<std::string, std::vector<std::string>>> ignoredDependenciesMap;

    REFLECTED(AssetBundleConfiguration);
};
