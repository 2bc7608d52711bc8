/*
 * Parses the build's text listing into a list of bundles and answers questions by bundle name or
 * scene name. Each public question goes through ReadOnce, which fills the list and the index of
 * names and then lets MapScenes derive the index of scenes. The list doesn't change after that, so
 * pointers into it stay good.
 */
#include "content/bundles/AssetBundleDatabase.h"

#include "content/resources/Listing.h"
#include "core/logger/NLog.h"
#include "platform/base/Parse.h"
#include "platform/base/Text.h"

#include <filesystem>
#include <ostream>

static void LogError(const std::string& message) {
    NLog::Logger().Error(message, "AssetBundleDatabase");
}

AssetBundleInfo AssetBundleInfo::Parser(const std::vector<std::string>& lines, std::size_t& offset) {
    // Moves the caller's offset with each line, so that it ends at the next bundle.
    const auto next = [&]() -> const std::string& {
        if (offset >= lines.size())
            throw IndexOutOfRangeException("The list of bundles ends too early");
        return lines[offset++];
    };
    AssetBundleInfo info{.Name = next(), .TaggedPathsInEditor = {}};
    // The lines "shop", "2", "a/", "b.scene" give two paths and move the offset from 0 to 4. With
    // a count of 0 nothing more is taken.
    for (int rest = Parse<int>(next()); rest > 0; --rest)
        info.TaggedPathsInEditor.push_back(next());
    return info;
}

void AssetBundleInfo::WriteToStream(std::ostream& writer) const {
    writer << Name << '\n' << TaggedPathsInEditor.size() << '\n';
    for (const std::string& path : TaggedPathsInEditor)
        writer << path << '\n';
}

const std::vector<AssetBundleInfo>& AssetBundleDatabase::AssetBundles() {
    ReadOnce();
    return assetBundles;
}

void AssetBundleDatabase::ReadOnce() {
    if (std::exchange(isInitialized, true))
        return;
    const std::vector<std::string> lines = ReadListing("AssetBundles");
    for (std::size_t offset = 0; offset < lines.size();) {
        AssetBundleInfo info = AssetBundleInfo::Parser(lines, offset);
        // The parser has already gone past this bundle's paths, so skipping it doesn't upset the
        // next one.
        if (IsWhiteSpace(info.Name)) {
            LogError("Parsed AB name is null or empty.");
            continue;
        }
        // The size before the push is the place that the bundle is about to get: 0 for the first.
        // Places stay right when the vector grows, which pointers wouldn't.
        if (!assetBundlesByName.emplace(info.Name, assetBundles.size()).second)
            throw ArgumentException("An item with the same key has already been added. Key: " + info.Name);
        assetBundles.push_back(std::move(info));
    }
    if (assetBundles.empty())
        LogError("Passed assets are empty!");
    MapScenes();
}

void AssetBundleDatabase::MapScenes() {
    for (const AssetBundleInfo& bundle : assetBundles)
        for (const std::filesystem::path path : bundle.TaggedPathsInEditor) {
            // A folder's path ends in "/" and has no extension, so only scenes listed as files are
            // mapped.
            if (!EqualsIgnoreCase(path.extension().string(), ".scene"))
                continue;
            const std::string scene = path.stem().string();
            // The first bundle with the scene keeps it.
            if (!sceneNameToAssetBundleNameMapping.emplace(scene, bundle.Name).second)
                LogError("Scene already exists : " + scene);
        }
}

const AssetBundleInfo* AssetBundleDatabase::Get(const std::string& name) {
    ReadOnce();
    if (IsWhiteSpace(name)) {
        LogError("Name is null;");
        return nullptr;
    }
    const auto found = assetBundlesByName.find(name);
    if (found != assetBundlesByName.end())
        return &assetBundles[found->second];
    LogError("Asset bundle with name '" + name + "' not found.");
    return nullptr;
}

std::optional<std::string> AssetBundleDatabase::GetAssetBundleForScene(const std::string& sceneName) {
    // Stricter than Get, which logs a blank name and returns nullptr.
    if (IsWhiteSpace(sceneName))
        throw ArgumentNullException("sceneName");
    ReadOnce();
    const auto found = sceneNameToAssetBundleNameMapping.find(sceneName);
    return found == sceneNameToAssetBundleNameMapping.end() ? std::nullopt : std::optional(found->second);
}
