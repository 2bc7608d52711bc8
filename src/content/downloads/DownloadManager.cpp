/*
 * Downloads run as coroutines that share one queue. AddRequest queues an address or joins its
 * handler to the request that is already there; StartWorkers starts workers up to the limit, and
 * each takes requests from the front until none is left. A request moves from requestQueue to
 * activeRequests and leaves that before its handlers are called. The methods that load from the
 * cache try the disk first, then add a request whose handler stores the answer; those for
 * textures, bundles and old versions wrap the callback once more.
 */
#include "content/downloads/DownloadManager.h"

#include "content/cache/NCache.h"
#include "core/logger/NLog.h"
#include "platform/base/Format.h"
#include "platform/base/Parse.h"
#include "platform/base/Text.h"

#include <filesystem>

namespace fs = std::filesystem;

namespace {

const NLogger& Logger() {
    // Never freed, so it can still be used while other statics are destroyed at exit.
    static const NLogger& logger = *new NLogger("DownloadManager");
    return logger;
}

// None for a folder that isn't named after a version.
std::optional<int> VersionOf(const fs::path& folder) {
    return TryParse<int>(folder.filename().string());
}

} // namespace

DESCRIBE(DownloadManager) {
    type.Base<GenericBehaviourSingletonBase>();
}

void DownloadManager::SetMaxParallelDownloads(int value) {
    if (value < 1)
        return Logger().FatalError("Max parallel download count cannot be < 1.");
    // A higher limit takes effect at once. After a lower one the running workers go on until the
    // queue is empty, as they don't look at it.
    maxParallelDownloads = value;
    StartWorkers();
}

// Compares addresses as text: two spellings of one address are two downloads, though they may
// share a file in the cache.
Ptr<DownloadManager::Request> DownloadManager::Find(const std::string& url) const {
    const auto isWanted = [&](const Ptr<Request>& request) { return request->url == url; };
    if (const auto found = std::ranges::find_if(activeRequests, isWanted); found != activeRequests.end())
        return *found;
    const auto found = std::ranges::find_if(requestQueue, isWanted);
    return found == requestQueue.end() ? nullptr : *found;
}

void DownloadManager::AddRequest(const std::string& url, DownloadHandler handler, std::size_t mostBytes) {
    // For an address already asked for only the handler is added; the limit of bytes stays that of
    // the first request.
    Ptr<Request> request = Find(url);
    const bool isNew = !request;
    if (isNew) {
        request = MakePtr<Request>(Request{.url = url, .mostBytes = mostBytes});
        requestQueue.push_back(request);
    }
    if (handler)
        request->handlers.push_back(std::move(handler));
    // Comes after the handler is added, so that a worker finds the request complete.
    if (isNew)
        StartWorkers();
}

void DownloadManager::StartWorkers() {
    // Starts no more workers than there are requests: with 3 waiting, 9 active and a limit of 10
    // it starts one. Counting in a variable of its own ends the loop whether or not a worker takes
    // its request within StartRoutine.
    for (std::size_t waiting = requestQueue.size(); waiting > 0 && activeDownloadsCount < maxParallelDownloads; --waiting) {
        ++activeDownloadsCount;
        StartRoutine(Work());
    }
}

Routine DownloadManager::Work() {
    while (!requestQueue.empty()) {
        // This pointer keeps the request alive after both lists have let go of it.
        const Ptr<Request> request = requestQueue.front();
        requestQueue.pop_front();
        activeRequests.push_back(request);
        request->www = WebRequest::Get(request->url, {}, request->mostBytes);
        co_yield request->www;

        // From here on the same address is a new download.
        std::erase(activeRequests, request);
        const WebRequest& www = *request->www;
        // A 404 or a 503 fails though the server answered; a status outside 400 to 599 counts as
        // success.
        const bool hasFailed = www.HasNetworkError() || (www.StatusCode() >= 400 && www.StatusCode() < 600);
        if (hasFailed)
            HandleEvent(*request, DownloadStatus::Failed, nullptr);
        else
            HandleEvent(*request, DownloadStatus::Success, request->www);
        // Lets go of the answer only now, because the handlers get a reference to this very
        // pointer.
        request->www = nullptr;
    }
    --activeDownloadsCount;
}

void DownloadManager::HandleEvent(Request& request, DownloadStatus status, const Ptr<WebRequest>& www) const {
    // The list is emptied before the first call, so a handler is called once for each time it was
    // added, even if one of them removes this request meanwhile.
    for (const DownloadHandler& handler : std::exchange(request.handlers, {})) {
        try {
            handler(status, www);
        } catch (...) {
            // What a handler throws ends here. Otherwise the handlers behind it would hear
            // nothing, and the worker would end without lowering activeDownloadsCount.
            Logger().CurrentFatalError("Error while handling the download of " + request.url);
        }
    }
}

