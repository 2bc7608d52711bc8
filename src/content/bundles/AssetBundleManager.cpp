/*
 * Works out where a bundle or raw file lies and keeps the wrappers of the bundles asked for.
 * Compressed bundles are first unpacked from the package into a folder of their own; the others
 * are read from the package or the download cache. Two versions are in play: the configuration's
 * embedded version names places in the package and among the unpacked bundles, while the one in
 * VersionSettings goes into addresses and the cache. PathRules holds what bundles and raw files
 * share, and asks Paths or RawPaths for what differs.
 */
#include "content/bundles/AssetBundleManager.h"

#include "content/cache/NCache.h"
#include "core/logger/NLog.h"
#include "engine/startup/NApplication.h"
#include "platform/assets/Gzip.h"
#include "platform/assets/ZipArchive.h"
#include "platform/base/Format.h"
#include "platform/base/Text.h"
#include "settings/application/VersionSettings.h"

#include <fstream>

namespace fs = std::filesystem;
using Kavrin::Util::EngineLib::NApplication;
using Kavrin::Util::EngineLib::NResources;
using Kavrin::Util::EngineLib::PlatformInfo;

namespace {

using Bytes = std::vector<std::uint8_t>;

RuntimePlatform OwnPlatform() { return PlatformTypeExtensions::ToEnginePlatform(PlatformInfo::ActivePlatformType); }
std::string EmbeddedVersion() { return std::to_string(AssetBundleConfiguration::I()->EmbeddedVersion()); }

std::optional<Bytes> ReadFromPackage(const ZipArchive& package, const std::string& path) {
    // Callers give paths relative to the package's "assets/" folder.
    const std::optional<int> entry = package.Find("assets/" + path);
    return entry ? std::optional(package.Read(*entry, std::size_t(std::numeric_limits<int>::max()))) : std::nullopt;
}

// Returns the checksum.
int Unpack(const Bytes& packed, const fs::path& target) {
    // What the reader hasn't taken yet. Each request gets at most what is left, so 0 bytes tell it
    // that the input has ended.
    std::span<const std::uint8_t> rest = packed;
    GzipReader reader([&rest](std::span<std::uint8_t> piece) {
        const std::size_t size = std::min(piece.size(), rest.size());
        std::copy_n(rest.begin(), size, piece.begin());
        rest = rest.subspan(size);
        return size;
    });
    std::ofstream file(target, std::ios::binary);
    Crc32 sum;
    Bytes buffer(1'000'000);
    // Works in pieces of up to 1,000,000 bytes. The checksum is of the unpacked bytes, as is the
    // manifest's.
    while (const std::size_t size = reader.Read(buffer)) {
        sum.Add(std::span(buffer).first(size));
        file.write(reinterpret_cast<const char*>(buffer.data()), std::streamsize(size));
    }
    // Closing writes out what is still buffered, so the check below also catches a failure of the
    // last write.
    file.close();
    if (!file)
        throw IOException("Can't write " + target.string());
    return sum.Value();
}

void DeleteOtherVersions(const fs::path& store) {
    if (!fs::exists(store))
        return;
    // With embedded version 7 the folder "6" goes and "7" stays. Loose files aren't touched.
    for (const fs::directory_entry& entry : fs::directory_iterator(store))
        if (entry.is_directory() && entry.path().filename() != EmbeddedVersion())
            fs::remove_all(entry.path());
}

// The manifest tells of the version that the servers want: of the package's own bundles only when they are the same.
bool IsDamaged(const std::string& name, int sum) {
    const AssetBundleConfiguration& configuration = *AssetBundleConfiguration::I();
    // Without a manifest of the same version there is nothing to compare with, and the bundle
    // counts as undamaged. So does one that the manifest doesn't list.
    if (!configuration.Manifest || configuration.EmbeddedVersion() != VersionSettings::Instance().AssetBundlesVersion())
        return false;
    const CDNManifest::Data* known = CDNManifest::Find(configuration.Manifest->BundleData, name);
    return known && known->CRC != sum;
}

} // namespace

void AssetBundleManager::Initialize() {
    if (initialized)
        return;
    UnpackedCompressedBundlesIfNeeded();
    // Set after the unpacking, so that when it throws, the next call tries again.
    initialized = true;
}

