#include "content/batches/CdnManifestFetcher.h"

#include "content/batches/AssetBundlesZu.h"
#include "content/bundles/AssetBundleManager.h"
#include "content/downloads/DownloadManager.h"
#include "core/logger/NLog.h"
#include "settings/application/VersionSettings.h"

void CdnManifestFetcher::Fetch() {
    if (fetchStatus == Status::Started || IsDone())
        return;
    fetchStatus = Status::Started;
    if (AssetBundleManager::SimulationMode() || AssetBundleConfiguration::I()->EverythingIsEmbedded())
        return Finish();
    const std::string url =
        AssetBundleManager::Paths::GetManifestUrl(VersionSettings::Instance().AssetBundlesVersion());
    DownloadManager::Instance().AddRequest(
        url, Bind([](DownloadManager::DownloadStatus status, const Ptr<WebRequest>& request) {
            try {
                if (status == DownloadManager::DownloadStatus::Success) {
                    AssetBundleConfiguration::I()->Manifest = CDNManifest::Read(request->Text());
                    return Finish();
                }
            } catch (...) {
                NLog::CurrentFatalError("The content network's list can't be read", "CdnManifest");
            }
            ++tryCount;
            fetchStatus = Status::Failed;
        }));
}

void CdnManifestFetcher::Finish() {
    fetchStatus = Status::Complete;
    AssetBundlesZu::Instance().FetcherFirstRun().Fetch();
}
