#pragma once

#include "engine/singletons/GenericBehaviourSingleton.h"
#include "platform/assets/AssetBundle.h"
#include "platform/net/WebRequest.h"
#include "platform/render/Texture.h"

#include <deque>

// Downloads whole files while the game goes on, so many at a time; the others wait. Several requests for one address are
// one download. What is kept on the disk isn't downloaded again. Main thread only.
class DownloadManager final : public Kavrin::Util::Singleton::GenericBehaviourSingleton<DownloadManager> {
public:
    enum class DownloadStatus { Success, Stopped, Failed };
    // The request is there after a success only.
    using DownloadHandler = Callback<void(DownloadStatus status, const Ptr<WebRequest>& request)>;
    // Nullptr without an answer.
    using BytesHandler = Callback<void(const std::vector<std::uint8_t>* bytes)>;

    // Nothing turns it off.
    inline static bool UseCache = true;

    int MaxParallelDownloads() const { return maxParallelDownloads; }
    void SetMaxParallelDownloads(int value);

    // A longer answer than that counts as failed.
    void AddRequest(const std::string& url, DownloadHandler handler, std::size_t mostBytes = WebRequest::MostOfFile);
    // Nobody hears of its result any more. A download that is under way still ends.
    void RemoveRequest(const std::string& url);
    // 0 to 1; 0 while it waits, none for what nobody asked for.
    std::optional<float> GetProgress(const std::string& url) const;

    // The file of this version, from the disk within the call when it is there. With a cache path it is kept there.
    void LoadFromCacheOrDownload(const std::string& url, BytesHandler callback, int version = 0,
                                 const std::string& cachePath = {}, std::size_t mostBytes = WebRequest::MostOfFile);
    void DownloadOnly(const std::string& url, BytesHandler callback);
    // "{0}" in the address stands for the version.
    void LoadFromCacheOrDownloadAndDeleteOldVersions(const std::string& urlPattern, BytesHandler callback, int version,
                                                     const std::string& cachePath = {});

    // As a texture that bears its address as its name and belongs to the caller. None without one; what is no picture
    // isn't kept.
    using TextureHandler = Callback<void(const Ref<Texture>& texture)>;
    void LoadFromCacheOrDownloadTexture(const std::string& url, TextureHandler callback, int version = 0,
                                        const std::string& cachePath = {});
    void LoadFromCacheOrDownloadTextureAndDeleteOldVersions(const std::string& urlPattern, TextureHandler callback,
                                                            int version, const std::string& cachePath = {});

    // As a bundle that bears its address as its name. None without one.
    using BundleHandler = Callback<void(const Ref<AssetBundle>& bundle)>;
    void LoadFromCacheOrDownloadBundle(const std::string& url, BundleHandler callback, int version,
                                       const std::string& cachePath = {});

    // Only keep it.
    using StatusHandler = Callback<void(DownloadStatus status)>;
    void CacheFile(const std::string& url, StatusHandler callback, int version);
    void CacheFileAndDeleteOldVersions(const std::string& urlPattern, int version, StatusHandler callback);
    void CacheBundle(const std::string& urlPattern, int version, StatusHandler callback) {
        CacheFileAndDeleteOldVersions(urlPattern, version, std::move(callback));
    }
    static bool IsBundleCached(const std::string& url, int version);

    static std::optional<std::vector<std::uint8_t>> GetFileBinaryFromCache(const std::string& url, int version,
                                                                           const std::string& cachePath = {});
    static bool WriteFileBinaryToCache(const std::string& url, int version, const std::string& cachePath,
                                       const std::vector<std::uint8_t>& bytes);
    // Deletes the kept files of older versions. Usable from every thread.
    static void DeleteOldVersions(const std::string& urlPattern, int currentVersion);
    // The folders of all versions that were ever kept.
    static std::vector<std::string> GetAllAssetBundleDirectories(const std::string& urlPattern);

    // Deletes all that was kept of versions below this one, folders too.
    static void DeleteEntireVersion(const std::string& urlPattern, int minimumVersion);

    // None when they are no picture.
    static Ref<Texture> CreateTextureFromBytes(std::span<const std::uint8_t> bytes, const std::string& name);

    // In place of an address, for pictures that only the device has.
    static std::string GetMemoryImagePath(const std::string& id) { return "memory-KAV-" + id; }
    static bool IsUrlImagePresentInMemory(const std::string& address);

private:
    struct Request {
        std::string url;
        std::size_t mostBytes;
        std::vector<DownloadHandler> handlers; // one that came twice is called twice
        Ptr<WebRequest> www;                   // while it is under way
    };

    static void DeleteFromCache(const std::string& url, int version, const std::string& cachePath);

    Ptr<Request> Find(const std::string& url) const;
    void StartWorkers();
    Routine Work();
    void HandleEvent(Request& request, DownloadStatus status, const Ptr<WebRequest>& www) const;

    std::deque<Ptr<Request>> requestQueue;
    std::vector<Ptr<Request>> activeRequests;
    int activeDownloadsCount = 0;
    int maxParallelDownloads = 10;

    REFLECTED(DownloadManager);
};
