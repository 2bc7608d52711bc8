#include "content/resources/NResourcesImpl.h"

#include "content/bundles/AssetBundleDatabase.h"
#include "content/bundles/AssetBundleManager.h"
#include "content/resources/Listing.h"
#include "platform/base/Format.h"
#include "platform/base/Log.h"
#include "platform/base/Text.h"

// The path itself when it has none.
static std::string_view WithoutExtension(std::string_view path) {
    const std::size_t dot = path.rfind('.');
    return dot == path.npos || path.find('/', dot) != path.npos ? path : path.substr(0, dot);
}

static bool HasExtension(std::string_view path) { return WithoutExtension(path).size() < path.size(); }

bool NResourcesImpl::ResourcesContainFile(std::string_view filePath) {
    if (!resourcesFiles) {
        NameSet files;
        for (const std::string& line : ReadListing("Resources")) {
            files.insert(FoldCase(line));
            files.insert(FoldCase(WithoutExtension(line)));
        }
        resourcesFiles = std::move(files);
    }
    return resourcesFiles->contains(FoldCase(filePath));
}

bool NResourcesImpl::StreamingAssetsContainFile(std::string_view filePath) {
    if (!streamingAssetsFiles) {
        NameSet files;
        for (const std::string& line : ReadListing("StreamingAssets"))
            files.insert(FoldCase(line));
        streamingAssetsFiles = std::move(files);
    }
    return streamingAssetsFiles->contains(FoldCase(filePath));
}

const NResourcesImpl::PathMap& NResourcesImpl::AssetBundleTaggedFilesAndFolders() {
    if (assetBundleTaggedFilesAndFolders)
        return *assetBundleTaggedFilesAndFolders;
    constexpr std::string_view BaseEnd = "/AssetBundles/";
    PathMap map;
    for (const AssetBundleInfo& bundle : AssetBundleDatabase::Instance().AssetBundles())
        for (const std::string& path : bundle.TaggedPathsInEditor) {
            const std::size_t base = path.find(BaseEnd);
            if (base == path.npos || base + BaseEnd.size() == path.size())
                continue;
            const std::string relative = path.substr(base + BaseEnd.size());
            const bool isFolder = relative.ends_with('/');
            const AssetBundlePathData data{path.substr(0, base + BaseEnd.size()), bundle.Name, isFolder ? "" : path};
            map[FoldCase(relative)].push_back(data);
            if (!isFolder && HasExtension(relative))
                map[FoldCase(WithoutExtension(relative))].push_back(data);
        }
    return assetBundleTaggedFilesAndFolders.emplace(std::move(map));
}

// Those that hold the path, then those that hold one of its folders; by the bundles' names in the end.
std::vector<NResourcesImpl::BundleLoadInfo> NResourcesImpl::FindBundlesToLoad(std::string_view path) {
    const PathMap& tagged = AssetBundleTaggedFilesAndFolders();
    const std::string lastSegment(path.substr(path.rfind('/') + 1)); // npos is the one before 0
    std::vector<BundleLoadInfo> bundlesToLoad;
    for (std::string_view key = path; !key.empty();) {
        if (const auto found = tagged.find(FoldCase(key)); found != tagged.end())
            for (const AssetBundlePathData& data : found->second) {
                if (!data.FullFilePath.empty())
                    bundlesToLoad.push_back({data.AssetBundleName, data.FullFilePath});
                bundlesToLoad.push_back(
                    {data.AssetBundleName, HasExtension(path) ? data.BasePath + std::string(path) : lastSegment});
            }
        key = key.substr(0, key.substr(0, key.size() - 1).rfind('/') + 1);
    }
    std::ranges::stable_sort(bundlesToLoad, {}, &BundleLoadInfo::BundleName);
    return bundlesToLoad;
}

AssetSource NResourcesImpl::GetAssetSource(std::string_view path) {
    if (ResourcesContainFile(path))
        return AssetSource(std::string(path));
    for (const auto& [bundleName, fullPath] : FindBundlesToLoad(path)) {
        OnTryLoadAsset.Raise(bundleName, fullPath);
        if (AssetBundleManager::GetBundle(bundleName, false)->Contains(fullPath))
            return AssetSource(fullPath, bundleName);
    }
    return {};
}

void NResourcesImpl::LoadImpl(std::string_view assetPath, const Type& type, const AssetStore::Accept& accept) {
    LoadImpl(GetAssetSource(assetPath), type, accept);
}

void NResourcesImpl::LoadImpl(const AssetSource& source, const Type& type, const AssetStore::Accept& accept) {
    if (!source.IsValid())
        return;
    const auto visit = [&](const Type& wanted, const AssetStore::Accept& acceptOne) {
        if (source.LoadFromResources())
            return AssetStore::Get().Visit(WithoutExtension(source.Path()), wanted, acceptOne);
        return AssetBundleManager::GetBundle(source.BundleName(), false)->Visit(source.Path(), wanted, acceptOne);
    };
    if (visit(type, accept))
        return;

    const std::string place =
        (source.LoadFromResources() ? "Resources" : "Asset Bundle " + source.BundleName()) + " on path " + source.Path();
    if (!type.DerivesFrom(TypeOf<Component>()))
        EngineLog::Warning(type.FullName() + " is not found in " + place + ", returning null");
    else if (visit(TypeOf<SceneObject>(), [](Object&) { return true; }))
        EngineLog::Warning("The template was loaded from " + place + ", but has no " + type.FullName() +
                           " attached, returning null");
    else
        EngineLog::Warning("The template is not found in " + place + ", returning null");
}
