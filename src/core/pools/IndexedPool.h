/*
 * Adds a map from index to object on top of the free list of BasePool. Fetching by index takes a
 * free or new object once and then returns the same one until the index is released. Objects
 * fetched by index must go back by index, since returning the object itself leaves its map entry
 * in place.
 */
#pragma once

#include "core/pools/BasePool.h"

#include <map>

namespace Kavrin::Util::BaseLib {

// Gives each index an object of its own until the index is released.
template <class ObjectType>
class IndexedPool : public BasePool<ObjectType> {
public:
    using Handler = std::function<void(const ObjectType&, int)>;

    // The release handler also gets the objects made in advance, with the index -1.
    explicit IndexedPool(std::function<ObjectType()> factoryFunction, int initialCapacity = 0,
                         Handler releaseHandler = nullptr, Handler fetchHandler = nullptr)
        : BasePool<ObjectType>(std::move(factoryFunction), initialCapacity), OnRelease(std::move(releaseHandler)),
          OnFetch(std::move(fetchHandler)) {
        // The base constructor made these objects before OnRelease was set, so they are passed to
        // it now.
        if (OnRelease)
            this->ProcessPoolItems([this](const ObjectType& item) { OnRelease(item, -1); });
    }

    Handler OnRelease;
    Handler OnFetch;

    using BasePool<ObjectType>::Fetch;
    using BasePool<ObjectType>::Release;
    ObjectType Fetch(int index, bool shouldActivate = false) {
        const auto active = activeObjects.find(index);
        const bool isNew = active == activeObjects.end();
        const ObjectType item = isNew ? activeObjects.emplace(index, Fetch()).first->second : active->second;
        // An index that already has its object calls the handler again only when shouldActivate is
        // set.
        if (OnFetch && (isNew || shouldActivate))
            OnFetch(item, index);
        return item;
    }

    // An index without an object is fine.
    void Release(int index) {
        const auto active = activeObjects.find(index);
        if (active == activeObjects.end())
            return;
        // A copy, because erasing the entry destroys the one in the map.
        const ObjectType item = active->second;
        activeObjects.erase(active);
        // The object is free again before the handler runs, so the handler may already fetch it
        // for another index.
        BasePool<ObjectType>::Release(item);
        if (OnRelease)
            OnRelease(item, index);
    }
    void ReleaseAll() {
        // Starts from the first entry each time, as a handler may change the map and make an
        // iterator invalid.
        while (!activeObjects.empty())
            Release(activeObjects.begin()->first);
    }

    bool IsActive(int index) const { return activeObjects.contains(index); }
    const std::map<int, ObjectType>& ActiveObjects() const { return activeObjects; }

private:
    std::map<int, ObjectType> activeObjects;
};

} // namespace Kavrin::Util::BaseLib
