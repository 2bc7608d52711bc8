#pragma once

#include "core/events/EventDispatcher.h"
#include "engine/records/FetchableResource.h"
#include "platform/base/Ptr.h"

#include <vector>

// Fetches many files and tells how it goes.
class BatchFetcher final : public Kavrin::Util::EventManagement::EventDispatcher {
    using EventManager = Kavrin::Util::EventManagement::EventManager;

public:
    using Resource = Kavrin::Util::Download::IFetchableResource;
    using Resources = std::vector<Ptr<Resource>>;

    enum class Status { NotStarted = 0, Fetching = 1, Failed = 2, FinishedSuccessfully = 3 };

    struct Events {
        struct ResourceProcessedArgs : EventArgs {
            using EventArgs::EventArgs;

            Ptr<BatchFetcher::Resource> Resource;
            int FetchedCount = 0;
            int FailedCount = 0;
            int RequestedCount = 0;
        };
        struct FinishedArgs : EventArgs {
            using EventArgs::EventArgs;

            Resources FetchedResources;
            Resources FailedResources;
            Resources RequestedResources;
        };

        inline static const EventType ResourceFetchingSucceeded = EventManager::CreateEventType();
        inline static const EventType ResourceFetchingFailed = EventManager::CreateEventType();
        inline static const EventType BatchFinishedSuccessfully = EventManager::CreateEventType();
        inline static const EventType BatchFailed = EventManager::CreateEventType();
    };

    explicit BatchFetcher(Resources requestedResources) : requestedResources(std::move(requestedResources)) {}

    // All of them, also those that an earlier run has fetched. Nothing happens while one runs.
    void Fetch();
    bool IsEverythingCached() const;

    Status FetchingStatus() const { return fetchingStatus; }
    const Resources& RequestedResources() const { return requestedResources; }
    int RequestedResourcesCount() const { return int(requestedResources.size()); }
    float FetchedResourcesCount() const { return float(fetchedResources.size()); }
    std::int64_t TotalDownloadedBytes() const;
    float TimeSpentFetching() const { return timeSpentFetching; } // in all runs

private:
    void Take(const Ptr<Resource>& resource, bool isFetched);
    void FinishIfAllAreThere();

    const Resources requestedResources;
    Resources fetchedResources;
    Resources failedResources;
    Status fetchingStatus = Status::NotStarted;
    double startTime = 0;
    float timeSpentFetching = 0;
};