void DownloadManager::RemoveRequest(const std::string& url) {
    const Ptr<Request> request = Find(url);
    if (!request)
        return;
    // A request under way isn't in the queue, so nothing is erased and its download goes on, but
    // without handlers. Whoever asks for the address before it ends joins that download.
    std::erase(requestQueue, request);
    HandleEvent(*request, DownloadStatus::Stopped, nullptr);
}

std::optional<float> DownloadManager::GetProgress(const std::string& url) const {
    const Ptr<Request> request = IsWhiteSpace(url) ? nullptr : Find(url);
    if (!request)
        return std::nullopt;
    return request->www ? request->www->Progress() : 0;
}

void DownloadManager::LoadFromCacheOrDownload(const std::string& url, BytesHandler callback, int version,
                                              const std::string& cachePath, std::size_t mostBytes) {
    if (IsWhiteSpace(url) && IsWhiteSpace(cachePath))
        return callback(nullptr);
    // The bytes belong to this call: the callback must copy what it needs later.
    if (const auto kept = GetFileBinaryFromCache(url, version, cachePath))
        return callback(&*kept);
    // Captures copies, since the arguments are gone when the answer comes. The file is written
    // before the callback, so the callback can already find it on the disk.
    AddRequest(url, Bind([=](DownloadStatus, const Ptr<WebRequest>& request) {
        if (request)
            WriteFileBinaryToCache(url, version, cachePath, request->Bytes());
        callback(request ? &request->Bytes() : nullptr);
    }), mostBytes);
}

void DownloadManager::DownloadOnly(const std::string& url, BytesHandler callback) {
    if (IsWhiteSpace(url))
        return callback(nullptr);
    AddRequest(url, Bind([=](DownloadStatus, const Ptr<WebRequest>& request) {
        callback(request ? &request->Bytes() : nullptr);
    }));
}

void DownloadManager::LoadFromCacheOrDownloadAndDeleteOldVersions(const std::string& urlPattern, BytesHandler callback,
                                                                  int version, const std::string& cachePath) {
    // Older versions go only once this one has arrived, from the disk or the network; after a
    // failure they stay. The pattern is captured rather than the finished address, because the
    // other versions' addresses are made from it.
    const auto finish = Bind([=](const std::vector<std::uint8_t>* bytes) {
        if (bytes)
            DeleteOldVersions(urlPattern, version);
        callback(bytes);
    });
    LoadFromCacheOrDownload(FormatInvariant(urlPattern, version), finish, version, cachePath);
}

void DownloadManager::LoadFromCacheOrDownloadTexture(const std::string& url, TextureHandler callback, int version,
                                                     const std::string& cachePath) {
    const auto finish = Bind([=](const std::vector<std::uint8_t>* bytes) {
        const Ref<Texture> texture = bytes ? CreateTextureFromBytes(*bytes, url) : nullptr;
        // The bytes were stored before anyone tried to decode them. Without deleting them, each
        // later call would read the same useless file instead of downloading it again.
        if (bytes && !texture)
            DeleteFromCache(url, version, cachePath);
        callback(texture);
    });
    LoadFromCacheOrDownload(url, finish, version, cachePath);
}

void DownloadManager::LoadFromCacheOrDownloadTextureAndDeleteOldVersions(const std::string& urlPattern,
                                                                         TextureHandler callback, int version,
                                                                         const std::string& cachePath) {
    // Runs after decoding, so bytes that are no picture don't cost the older versions.
    const auto finish = Bind([=](const Ref<Texture>& texture) {
        if (texture)
            DeleteOldVersions(urlPattern, version);
        callback(texture);
    });
    LoadFromCacheOrDownloadTexture(FormatInvariant(urlPattern, version), finish, version, cachePath);
}

void DownloadManager::LoadFromCacheOrDownloadBundle(const std::string& url, BundleHandler callback, int version,
                                                    const std::string& cachePath) {
    const auto finish = Bind([=](const std::vector<std::uint8_t>* bytes) {
        const Ref<AssetBundle> bundle = bytes ? AssetBundle::Load(*bytes, url) : nullptr;
        // As with textures, what doesn't load as a bundle is taken out of the cache again, so the
        // next call downloads it.
        if (bytes && !bundle)
            DeleteFromCache(url, version, cachePath);
        callback(bundle);
    });
    LoadFromCacheOrDownload(url, finish, version, cachePath);
}

