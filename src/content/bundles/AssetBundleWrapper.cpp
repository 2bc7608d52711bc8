/*
 * Loads a bundle when something in it is first asked for, and passes the question on to it. The
 * constructor settles the dependencies from the configuration; loading then fetches their wrappers
 * from AssetBundleManager.
 */
#include "content/bundles/AssetBundleWrapper.h"

#include "content/bundles/AssetBundleManager.h"

AssetBundleWrapper::AssetBundleWrapper(std::string givenName, std::string path)
    : name(std::move(givenName)), path(std::move(path)) {
    AssetBundleConfiguration& configuration = *AssetBundleConfiguration::I();
    const auto config = configuration.AssetBundleConfigurations().find(name);
    // Without a configuration entry it has no dependencies, but can still be loaded.
    if (config == configuration.AssetBundleConfigurations().end())
        return;
    dependencies = config->second.DependsOn;
    const auto ignored = configuration.IgnoredDependenciesMap().find(name);
    if (ignored != configuration.IgnoredDependenciesMap().end())
        for (const std::string& dependency : ignored->second)
            std::erase(dependencies, dependency);
}

bool AssetBundleWrapper::LoadBundle() {
    // Dependencies come first and without their own, so two bundles that depend on each other
    // don't recurse forever. Only this bundle's own result is returned.
    for (const std::string& dependency : dependencies)
        AssetBundleManager::GetBundle(dependency, false)->LoadBundleWithoutDependencies();
    return LoadBundleWithoutDependencies();
}

bool AssetBundleWrapper::LoadBundleWithoutDependencies() {
    if (AssetBundleManager::SimulationMode() || bundle)
        return true;
    // Raised for real attempts only. After a failed one the bundle stays empty, and the next call
    // tries again.
    OnTryLoadBundle.Raise(name);
    bundle = AssetBundle::Load(path);
    return bool(bundle);
}

bool AssetBundleWrapper::LoadBundle(std::vector<std::uint8_t> data) {
    OnTryLoadBundle.Raise(name);
    bundle = AssetBundle::Load(std::move(data), name);
    return bool(bundle);
}

void AssetBundleWrapper::Unload() {
    if (bundle)
        bundle->Unload(false);
}

bool AssetBundleWrapper::Contains(std::string_view assetPath) {
    if (!bundle)
        LoadBundle();
    // Tests the bundle itself, since in simulation mode LoadBundle returns true without one.
    return bundle && bundle->Contains(assetPath);
}

bool AssetBundleWrapper::Visit(std::string_view assetPath, const Type& type, const AssetStore::Accept& accept) {
    if (!bundle)
        LoadBundle();
    return bundle && bundle->Visit(assetPath, type, accept);
}