// Runs while the initialized flag is still false. It must not call SimulationMode, IsEmbedded or
// anything else that leads back to Initialize, or the calls would never end.
void AssetBundleManager::UnpackedCompressedBundlesIfNeeded() {
    const ZipArchive package(NApplication::DataPath());
    DeleteOtherVersions(GetCachedBundleRootPath());
    for (const AssetBundleConfiguration::Config& bundle : AssetBundleConfiguration::I()->AssetBundleConfigs()) {
        const fs::path target = GetCachedBundlePath(bundle.Name);
        // A file gets its final name only when it is complete, so its existence is enough to skip
        // it.
        if (!bundle.IsCompressedOnAndroid || fs::exists(target))
            continue;
        const auto packed = ReadFromPackage(package, Paths::GetEmbdeddedPathRelativeToStreamingAssets(bundle.Name));
        if (!packed)
            continue;
        fs::create_directories(target.parent_path());
        // An interrupted start leaves only the ".tmp" file, which the next one overwrites. The
        // rename comes after the checksum test; a damaged bundle leaves no target and is tried
        // again at the next start.
        const fs::path unfinished = target.string() + ".tmp";
        if (IsDamaged(bundle.Name, Unpack(*packed, unfinished)))
            fs::remove(unfinished);
        else
            fs::rename(unfinished, target);
    }
}

bool AssetBundleManager::SimulationMode() {
    Initialize();
    return simulationMode;
}

void AssetBundleManager::SetSimulationMode(bool value) {
    if (value == simulationMode)
        return;
    // A wrapper keeps the path that it was made with, and that path depends on the mode, so the
    // old wrappers have to go before the switch.
    UnloadAllLoadedBundles();
    simulationMode = value;
}

std::map<std::string, Ptr<AssetBundleWrapper>>& AssetBundleManager::AssetBundles() {
    // Never deleted, so the map is still there while other static objects are destroyed at exit.
    static auto& assetBundles = *new std::map<std::string, Ptr<AssetBundleWrapper>>;
    return assetBundles;
}

Ptr<AssetBundleWrapper> AssetBundleManager::GetBundle(const std::string& name, bool doNotLoad) {
    Initialize();
    const auto known = AssetBundles().find(name);
    if (known != AssetBundles().end())
        return known->second;
    if (doNotLoad)
        return nullptr;
    // The wrapper is made before the map gets its entry, so a constructor that throws leaves no
    // empty entry behind.
    return AssetBundles()[name] = MakePtr<AssetBundleWrapper>(name, GetAssetBundlePath(name));
}

void AssetBundleManager::UnloadAllLoadedBundles() {
    for (const auto& [name, bundle] : AssetBundles())
        bundle->Unload();
    AssetBundles().clear();
}

std::string AssetBundleManager::GetAssetBundlePath(const std::string& name) {
    // In this mode a wrapper reports success before it would use its path, so an empty one will
    // do.
    if (SimulationMode())
        return {};
    // Has to come before the question whether it is embedded: a compressed bundle lies in the
    // package too, but is loaded from its unpacked copy.
    if (Paths::IsCompressed(name))
        return GetCachedBundlePath(name);
    return Paths::IsEmbedded(name) ? Paths::GetEmbeddedPath(name) : Paths::GetLocalPathForRemoteBundle(name);
}

std::string AssetBundleManager::GetRawFilePath(const std::string& path) {
    if (SimulationMode())
        return "Source/Raw/" + RawPaths::GetPlatformName(OwnPlatform()) + "/" + path;
    return RawPaths::IsEmbedded(path) ? RawPaths::GetEmbeddedPath(path) : RawPaths::GetLocalPathForRemoteBundle(path);
}

std::optional<Bytes> AssetBundleManager::LoadRawFile(const std::string& path) {
    if (!RawPaths::IsEmbedded(path))
        return AssetFile{.path = "", .file = GetRawFilePath(path), .pack = nullptr}.ReadBytes();
    return StreamingAssetsUtil::LoadFile(RawPaths::GetEmbeddedPathRelativeToStreamingAssets(path));
}

std::string AssetBundleManager::GetCachedBundleRootPath() {
    return NApplication::PersistentDataPath() / "DecompressedAssetBundles/";
}

std::string AssetBundleManager::GetCachedBundlePath(const std::string& name) {
    // For "shop" and version 7 this ends in "DecompressedAssetBundles/7/shop/7". The version comes
    // first because DeleteOtherVersions goes by the folders directly below the root.
    return GetCachedBundleRootPath() + EmbeddedVersion() + "/" + name + "/" + EmbeddedVersion();
}

std::optional<Bytes> StreamingAssetsUtil::LoadFile(const std::string& path) {
    return ReadFromPackage(ZipArchive(NApplication::DataPath()), path);
}

std::string AssetBundleManager::Paths::GetEmbdeddedPathRelativeToStreamingAssets(const std::string& name) {
    return "AssetBundles/" + EmbeddedVersion() + "/" + name;
}

std::string AssetBundleManager::RawPaths::GetEmbeddedPathRelativeToStreamingAssets(const std::string& path) {
    return "RawFiles/" + EmbeddedVersion() + "/" + path;
}

