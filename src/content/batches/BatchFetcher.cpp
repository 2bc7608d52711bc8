#include "content/batches/BatchFetcher.h"

#include "core/logger/NLog.h"
#include "platform/base/Clock.h"

void BatchFetcher::Fetch() {
    if (fetchingStatus == Status::Fetching)
        return;
    startTime = Clock::SinceStart();
    fetchedResources.clear();
    failedResources.clear();
    fetchingStatus = Status::Fetching;
    for (const Ptr<Resource>& resource : Resources(requestedResources)) {
        try {
            resource->Fetch(Bind(this, [this, resource](Resource&) { Take(resource, true); }),
                            Bind(this, [this, resource](Resource&) { Take(resource, false); }));
        } catch (...) {
            NLog::CurrentFatalError("Failed to fetch resource" + resource->Name());
            Take(resource, false);
        }
    }
    if (requestedResources.empty())
        FinishIfAllAreThere();
}

void BatchFetcher::Take(const Ptr<Resource>& resource, bool isFetched) {
    (isFetched ? fetchedResources : failedResources).push_back(resource);
    Events::ResourceProcessedArgs args(this);
    args.Resource = resource;
    args.FetchedCount = int(fetchedResources.size());
    args.FailedCount = int(failedResources.size());
    args.RequestedCount = RequestedResourcesCount();
    Dispatch(isFetched ? Events::ResourceFetchingSucceeded : Events::ResourceFetchingFailed, args);
    FinishIfAllAreThere();
}

void BatchFetcher::FinishIfAllAreThere() {
    if (fetchedResources.size() + failedResources.size() != requestedResources.size())
        return;
    timeSpentFetching += float(Clock::SinceStart() - startTime);
    fetchingStatus = failedResources.empty() ? Status::FinishedSuccessfully : Status::Failed;
    Events::FinishedArgs args(this);
    args.FetchedResources = fetchedResources;
    args.FailedResources = failedResources;
    args.RequestedResources = requestedResources;
    Dispatch(failedResources.empty() ? Events::BatchFinishedSuccessfully : Events::BatchFailed, args);
}

bool BatchFetcher::IsEverythingCached() const {
    return std::all_of(requestedResources.begin(), requestedResources.end(),
                       [](const Ptr<Resource>& resource) { return resource->IsCached(); });
}

std::int64_t BatchFetcher::TotalDownloadedBytes() const {
    std::int64_t bytes = 0;
    for (const Ptr<Resource>& resource : requestedResources)
        bytes += resource->DownloadedBytes();
    return bytes;
}