void DownloadManager::CacheFile(const std::string& url, StatusHandler callback, int version) {
    // Looks on the disk whatever UseCache says. The status passed on below is that of the
    // download.
    if (NCache::IsCachedURL(url, version))
        return callback(DownloadStatus::Success);
    AddRequest(url, Bind([=](DownloadStatus status, const Ptr<WebRequest>& request) {
        if (request)
            WriteFileBinaryToCache(url, version, {}, request->Bytes());
        callback(status);
    }));
}

void DownloadManager::CacheFileAndDeleteOldVersions(const std::string& urlPattern, int version, StatusHandler callback) {
    const auto finish = Bind([=](DownloadStatus status) {
        if (status == DownloadStatus::Success)
            DeleteOldVersions(urlPattern, version);
        callback(status);
    });
    CacheFile(FormatInvariant(urlPattern, version), finish, version);
}

bool DownloadManager::IsBundleCached(const std::string& url, int version) { return NCache::IsCachedURL(url, version); }

std::optional<std::vector<std::uint8_t>> DownloadManager::GetFileBinaryFromCache(const std::string& url, int version,
                                                                                 const std::string& cachePath) {
    if (!UseCache)
        return std::nullopt;
    // A cache path replaces the address here: a file kept under the address isn't looked for. An
    // error of the disk gives none, which leads to a download.
    return IsWhiteSpace(cachePath) ? NCache::TryReadURL(url, version) : NCache::TryRead(cachePath);
}

bool DownloadManager::WriteFileBinaryToCache(const std::string& url, int version, const std::string& cachePath,
                                             const std::vector<std::uint8_t>& bytes) {
    // A file that exists isn't written again. When the one at the cache path is already there, the
    // place for the address is filled instead, unless that is taken too.
    if (!IsWhiteSpace(cachePath) && !NCache::IsCached(cachePath))
        return NCache::TryWrite(bytes, cachePath);
    return NCache::IsCachedURL(url, version) || NCache::TryWriteURL(bytes, url, version);
}

void DownloadManager::DeleteFromCache(const std::string& url, int version, const std::string& cachePath) {
    // Clears both places, since WriteFileBinaryToCache may have used either.
    if (!IsWhiteSpace(cachePath))
        NCache::TryDelete(cachePath);
    NCache::TryDeleteURL(url, version);
}

void DownloadManager::DeleteOldVersions(const std::string& urlPattern, int currentVersion) {
    for (const std::string& folder : GetAllAssetBundleDirectories(urlPattern))
        if (const auto version = VersionOf(folder); version && *version < currentVersion)
            NCache::TryDeleteURL(FormatInvariant(urlPattern, *version), *version);
}

void DownloadManager::DeleteEntireVersion(const std::string& urlPattern, int minimumVersion) {
    std::error_code error;
    // Removes the folder with everything in it, files of other addresses included. A folder that
    // can't be removed is passed over.
    for (const std::string& folder : GetAllAssetBundleDirectories(urlPattern))
        if (const auto version = VersionOf(folder); version && *version < minimumVersion)
            fs::remove_all(folder, error);
}

std::vector<std::string> DownloadManager::GetAllAssetBundleDirectories(const std::string& urlPattern) {
    constexpr int AnyVersion = 7239428;
    std::vector<std::string> folders;
    const auto path = NCache::UrlToAbsoluteCachePath(FormatInvariant(urlPattern, AnyVersion), AnyVersion);
    if (!path)
        return folders;
    const std::string all = path->string();
    const std::size_t parentEnd = all.rfind('/', all.find(std::to_string(AnyVersion)));
    std::error_code error;
    // With the error code a parent that doesn't exist gives no entries instead of throwing.
    for (const fs::directory_entry& entry : fs::directory_iterator(all.substr(0, parentEnd), error))
        if (entry.is_directory(error))
            folders.push_back(entry.path());
    return folders;
}

Ref<Texture> DownloadManager::CreateTextureFromBytes(std::span<const std::uint8_t> bytes, const std::string& name) {
    try {
        const Ref<Texture> texture = MakeObject<Texture>(Image::Decode(bytes), TextureOptions{.filter = TextureFilter::Bilinear});
        texture->SetName(name);
        // Only an IOException becomes nullptr; other exceptions reach the caller.
        return texture;
    } catch (const IOException& exception) {
        NLog::Logger().Error(name + ": " + exception.Message(), "DownloadManager");
        return nullptr;
    }
}

bool DownloadManager::IsUrlImagePresentInMemory(const std::string& address) {
    // The address itself serves as the path in the cache: "memory-KAV-7" is a file directly in the
    // cache folder.
    return UseCache && !IsWhiteSpace(address) && NCache::IsCached(address);
}
