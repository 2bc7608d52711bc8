/*
 * Loads a set of addresses through DownloadManager and dispatches one event when the last has
 * answered. Each context has a set of addresses still missing; the answer that empties it calls
 * Finish.
 */
#include "content/downloads/ResourceFetcher.h"

#include "analytics/tracking/TXAnalytics.h"
#include "content/downloads/DownloadManager.h"
#include "platform/base/Clock.h"

static void Track(const char* type, const void* context) {
    TXAnalytics::ResourcePrefetching(type, Clock::SinceStart() * 1000, int(std::hash<const void*>()(context)));
}

void ResourceFetcher::RequestResources(const std::set<std::string>& urls, const void* context) {
    if (!resourcesForDownloading.try_emplace(context, urls).second)
        return;
    Track("start", context);
    // Files on the disk answer within this loop, so the whole set is stored before it starts.
    for (const std::string& url : urls)
        DownloadManager::Instance().LoadFromCacheOrDownload(
            url, Bind(this, [this, url, context](const std::vector<std::uint8_t>*) {
                const auto request = resourcesForDownloading.find(context);
                if (request != resourcesForDownloading.end() && request->second.erase(url) && request->second.empty())
                    Finish(context);
            }));
    // Without addresses no answer would ever come.
    if (urls.empty())
        Finish(context);
}

void ResourceFetcher::Finish(const void* context) {
    // Erased before the event, so a listener may ask again with the same context.
    resourcesForDownloading.erase(context);
    Track("end", context);
    ResourcesFetchedEventArgs args(this);
    args.context = context;
    Dispatch(ResourcesFetched, args);
}
