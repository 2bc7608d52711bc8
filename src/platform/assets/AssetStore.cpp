/*
 * Finds files by name, makes assets of them when they are first asked for, and keeps and owns
 * these. Add files each entry under its path in lower case without extension, and Visit loads the
 * fitting entries until the caller accepts one. Load notes which asset was being read when another
 * was asked for; Refresh uses these notes to unload all that depends on a changed file. Attached
 * stores are asked when this one has nothing under the name. A failed load is logged and
 * remembered until a file is taken over.
 */
#include "platform/assets/AssetStore.h"

#include "platform/assets/FilePack.h"
#include "platform/base/Log.h"
#include "platform/base/Reflect.h"
#include "platform/device/Folders.h"

#include <algorithm>
#include <fstream>
#include <sstream>
#include <unordered_map>

namespace {

std::filesystem::path& GetFolder() {
    static auto& folder = *new std::filesystem::path;
    return folder;
}

// Changes only A to Z, whatever the locale; other bytes, such as those of UTF-8 letters, stay as
// they are.
std::string LowerCase(std::string_view text) {
    std::string result(text);
    std::transform(result.begin(), result.end(), result.begin(),
                   [](char letter) { return letter >= 'A' && letter <= 'Z' ? char(letter + 32) : letter; });
    return result;
}

struct KnownKind {
    const Type* type;
    const AssetKind* kind;
};

// Maps extensions to the classes made from them, built once from the marks on all registered
// types. If two classes claim an extension, the first one keeps it.
const std::unordered_map<std::string, KnownKind>& GetKinds() {
    static const auto& kinds = *[] {
        auto* result = new std::unordered_map<std::string, KnownKind>;
        for (const Type* type : TypeRegistry::All())
            for (const auto& mark : type->Attributes())
                if (const auto* kind = dynamic_cast<const AssetKind*>(mark.get())) {
                    std::istringstream extensions(kind->extensions);
                    for (std::string extension; extensions >> extension;)
                        if (!result->emplace(extension, KnownKind{type, kind}).second)
                            EngineLog::Error("Two classes are made from files with the extension " + extension);
                }
        return result;
    }();
    return kinds;
}

} // namespace

std::string AssetFile::ReadText() const {
    const std::vector<std::uint8_t> bytes = ReadBytes();
    return {bytes.begin(), bytes.end()};
}

std::vector<std::uint8_t> AssetFile::ReadBytes() const {
    if (pack) {
        const std::span<const std::uint8_t> bytes = pack->Read(file.generic_string());
        return {bytes.begin(), bytes.end()};
    }
    // Opened at its end, so the position is the size. For a missing file it is -1: the buffer
    // stays empty and the read below fails. An empty file is read without an error.
    std::ifstream stream(file, std::ios::binary | std::ios::ate);
    const std::streamoff size = stream.tellg();
    std::vector<std::uint8_t> bytes(std::size_t(std::max<std::streamoff>(size, 0)));
    stream.seekg(0);
    if (!stream.read(reinterpret_cast<char*>(bytes.data()), size))
        throw IOException("Can't read " + file.string());
    return bytes;
}

AssetFile AssetFile::Beside(const std::string& name) const {
    // Keeps the pack, so a neighbour is looked for where this file came from.
    return {.path = "", .file = file.parent_path() / name, .pack = pack};
}

bool AssetFile::Exists() const {
    return pack ? pack->Contains(file.generic_string()) : std::filesystem::is_regular_file(file);
}

AssetStore& AssetStore::Get() {
    // Made at the first call and never destroyed. A folder must therefore be set before that, and
    // it then replaces the packaged content.
    static AssetStore& store = *[] {
        if (!GetFolder().empty())
            return new AssetStore(GetFolder());
        auto* own = new AssetStore(Folders::Get().packagedContent);
        if (const auto built = Folders::Get().package / "resources"; std::filesystem::is_directory(built))
            own->AddFolder(built);
        return own;
    }();
    return store;
}

