#pragma once

#include "content/bundles/SharedEvent.h"
#include "content/resources/AssetSource.h"
#include "engine/resources/NResources.h"

#include <unordered_map>
#include <unordered_set>

// Finds assets among the resources of the build, by the build's listings, and then in the bundles that hold the path or
// one of its folders. Main thread only.
class NResourcesImpl final : public Kavrin::Util::EngineLib::NResources {
public:
    // The registered one, when it is one of these.
    static NResourcesImpl* Instance() { return dynamic_cast<NResourcesImpl*>(&NResources::Instance()); }

    bool ResourcesContainFile(std::string_view filePath) override;
    bool StreamingAssetsContainFile(std::string_view filePath) override;
    // Not a valid one when the path is found nowhere. Loads the bundles that it looks into.
    AssetSource GetAssetSource(std::string_view path);

    // A bundle is about to be asked for a path.
    inline static SharedEvent<const std::string&, const std::string&> OnTryLoadAsset;

protected:
    void LoadImpl(std::string_view assetPath, const Type& type, const AssetStore::Accept& accept) override;
    void LoadImpl(const AssetSource& source, const Type& type, const AssetStore::Accept& accept) override;
    bool IsValidImpl(std::string_view path) override { return GetAssetSource(path).IsValid(); }

private:
    // Keys are in one case.
    using NameSet = std::unordered_set<std::string>;
    struct AssetBundlePathData {
        std::string BasePath; // up to "/AssetBundles/"
        std::string AssetBundleName;
        std::string FullFilePath; // empty for a folder
    };
    using PathMap = std::unordered_map<std::string, std::vector<AssetBundlePathData>>;
    struct BundleLoadInfo {
        std::string BundleName;
        std::string FullPath;
    };

    const PathMap& AssetBundleTaggedFilesAndFolders();
    std::vector<BundleLoadInfo> FindBundlesToLoad(std::string_view path);

    std::optional<NameSet> resourcesFiles;
    std::optional<NameSet> streamingAssetsFiles;
    std::optional<PathMap> assetBundleTaggedFilesAndFolders;
};
