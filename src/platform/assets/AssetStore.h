#pragma once

#include "platform/assets/AssetKind.h"
#include "platform/base/Reflect.h"
#include "platform/scene/SceneObject.h"

#include <functional>
#include <map>
#include <set>
#include <string_view>

// Everything that is shown and heard and that the game can name: the files of a folder, found by their path without
// extension, whatever its upper and lower case. It owns what it loads. Main thread only.
class AssetStore {
public:
    explicit AssetStore(const std::filesystem::path& folder) { AddFolder(folder); }
    explicit AssetStore(const std::shared_ptr<const FilePack>& pack);

    // The game's own: the folder "assets" beside the program, or above it where it was built, and what the build has
    // added. It also shows what the loaded bundles hold.
    static AssetStore& Get();
    // Before the first use.
    static void SetFolder(const std::filesystem::path& folder);

    // None when it is missing or broken; the log says why. A component is taken from the root of the template there.
    template <class T>
    Ref<T> Load(std::string_view path);
    bool Contains(std::string_view path) const;

    // Shows the assets at the path that may be of the type until one is accepted.
    using Accept = std::function<bool(Object&)>;
    bool Visit(std::string_view path, const Type& type, const Accept& accept);

    // Everything that refers to it reads as none from now on; the next Load makes it anew.
    void Unload(Object& asset);
    // Takes over a file that was saved since, for the next Load. A broken one is logged and changes nothing.
    bool Reload(Object& asset);
    // The same with everything in its folders, for tools: what refers to a saved file is made anew, too. False when
    // nothing has changed since the last call; the first one only looks.
    bool Refresh();

    void UnloadAll();
    // Its assets live on, and nothing else can be loaded.
    void Close();

    // Asked for what this one hasn't got.
    void Attach(AssetStore& other) { others.push_back(&other); }
    void Detach(AssetStore& other) { std::erase(others, &other); }

    // All files with the extension, by path.
    std::vector<AssetFile> Files(std::string_view extension) const;
    // A scene by its name, wherever it lies. Nullptr when missing.
    const AssetFile* FindScene(std::string_view name) const;

private:
    struct Entry {
        AssetFile file;
        std::string extension;
        const Type* type = nullptr; // nullptr when nobody loads such files
        const AssetKind* kind = nullptr;
        std::unique_ptr<Object> asset;
        bool isLoading = false;
        bool isBroken = false;
        std::set<Entry*> users; // that loaded it while they were read
    };

    using Entries = std::multimap<std::string, Entry, std::less<>>; // by path in lower case

    void AddFolder(const std::filesystem::path& folder);
    void Add(AssetFile file);
    std::string KeyOf(std::string_view path) const;
    Object* Load(Entry& entry);
    std::unique_ptr<Object> Read(Entry& entry); // nullptr when it is broken
    bool TakeOver(const std::filesystem::path& file);
    void UnloadWithUsers(Entry& entry);
    Entry& EntryOf(const Object& asset);
    bool VisitParts(std::string_view path, const std::function<bool(Object&)>& accept);

    Entries entries;
    Entry* reading = nullptr;
    std::vector<std::filesystem::path> folders;
    std::map<std::filesystem::path, std::filesystem::file_time_type> saveTimes; // when Refresh looked
    std::vector<std::filesystem::path> refused; // by Refresh, since they are broken or no assets
    std::vector<AssetStore*> others;
};

// The first that is a T, or has one at its root, of the assets that visit(type, accept) shows.
template <class T, class Visit>
Ref<T> TakeAsset(Visit visit) {
    T* found = nullptr;
    visit(TypeOf<T>(), [&found](Object& asset) {
        found = dynamic_cast<T*>(&asset);
        if constexpr (!std::is_base_of_v<Object, T> || std::is_base_of_v<Component, T>)
            if (const auto* root = dynamic_cast<SceneObject*>(&asset); root && !found)
                found = root->GetComponent<T>().Get();
        return found != nullptr;
    });
    return Ref<T>(found);
}

template <class T>
Ref<T> AssetStore::Load(std::string_view path) {
    return TakeAsset<T>([&](const Type& type, const Accept& accept) { Visit(path, type, accept); });
}
