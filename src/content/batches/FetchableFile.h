#pragma once

#include "content/bundles/AssetBundleManager.h"
#include "content/downloads/ThreadedDownloadManager.h"
#include "engine/records/FetchableResource.h"

// What bundles and raw files of the content network have in common: they come with the game, are patched from an older
// version, or are downloaded whole.
class FetchableFile {
public:
    using FetchStatus = Kavrin::Util::Download::FetchStatus;
    using Done = Callback<void(FetchStatus status)>;

    virtual ~FetchableFile() = default;

    // Of a download; a patch is always checked.
    bool EnableCRCCheck = false;

protected:
    struct Rules {
        std::string urlPattern; // "{0}" stands for the version
        bool isEmbedded;
        bool isPatchingEnabled;
        bool isUnpacked; // when the network has it packed
        const std::vector<CDNManifest::Data>& (*list)(const CDNManifest& manifest);
    };

    // The callback gets how it came, or that it failed, maybe at once.
    void FetchFile(const std::string& name, const Rules& rules, Done done);

    std::int64_t downloadedBytes = 0;

private:
    void DownloadWhole(const CDNManifest::Data& entry, const Rules& rules, Done done);
    void DownloadPatch(const CDNManifest::Data& entry, const Rules& rules, int oldVersion, Done done);
    // False when the result isn't what it should be.
    static bool ApplyPatch(const std::vector<std::uint8_t>& patch, const std::filesystem::path& from,
                           const std::filesystem::path& to, int crc);

    Lifetime lifetime;

public:
    const Lifetime& GetLifetime() const { return lifetime; }
};

class FetchableAssetBundle final : public Kavrin::Util::Download::FetchableResource<Ptr<AssetBundleWrapper>>,
                                   public FetchableFile {
public:
    explicit FetchableAssetBundle(std::string name) : name(std::move(name)) {}

    std::string Name() const override { return name; }
    void Fetch(Handler successCallback, Handler errorCallback) override;
    bool IsCached() const override { return AssetBundleManager::Paths::IsCachedOrEmbedded(name); }
    std::int64_t DownloadedBytes() const override { return FetchableFile::downloadedBytes; }

protected:
    Ptr<AssetBundleWrapper> LoadImpl() override { return AssetBundleManager::GetBundle(name, false); }

private:
    const std::string name;
};

class FetchableRawFile final : public Kavrin::Util::Download::IFetchableResource, public FetchableFile {
public:
    explicit FetchableRawFile(std::string path) : name(std::move(path)) {}

    std::string Name() const override { return name; }
    void Fetch(Handler successCallback, Handler errorCallback) override;
    bool IsCached() const override { return AssetBundleManager::RawPaths::IsCachedOrEmbedded(name); }
    std::int64_t DownloadedBytes() const override { return FetchableFile::downloadedBytes; }
    FetchStatus Status() const override { return status; }

private:
    const std::string name;
    FetchStatus status = FetchStatus::NotStarted;
};
