/*
 * Adds a set of the objects now in use to SimplePool: Fetch enters an object and Release strikes
 * it out. Objects made in advance enter the set only when fetched.
 */
#pragma once

#include "core/pools/SimplePool.h"
#include "platform/base/HashSet.h"

namespace Kavrin::Util::BaseLib {

// Knows which objects are out, and takes no others back.
template <class ObjectType>
class TrackingPool : public SimplePool<ObjectType> {
public:
    using SimplePool<ObjectType>::SimplePool;

    ObjectType Fetch() override {
        ObjectType item = SimplePool<ObjectType>::Fetch();
        activeItems.Add(item);
        return item;
    }
    void Release(ObjectType itemToStore) override {
        // Checks and strikes out in one step, so an object returned twice throws before it could
        // stand in the free list twice.
        if (!activeItems.Remove(itemToStore))
            throw ArgumentException("Returned object not created by pool");
        SimplePool<ObjectType>::Release(std::move(itemToStore));
    }
    void ReleaseAll() {
        for (const ObjectType& item : activeItems)
            Release(item);
    }

    const HashSet<ObjectType>& ActiveItems() const { return activeItems; }

private:
    HashSet<ObjectType> activeItems;
};

} // namespace Kavrin::Util::BaseLib