std::string AssetBundleManager::Paths::GetVersionedUrl(const std::string& name) {
    // The placeholder stays in the result; GetUrl or GetManifestUrl puts the version there.
    return AssetBundleConfiguration::I()->CDNAddress() + "AssetBundles/{0}/" + GetPlatformName(OwnPlatform()) + "/" + name;
}

std::string AssetBundleManager::RawPaths::GetVersionedUrl(const std::string& path) {
    return AssetBundleConfiguration::I()->CDNAddress() + "AssetBundles/{0}/" + GetPlatformName(OwnPlatform()) + "/Raw/" +
           path;
}

std::string AssetBundleManager::Paths::GetManifestUrl(int version) {
    // The manifest lies beside the bundles: version 12 on Android gives
    // "AssetBundles/12/Android/manifest.json" after the address.
    return ReplaceAll(GetVersionedUrl("manifest.json"), "{0}", std::to_string(version));
}

bool AssetBundleManager::Paths::IsCompressed(const std::string& name) {
    const auto& configs = AssetBundleConfiguration::I()->AssetBundleConfigurations();
    const auto config = configs.find(name);
    // A bundle that the configuration doesn't know counts as not compressed.
    return config != configs.end() && config->second.IsCompressedOnAndroid;
}

static std::string PlatformFolder(RuntimePlatform platform, const char* windows, const char* mac) {
    switch (platform) {
    case RuntimePlatform::Android:
        return "Android";
    case RuntimePlatform::IPhonePlayer:
        return "iOS";
    case RuntimePlatform::WindowsPlayer:
    case RuntimePlatform::WindowsEditor:
    // Linux uses the same folder as Windows.
    case RuntimePlatform::LinuxPlayer:
        return windows;
    case RuntimePlatform::MacEditor:
        return mac;
    default:
        throw ArgumentException("Invalid runtime platform " + ToInvariantText(platform));
    }
}

std::string AssetBundleManager::Paths::GetPlatformName(RuntimePlatform platform) {
    // The desktop folders of bundles and raw files have different names; those for Android and iOS
    // are the same.
    return PlatformFolder(platform, "DesktopWindows", "DesktopMacUniversal");
}

std::string AssetBundleManager::RawPaths::GetPlatformName(RuntimePlatform platform) {
    return PlatformFolder(platform, "DesktopWindows64", "DesktopMac");
}

// Where one lies in the package.
static std::string InPackage(AssetBundleManager::Paths, const std::string& name) {
    return AssetBundleManager::Paths::GetEmbdeddedPathRelativeToStreamingAssets(name);
}
static std::string InPackage(AssetBundleManager::RawPaths, const std::string& path) {
    return AssetBundleManager::RawPaths::GetEmbeddedPathRelativeToStreamingAssets(path);
}

template <class Own>
std::string AssetBundleManager::PathRules<Own>::GetEmbeddedPath(const std::string& name) {
    // Own() carries no data; its type chooses the InPackage overload for bundles or raw files.
    return NApplication::StreamingAssetsPath() / InPackage(Own(), name);
}

template <class Own>
bool AssetBundleManager::PathRules<Own>::IsEmbedded(const std::string& name) {
    // Asking for the mode also makes sure that Initialize has run.
    if (SimulationMode())
        return true;
    const std::string path = InPackage(Own(), name);
    if constexpr (std::is_same_v<Own, RawPaths>)
        NLog::Logger().Info(path, "AssetBundleManager");
    return NResources::Instance().StreamingAssetsContainFile(path);
}

template <class Own>
std::string AssetBundleManager::PathRules<Own>::GetUrl(const std::string& name) {
    return ReplaceAll(Own::GetVersionedUrl(name), "{0}", std::to_string(VersionSettings::Instance().AssetBundlesVersion()));
}

template <class Own>
bool AssetBundleManager::PathRules<Own>::IsInCache(const std::string& name) {
    // The version is part of the address and is passed besides, so a new version doesn't find the
    // files of the old one.
    return NCache::IsCachedURL(GetUrl(name), VersionSettings::Instance().AssetBundlesVersion());
}

template <class Own>
std::string AssetBundleManager::PathRules<Own>::GetLocalPathForRemoteBundle(const std::string& name) {
    const auto path = NCache::UrlToAbsoluteCachePath(GetUrl(name), VersionSettings::Instance().AssetBundlesVersion());
    // Empty when the cache has no path to give for the address.
    return path ? path->string() : "";
}

// The templates' bodies are in this source file, so other files can link only to the kinds made
// here. Another kind of PathRules needs its own line.
template struct AssetBundleManager::PathRules<AssetBundleManager::Paths>;
template struct AssetBundleManager::PathRules<AssetBundleManager::RawPaths>;
