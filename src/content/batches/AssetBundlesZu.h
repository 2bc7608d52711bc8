#pragma once

#include "content/batches/BatchFetcher.h"
#include "engine/singletons/GenericSingleton.h"

// Everything that the content network has for this build: what the first start needs, and the rest.
class AssetBundlesZu final : public Kavrin::Util::Singleton::GenericSingleton<AssetBundlesZu> {
public:
    AssetBundlesZu();

    BatchFetcher& FetcherFirstRun() { return *fetcherFirstRun; }
    BatchFetcher& FetcherNonFirstRun() { return *fetcherNonFirstRun; }

    // Whether all is there already; otherwise it begins.
    bool DownloadFirstRun() { return StartIfNotEverythingIsDownloaded(*fetcherFirstRun); }
    bool DownloadNonFirstRun() { return StartIfNotEverythingIsDownloaded(*fetcherNonFirstRun); }
    bool IsEverythingReady() const;
    // Of the first list's bundles and the second one's raw files.
    void UpdateCRCFlag(bool enabled);

private:
    static bool StartIfNotEverythingIsDownloaded(BatchFetcher& fetcher);

    Ptr<BatchFetcher> fetcherFirstRun;
    Ptr<BatchFetcher> fetcherNonFirstRun;
};
