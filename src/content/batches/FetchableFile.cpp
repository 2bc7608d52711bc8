#include "content/batches/FetchableFile.h"

#include "content/cache/NCache.h"
#include "content/downloads/DownloadManager.h"
#include "content/patches/Delta.h"
#include "content/patches/Unpacking.h"
#include "core/logger/NLog.h"
#include "platform/assets/Gzip.h"
#include "platform/base/Exception.h"
#include "platform/base/Format.h"
#include "settings/application/VersionSettings.h"
#include "settings/modules/OptionalModulesSettings.h"

#include <fstream>

namespace fs = std::filesystem;

namespace {

int ServerVersion() {
    return VersionSettings::Instance().AssetBundlesVersion();
}

fs::path CachePath(const std::string& urlPattern, int version) {
    return NCache::UrlToAbsoluteCachePath(FormatInvariant(urlPattern, version), version).value();
}

bool IsOnDisk(const std::string& urlPattern, int version) {
    return NCache::IsCachedURL(FormatInvariant(urlPattern, version), version);
}

// The newest one that is on the disk and that a patch leads from.
const CDNManifest::Data::PatchVersion* FindPatch(const CDNManifest::Data& entry, const std::string& urlPattern) {
    const CDNManifest::Data::PatchVersion* newest = nullptr;
    for (const auto& patch : entry.AvailablePatchVersions)
        if ((!newest || patch.version > newest->version) && IsOnDisk(urlPattern, patch.version))
            newest = &patch;
    return newest;
}

std::int32_t ChecksumOf(const fs::path& path) {
    std::ifstream file(path, std::ios::binary);
    std::vector<std::uint8_t> buffer(65536);
    Crc32 crc;
    while (file) {
        file.read(reinterpret_cast<char*>(buffer.data()), std::streamsize(buffer.size()));
        crc.Add(std::span(buffer).first(std::size_t(file.gcount())));
    }
    return crc.Value();
}

} // namespace

void FetchableFile::FetchFile(const std::string& name, const Rules& rules, Done done) {
    if (rules.isEmbedded)
        return done(FetchStatus::FromDeviceStorage);
    const Ptr<CDNManifest>& manifest = AssetBundleConfiguration::I()->Manifest;
    const CDNManifest::Data* const entry = manifest ? CDNManifest::Find(rules.list(*manifest), name) : nullptr;
    if (!entry)
        throw KeyNotFoundException("The content network doesn't list " + name);
    const auto* const patch =
        rules.isPatchingEnabled && !IsOnDisk(rules.urlPattern, ServerVersion()) ? FindPatch(*entry, rules.urlPattern) : nullptr;
    if (patch && patch->version != ServerVersion())
        DownloadPatch(*entry, rules, patch->version, std::move(done));
    else
        DownloadWhole(*entry, rules, std::move(done));
}

void FetchableFile::DownloadWhole(const CDNManifest::Data& entry, const Rules& rules, Done done) {
    const bool isPacked = rules.isUnpacked && entry.ContentsType == CDNManifest::ContentsType::Deflate;
    ThreadedDownloadManager::Instance().Download(
        rules.urlPattern, ServerVersion(), 0,
        Bind(this,
             [this, done](const fs::path&, DownloadStatus status, std::int64_t bytes) {
                 downloadedBytes += bytes;
                 done(status == DownloadStatus::Success ? FetchStatus::DownloadedInFull : FetchStatus::Failed);
             }),
        isPacked ? DownloadHandlerType::Deflate : DownloadHandlerType::Default,
        ThreadedDownloadHandler::DefaultBufferSize, EnableCRCCheck, entry.CRC);
}

void FetchableFile::DownloadPatch(const CDNManifest::Data& entry, const Rules& rules, int oldVersion, Done done) {
    const int version = ServerVersion();
    const auto patch = std::find_if(entry.AvailablePatchVersions.begin(), entry.AvailablePatchVersions.end(),
                                    [&](const auto& one) { return one.version == oldVersion; });
    const bool isPacked = patch->type == CDNManifest::ContentsType::Deflate;
    const std::string url = FormatInvariant(rules.urlPattern, version) + "-" + std::to_string(oldVersion) + "-" +
                            std::to_string(version) + ".patch";
    DownloadManager::Instance().AddRequest(
        url, Bind(this, [=, this, entry = entry, rules = rules](DownloadManager::DownloadStatus status,
                                                                 const Ptr<WebRequest>& request) {
            if (status != DownloadManager::DownloadStatus::Success)
                return done(FetchStatus::Failed);
            const std::vector<std::uint8_t>& bytes = request->Bytes();
            downloadedBytes += std::int64_t(bytes.size());
            bool isPatched = false;
            try {
                isPatched = ApplyPatch(isPacked ? Unpack(bytes) : bytes, CachePath(rules.urlPattern, oldVersion),
                                       CachePath(rules.urlPattern, version), entry.CRC);
            } catch (...) {
                NLog::CurrentFatalError("A patch can't be applied: " + url);
            }
            if (isPatched)
                done(FetchStatus::Patched);
            else
                DownloadWhole(entry, rules, done);
        }));
}

bool FetchableFile::ApplyPatch(const std::vector<std::uint8_t>& patch, const fs::path& from, const fs::path& to, int crc) {
    const fs::path unfinished = to.string() + ThreadedDownloadHandler::TempExtension;
    struct Removal {
        const fs::path& path;
        ~Removal() {
            std::error_code ignored;
            fs::remove(path, ignored);
        }
    } removal{unfinished};
    fs::create_directories(to.parent_path());
    std::ifstream origin(from, std::ios::binary);
    Fossil::FossilFileWriter writer(unfinished);
    Fossil::Delta::ApplyToFile(origin, patch, writer);
    writer.FinalizeWrite();
    if (ChecksumOf(unfinished) != crc)
        return false;
    fs::rename(unfinished, to);
    return true;
}

void FetchableAssetBundle::Fetch(Handler successCallback, Handler errorCallback) {
    using Paths = AssetBundleManager::Paths;
    FetchFile(name,
              {.urlPattern = Paths::GetVersionedUrl(name),
               .isEmbedded = Paths::IsEmbedded(name),
               .isPatchingEnabled = OptionalModulesSettings::Instance().EnabledAssetBundlePatchingDefaultEnabled,
               .isUnpacked = true,
               .list = [](const CDNManifest& manifest) -> const std::vector<CDNManifest::Data>& {
                   return manifest.BundleData;
               }},
              Bind<FetchableAssetBundle>(this, [=, this](FetchStatus result) {
                  SetStatus(result);
                  (result == FetchStatus::Failed ? errorCallback : successCallback)(*this);
              }));
}

void FetchableRawFile::Fetch(Handler successCallback, Handler errorCallback) {
    using Paths = AssetBundleManager::RawPaths;
    FetchFile(name,
              {.urlPattern = Paths::GetVersionedUrl(name),
               .isEmbedded = Paths::IsEmbedded(name),
               .isPatchingEnabled = OptionalModulesSettings::Instance().EnabledAssetBundlePatchingRawEnabled,
               .isUnpacked = false,
               .list = [](const CDNManifest& manifest) -> const std::vector<CDNManifest::Data>& {
                   return manifest.RawData;
               }},
              Bind<FetchableRawFile>(this, [=, this](FetchStatus result) {
                  status = result;
                  (result == FetchStatus::Failed ? errorCallback : successCallback)(*this);
              }));
}
