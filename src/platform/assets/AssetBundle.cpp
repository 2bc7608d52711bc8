/*
 * Loads packed assets from a file, a ZIP entry or bytes in memory and attaches their store to the
 * main one, so that lookups there reach them too. Loaded bundles belong to a list that lives as
 * long as the process, and callers get references. Find turns the ways of naming an asset into one
 * that the store knows. Unload detaches the store, settles what becomes of its assets and gives
 * the bundle up for destruction.
 */
#include "platform/assets/AssetBundle.h"

#include "platform/assets/FilePack.h"
#include "platform/assets/ZipArchive.h"
#include "platform/base/Log.h"
#include "platform/base/Text.h"

namespace fs = std::filesystem;

namespace {

std::vector<std::unique_ptr<AssetBundle>>& GetLoaded() {
    static auto& loaded = *new std::vector<std::unique_ptr<AssetBundle>>;
    return loaded;
}

std::vector<std::uint8_t> ReadFile(const fs::path& path) {
    // Walks up the path until it meets a file. For "data/shop.zip/cards/a" that is
    // "data/shop.zip", in which "cards/a" is then looked up.
    for (fs::path file = path; file.has_relative_path(); file = file.parent_path()) {
        if (!fs::is_regular_file(file))
            continue;
        if (file == path)
            return AssetFile{.path = "", .file = path, .pack = nullptr}.ReadBytes();
        const ZipArchive archive(file);
        if (const std::optional<int> entry = archive.Find(path.lexically_relative(file).generic_string()))
            return archive.Read(*entry, std::size_t(std::numeric_limits<int>::max()));
    }
    throw IOException("there is no such file");
}

} // namespace

DESCRIBE(AssetBundle) {}

// The parameter is empty after the move, so the store is made from the member, which is declared
// before it and therefore ready.
AssetBundle::AssetBundle(std::shared_ptr<const FilePack> pack)
    : pack(std::move(pack)), store(std::make_unique<AssetStore>(this->pack)) {}

Ref<AssetBundle> AssetBundle::Load(const fs::path& path) {
    try {
        return Load(ReadFile(path), path.string());
    } catch (const IOException& exception) {
        EngineLog::Error("The bundle " + path.string() + " can't be loaded: " + exception.Message());
        return nullptr;
    }
}

Ref<AssetBundle> AssetBundle::Load(std::vector<std::uint8_t> bytes, const std::string& name) {
    try {
        auto bundle = std::make_unique<AssetBundle>(std::make_shared<FilePack>(std::move(bytes)));
        bundle->SetName(name);
        // Reached only when the pack could be read, so a broken bundle is never attached.
        AssetStore::Get().Attach(*bundle->store);
        return GetLoaded().emplace_back(std::move(bundle)).get();
    } catch (const Exception& exception) {
        EngineLog::Error("The bundle " + name + " can't be loaded: " + exception.Message());
        return nullptr;
    }
}

std::string AssetBundle::Find(std::string_view path) const {
    constexpr std::string_view ProjectFolder = "assets/";
    // "assets/shop/card.png" becomes "shop/card.png", as paths in the pack lack the project
    // folder.
    if (EqualsIgnoreCase(path.substr(0, ProjectFolder.size()), ProjectFolder))
        path.remove_prefix(ProjectFolder.size());
    if (store->Contains(path))
        return std::string(path);
    // Last comes the bare name, with or without extension and in either case. If several files
    // share it, the first one listed wins.
    for (const auto& [file, bytes] : pack->Files())
        if (const fs::path name = fs::path(file).filename(); EqualsIgnoreCase(name.string(), path) || EqualsIgnoreCase(name.stem().string(), path))
            return file;
    return {};
}

void AssetBundle::Unload(bool withLoadedAssets) {
    // First of all, so the main store no longer searches a store that is being emptied.
    AssetStore::Get().Detach(*store);
    if (withLoadedAssets) {
        store->UnloadAll();
    } else {
        static auto& leftBehind = *new std::vector<std::unique_ptr<AssetStore>>;
        store->Close();
        // The store owns the loaded assets, so keeping it keeps them alive.
        leftBehind.push_back(std::move(store));
    }
    const auto own = std::ranges::find(GetLoaded(), this, &std::unique_ptr<AssetBundle>::get);
    // Erasing the entry while it still owned the bundle would delete this object in the middle of
    // its own method.
    std::unique_ptr<AssetBundle> memory = std::move(*own);
    GetLoaded().erase(own);
    Destruction::Bury(std::move(memory));
}
