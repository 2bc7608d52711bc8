#pragma once

#include "engine/singletons/GenericSingletonEventDispatcher.h"

#include <map>
#include <set>
#include <string>

// Gets pictures from the network before they are shown. Whoever asks tells who he is, and hears of it when all of them
// have answered, those that failed included.
class ResourceFetcher final : public Kavrin::Util::Singleton::GenericSingletonEventDispatcher<ResourceFetcher> {
public:
    inline static const EventType ResourcesFetched = Kavrin::Util::EventManagement::EventManager::CreateEventType();

    struct ResourcesFetchedEventArgs : EventArgs {
        using EventArgs::EventArgs;

        bool IsSameContext(const void* other) const { return context == other; }

        const void* context = nullptr;
    };

    // Nothing happens while an earlier request of the same one runs.
    void RequestResources(const std::set<std::string>& urls, const void* context);

private:
    void Finish(const void* context);

    std::map<const void*, std::set<std::string>> resourcesForDownloading; // what is still missing
};