void AssetStore::SetFolder(const std::filesystem::path& folder) {
    GetFolder() = folder;
}

// Only what is listed here is ever opened, so no path leads out of the folder.
void AssetStore::AddFolder(const std::filesystem::path& folder) {
    folders.push_back(folder);
    for (const auto& item : std::filesystem::recursive_directory_iterator(folder)) {
        // Only the first part of the path decides: "RawFiles/a.txt" is left out,
        // "ui/RawFiles/a.txt" is not.
        const std::filesystem::path inside = item.path().lexically_relative(folder);
        // The build packs these.
        const bool isPacked = *inside.begin() == "AssetBundles" || *inside.begin() == "RawFiles";
        if (item.is_regular_file() && !isPacked)
            Add({.path = inside.generic_string(), .file = item.path()});
    }
}

AssetStore::AssetStore(const std::shared_ptr<const FilePack>& pack) {
    for (const auto& [path, bytes] : pack->Files())
        Add({.path = path, .file = path, .pack = pack});
}

// "UI/Button.PNG" gets the key "ui/button", the path "UI/Button" and the extension "png". Files of
// unknown kinds are entered as well: Files can list them, while Visit passes them over.
void AssetStore::Add(AssetFile file) {
    Entry entry;
    // A copy, because the file is moved into the entry before its path is used for the last time.
    const std::filesystem::path path = file.path;
    entry.extension = LowerCase(path.extension().string());
    if (!entry.extension.empty())
        entry.extension.erase(0, 1);
    if (const auto known = GetKinds().find(entry.extension); known != GetKinds().end()) {
        entry.type = known->second.type;
        entry.kind = known->second.kind;
    }
    entry.file = std::move(file);
    entry.file.path = std::filesystem::path(path).replace_extension().generic_string();
    entries.emplace(LowerCase(entry.file.path), std::move(entry));
}

std::string AssetStore::KeyOf(std::string_view path) const {
    const std::string key = LowerCase(path);
    const std::size_t dot = key.rfind('.');
    // A full match goes first, so an asset whose own name contains a dot is found by it.
    if (dot == key.npos || entries.contains(key))
        return key;
    // Some name a file with its extension.
    const std::string shorter = key.substr(0, dot);
    // The extension is cut off only if an entry really has it. "ui/button.png" becomes "ui/button"
    // when there is such a PNG; otherwise the key stays whole and finds nothing.
    const auto [first, last] = entries.equal_range(shorter);
    const bool isNamed =
        std::any_of(first, last, [&](const auto& entry) { return entry.second.extension == key.substr(dot + 1); });
    return isNamed ? shorter : key;
}

bool AssetStore::Contains(std::string_view path) const {
    return entries.contains(KeyOf(path)) ||
           std::ranges::any_of(others, [&](const AssetStore* other) { return other->Contains(path); });
}

bool AssetStore::Visit(std::string_view path, const Type& type, const std::function<bool(Object&)>& accept) {
    const auto [first, last] = entries.equal_range(KeyOf(path));
    // Parts and attached stores get their turn only when no entry has this name. An entry here
    // hides theirs, even if it is then not accepted.
    if (first == last)
        return VisitParts(path, accept) ||
               std::ranges::any_of(others, [&](AssetStore* other) { return other->Visit(path, type, accept); });
    for (auto at = first; at != last; ++at) {
        Entry& entry = at->second;
        if (!entry.kind)
            continue;
        // Components and interfaces come out of templates.
        const bool isTemplate = *entry.type == TypeOf<SceneObject>();
        // Checked before loading, so files of unrelated kinds aren't read. A wanted type may also
        // derive from the entry's type, as only the loaded object shows what it is; accept has the
        // last word.
        const bool isRelated = type == TypeOf<Object>() || entry.type->DerivesFrom(type) || type.DerivesFrom(*entry.type);
        if (!isTemplate && !isRelated)
            continue;
        if (Object* asset = Load(entry); asset && accept(*asset))
            return true;
    }
    return false;
}

