#pragma once

#include "engine/singletons/GenericSingleton.h"

#include <iosfwd>
#include <map>
#include <string>
#include <vector>

// What one bundle holds.
struct AssetBundleInfo {
    std::string Name;
    // Files, and folders with a "/" at the end: "assets/AssetBundles/shop/".
    std::vector<std::string> TaggedPathsInEditor;

    // The name, the number of paths and the paths, a line each. Goes on behind them. Throws when they aren't all there.
    static AssetBundleInfo Parser(const std::vector<std::string>& lines, std::size_t& offset);
    void WriteToStream(std::ostream& writer) const;
};

// What each bundle holds, as the build has listed it. Read at the first question.
class AssetBundleDatabase : public Kavrin::Util::Singleton::GenericSingleton<AssetBundleDatabase> {
public:
    const std::vector<AssetBundleInfo>& AssetBundles();
    // Nullptr when there is none; the log says so.
    const AssetBundleInfo* Get(const std::string& name);
    // None when the scene comes with the build.
    std::optional<std::string> GetAssetBundleForScene(const std::string& sceneName);

private:
    void ReadOnce();
    void MapScenes();

    std::vector<AssetBundleInfo> assetBundles;
    std::map<std::string, std::size_t> assetBundlesByName; // their places in the list
    std::map<std::string, std::string> sceneNameToAssetBundleNameMapping;
    bool isInitialized = false;
};
