#pragma once

#include "content/bundles/AssetBundleWrapper.h"
#include "engine/device/PlatformTypeExtensions.h"

// Where bundles and raw files are: in the package, unpacked from it, or downloaded. Main thread only.
class AssetBundleManager {
public:
    // Unpacks the compressed bundles of the package unless an earlier start has done so. The functions below do it first.
    static void Initialize();

    // Assets would load without bundles. The game never turns it on.
    static bool SimulationMode();
    static void SetSimulationMode(bool value);

    // One wrapper for each name, made at the first question; then none when it may not be made. Loads nothing.
    static Ptr<AssetBundleWrapper> GetBundle(const std::string& name, bool doNotLoad);
    static void LoadBundle(const std::string& name) { GetBundle(name, false)->LoadBundle(); }
    static void UnloadAllLoadedBundles();
    static std::map<std::string, Ptr<AssetBundleWrapper>>& AssetBundles();

    static std::string GetAssetBundlePath(const std::string& name);
    static std::string GetRawFilePath(const std::string& path);
    // None when the package lacks it; throws IOException when it has to be downloaded first.
    static std::optional<std::vector<std::uint8_t>> LoadRawFile(const std::string& path);

    // The folder of the unpacked bundles, and the place of one in it.
    static std::string GetCachedBundleRootPath();
    static std::string GetCachedBundlePath(const std::string& name);

    // The same rules for bundles, by name, and for raw files, by path.
    template <class Own>
    struct PathRules {
        static std::string GetEmbeddedPath(const std::string& name);
        // Whether it is in the package.
        static bool IsEmbedded(const std::string& name);
        static std::string GetUrl(const std::string& name);
        static bool IsInCache(const std::string& name);
        static bool IsCachedOrEmbedded(const std::string& name) { return IsInCache(name) || IsEmbedded(name); }
        static std::string GetLocalPathForRemoteBundle(const std::string& name);
    };
    struct Paths : PathRules<Paths> {
        static std::string GetEmbdeddedPathRelativeToStreamingAssets(const std::string& name);
        static std::string GetVersionedUrl(const std::string& name); // "{0}" stands for the version
        static std::string GetManifestUrl(int version);
        static bool IsCompressed(const std::string& name);
        static std::string GetPlatformName(RuntimePlatform platform);
    };
    struct RawPaths : PathRules<RawPaths> {
        static std::string GetEmbeddedPathRelativeToStreamingAssets(const std::string& path);
        static std::string GetVersionedUrl(const std::string& path);
        static std::string GetPlatformName(RuntimePlatform platform);
    };

private:
    static void UnpackedCompressedBundlesIfNeeded();

    inline static bool simulationMode = false;
    inline static bool initialized = false;
};

struct StreamingAssetsUtil {
    // A file of the application package; none when it is missing.
    static std::optional<std::vector<std::uint8_t>> LoadFile(const std::string& path);
};