bool AssetStore::VisitParts(std::string_view path, const std::function<bool(Object&)>& accept) {
    const std::size_t end = path.rfind('/');
    if (end == path.npos)
        return false;
    // For "models/stadium/Goal" this looks up "models/stadium" and asks it for "Goal". The part's
    // name is passed on with its case unchanged.
    const auto [first, last] = entries.equal_range(LowerCase(path.substr(0, end)));
    for (auto at = first; at != last; ++at)
        if (at->second.kind)
            if (auto* whole = dynamic_cast<IAssetParts*>(Load(at->second)); whole && whole->VisitParts(path.substr(end + 1), accept))
                return true;
    return false;
}

Object* AssetStore::Load(Entry& entry) {
    // Before the early return below, so an asset that is already loaded learns of its new user
    // too. Otherwise that user would keep pointing to it after a refresh.
    if (reading)
        entry.users.insert(reading);
    if (entry.asset || entry.isBroken)
        return entry.asset.get();
    // Reached when an asset, directly or through others, asks for itself while it is being read.
    // It gets nothing instead of recursing without end.
    if (entry.isLoading) {
        EngineLog::Error(entry.file.file.string() + " holds itself");
        return nullptr;
    }
    entry.isLoading = true;
    entry.asset = Read(entry);
    entry.isBroken = !entry.asset;
    entry.isLoading = false;
    return entry.asset.get();
}

std::unique_ptr<Object> AssetStore::Read(Entry& entry) {
    // Loaders may load further assets through this store. The outer entry is put back at the end,
    // so what it asks for next is again counted as its own.
    Entry* const outer = std::exchange(reading, &entry);
    std::unique_ptr<Object> asset;
    try {
        asset = entry.kind->load(entry.file);
        if (asset->Name().empty())
            asset->SetName(entry.file.file.stem().string());
    } catch (const AssetFormatException& exception) {
        EngineLog::Error(exception.Message());
    } catch (...) {
        EngineLog::Error("Can't load " + entry.file.file.string());
        EngineLog::CurrentException();
    }
    reading = outer;
    return asset;
}

// Compares addresses entry by entry, and throws for an asset that this store didn't load.
AssetStore::Entry& AssetStore::EntryOf(const Object& asset) {
    for (auto& [path, entry] : entries)
        if (entry.asset.get() == &asset)
            return entry;
    throw ArgumentException(asset.Name() + " isn't of this store");
}

void AssetStore::Unload(Object& asset) {
    // The entry stays and merely gives up its asset, so the next request reads the file again.
    Entry& entry = EntryOf(asset);
    if (auto* root = dynamic_cast<SceneObject*>(entry.asset.release()))
        Destruction::EndTree(*root);
    else
        Destruction::Bury(std::unique_ptr<Object>(&asset));
}

bool AssetStore::Reload(Object& asset) {
    Entry& entry = EntryOf(asset);
    // Read before the old asset goes, so a broken file leaves the old one in use. Unlike in
    // TakeOver, the users aren't unloaded.
    std::unique_ptr<Object> fresh = Read(entry);
    if (!fresh)
        return false;
    Unload(asset);
    entry.asset = std::move(fresh);
    return true;
}

bool AssetStore::Refresh() {
    // The first call only records the times of all files and reports no change.
    const bool isFirst = saveTimes.empty();
    std::vector<std::filesystem::path> saved;
    for (const std::filesystem::path& folder : folders)
        for (const auto& item : std::filesystem::recursive_directory_iterator(folder)) {
            std::error_code error; // editors' own files come and go
            if (const auto time = item.last_write_time(error); !error && item.is_regular_file(error))
                if (auto& known = saveTimes[item.path()]; std::exchange(known, time) != time)
                    saved.push_back(item.path());
        }
    if (isFirst || saved.empty())
        return false;
    // One that was refused may have missed another that is there now.
    saved.insert(saved.end(), refused.begin(), refused.end());
    refused = std::move(saved);
    const std::size_t count = refused.size();
    // Repeated until a pass takes over nothing. If a scene comes before the picture it needs, it
    // fails in the first pass, and succeeds in the second once the picture is there.
    while (std::erase_if(refused, [this](const auto& file) { return TakeOver(file); })) {
    }
    return refused.size() < count;
}

