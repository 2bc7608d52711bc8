#include "content/batches/AssetBundlesZu.h"

#include "content/batches/FetchableFile.h"

static Ptr<BatchFetcher> MakeFetcher(bool isEmbedded) {
    const AssetBundleConfiguration& configuration = *AssetBundleConfiguration::I();
    BatchFetcher::Resources resources;
    for (const auto& bundle : configuration.AssetBundleConfigs())
        if (bundle.IsEmbedded == isEmbedded)
            resources.push_back(MakePtr<FetchableAssetBundle>(bundle.Name));
    for (const auto& file : configuration.RawFilesConfig())
        if (file.IsEmbedded == isEmbedded)
            resources.push_back(MakePtr<FetchableRawFile>(file.Path));
    return MakePtr<BatchFetcher>(std::move(resources));
}

AssetBundlesZu::AssetBundlesZu() : fetcherFirstRun(MakeFetcher(true)), fetcherNonFirstRun(MakeFetcher(false)) {}

bool AssetBundlesZu::StartIfNotEverythingIsDownloaded(BatchFetcher& fetcher) {
    if (fetcher.IsEverythingCached())
        return true;
    if (fetcher.FetchingStatus() == BatchFetcher::Status::NotStarted)
        fetcher.Fetch();
    return false;
}

bool AssetBundlesZu::IsEverythingReady() const {
    return AssetBundleManager::SimulationMode() ||
           (fetcherFirstRun->IsEverythingCached() && fetcherNonFirstRun->IsEverythingCached());
}

void AssetBundlesZu::UpdateCRCFlag(bool enabled) {
    for (const auto& resource : fetcherFirstRun->RequestedResources())
        if (const auto bundle = resource.As<FetchableAssetBundle>())
            bundle->EnableCRCCheck = enabled;
    for (const auto& resource : fetcherNonFirstRun->RequestedResources())
        if (const auto file = resource.As<FetchableRawFile>())
            file->EnableCRCCheck = enabled;
}
