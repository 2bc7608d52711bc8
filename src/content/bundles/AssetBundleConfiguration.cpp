/*
 * Describes the configuration's fields for reflection and turns its lists into maps for look-ups.
 * Each map is built at the first question and kept, so a list that changes later isn't seen until
 * the map is dropped.
 */
#include "content/bundles/AssetBundleConfiguration.h"

#include "settings/deployment/Deployment.h"

DESCRIBE(AssetBundleConfiguration) {
    type.Base<DataAsset>()
        FIELDS(AssetBundleConfiguration, everythingIsEmbedded, cdnTargetPlatform, cdnAddress, embeddedVersion,
               assetBundleConfigs, ignoredDependencies, rawFilesConfig);
}

const std::string& AssetBundleConfiguration::CDNAddress() const {
    return cdnAddress.empty() ? Deployment::Get().cdnAddress : cdnAddress;
}

template <class T>
static const std::map<std::string, T>& Index(std::optional<std::map<std::string, T>>& index, const std::vector<T>& list,
                                             std::string T::*key) {
    if (index)
        return *index;
    // Filled aside and moved in when complete: after a duplicate key has thrown, the index is
    // still empty and the next call starts over.
    std::map<std::string, T> made;
    for (const T& item : list)
        if (!made.emplace(item.*key, item).second)
            throw ArgumentException("An item with the same key has already been added. Key: " + item.*key);
    return index.emplace(std::move(made));
}

const std::map<std::string, AssetBundleConfiguration::Config>& AssetBundleConfiguration::AssetBundleConfigurations() {
    return Index(configsDictionary, assetBundleConfigs, &Config::Name);
}

const std::map<std::string, AssetBundleConfiguration::RawFileConfig>& AssetBundleConfiguration::RawFilesConfigurations() {
    return Index(rawConfigsDictionary, rawFilesConfig, &RawFileConfig::Path);
}

const std::map<std::string, std::vector<std::string>>& AssetBundleConfiguration::IgnoredDependenciesMap() {
    // A bundle may appear in several entries; their names are gathered in one list, in the order
    // of the entries.
    if (!ignoredDependenciesMap) {
        ignoredDependenciesMap.emplace();
        for (const IgnoredDependency& ignored : ignoredDependencies)
            (*ignoredDependenciesMap)[ignored.BundleName].push_back(ignored.DependentBundleNameToIgnore);
    }
    return *ignoredDependenciesMap;
}

// References and iterators from the two dropped maps are invalid afterwards. The map of ignored
// dependencies stays.
void AssetBundleConfiguration::RefreshConfigurations() {
    configsDictionary.reset();
    rawConfigsDictionary.reset();
}