// Brings one saved file into the store. False means that it can't be used now; Refresh keeps it
// and tries it again with later changes.
bool AssetStore::TakeOver(const std::filesystem::path& file) {
    const auto find = [&] {
        return std::ranges::find_if(entries, [&](const auto& entry) { return entry.second.file.file == file; });
    };
    auto found = find();
    if (found == entries.end()) {
        for (const std::filesystem::path& folder : folders)
            if (const auto inside = file.lexically_relative(folder); !inside.empty() && *inside.begin() != "..")
                Add({.path = inside.generic_string(), .file = file});
        found = find();
        // A new file that no class is made from doesn't stay among the entries.
        if (!found->second.kind) {
            entries.erase(found);
            return false;
        }
    }
    // They may have missed this one.
    for (auto& [path, other] : entries)
        other.isBroken = false;

    Entry& entry = found->second;
    if (!entry.kind) { // such as options of the pictures beside it
        // A file without a kind may affect the assets in its folder, so all loaded ones there go,
        // along with their users, and are read again on request.
        for (auto& [path, other] : entries)
            if (other.asset && other.file.file.parent_path() == file.parent_path())
                UnloadWithUsers(other);
    } else if (entry.asset) {
        // Only a loaded asset is read at once. If that fails the old one stays; one that isn't
        // loaded waits for its next request.
        std::unique_ptr<Object> fresh = Read(entry);
        if (!fresh)
            return false;
        // Before the new asset is stored, or it would be unloaded itself.
        UnloadWithUsers(entry);
        entry.asset = std::move(fresh);
    }
    return true;
}

void AssetStore::UnloadWithUsers(Entry& entry) {
    if (entry.asset)
        Unload(*entry.asset);
    // The list is emptied before the recursion, so entries that use each other don't go round in
    // circles. Users are only unloaded here, and come back when asked for.
    for (Entry* user : std::exchange(entry.users, {}))
        UnloadWithUsers(*user);
}

// Unload empties entries without removing them, so the loop stays valid.
void AssetStore::UnloadAll() {
    for (const auto& [path, entry] : entries)
        if (entry.asset)
            Unload(*entry.asset);
}

// Keeps just the loaded assets alive. Clearing the files also lets go of the pack, and the users
// are cleared because they may point to entries erased above.
void AssetStore::Close() {
    std::erase_if(entries, [](const auto& entry) { return !entry.second.asset; });
    for (auto& [path, entry] : entries) {
        entry.file = {};
        entry.users.clear();
    }
}

// Expects the extension in lower case and without its dot. Attached stores aren't included.
std::vector<AssetFile> AssetStore::Files(std::string_view extension) const {
    std::vector<AssetFile> files;
    for (const auto& [path, entry] : entries)
        if (entry.extension == extension)
            files.push_back(entry.file);
    return files;
}

// Takes the whole path or its last part, in either case: "levels/Harbour" and "harbour" find the
// same scene. Its own scenes come before those of attached stores. The result points into an entry
// and is valid only as long as that entry is.
const AssetFile* AssetStore::FindScene(std::string_view name) const {
    const std::string wanted = LowerCase(name);
    for (const auto& [path, entry] : entries)
        if (entry.extension == "scene" && (path == wanted || path.substr(path.rfind('/') + 1) == wanted))
            return &entry.file;
    for (const AssetStore* other : others)
        if (const AssetFile* scene = other->FindScene(name))
            return scene;
    return nullptr;
}
