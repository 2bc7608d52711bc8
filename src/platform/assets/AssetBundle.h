#pragma once

#include "platform/assets/AssetStore.h"

// Assets that came packed in one file. Each is found by the path that it had in the project,
// "assets/AssetBundles/shop/card.png", with or without its extension, or by its name alone. While the bundle is loaded
// scenes and templates can name its assets, and its scenes can be opened. Main thread only.
class AssetBundle final : public Object {
    REFLECTED(AssetBundle);

public:
    // None when there is no such bundle, or a broken one; the log says why. The path may lead into a ZIP file.
    static Ref<AssetBundle> Load(const std::filesystem::path& path);
    static Ref<AssetBundle> Load(std::vector<std::uint8_t> bytes, const std::string& name);

    bool Contains(std::string_view path) const { return !Find(path).empty(); }
    template <class T>
    Ref<T> LoadAsset(std::string_view path) {
        return store->Load<T>(Find(path));
    }
    bool Visit(std::string_view path, const Type& type, const AssetStore::Accept& accept) {
        return store->Visit(Find(path), type, accept);
    }

    // From now on it reads as none. What was loaded from it goes, too, or lives as long as the process.
    void Unload(bool withLoadedAssets);

    // Use the functions above.
    explicit AssetBundle(std::shared_ptr<const FilePack> pack);

private:
    // As the store knows it; empty when it isn't here.
    std::string Find(std::string_view path) const;

    std::shared_ptr<const FilePack> pack;
    std::unique_ptr<AssetStore> store;
};
