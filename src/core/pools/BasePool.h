#pragma once

#include "core/logger/NLog.h"
#include "platform/base/Exception.h"

#include <algorithm>
#include <functional>
#include <limits>
#include <vector>

namespace Kavrin::Util::BaseLib {

// Keeps objects for reuse: hands out the one that came back last, or makes a new one. The type is whatever holds an
// object: a Ptr, a Ref, a pointer. Making an object ready for its next use is up to whoever returns or fetches it.
template <class ObjectType>
class BasePool {
public:
    explicit BasePool(std::function<ObjectType()> factoryFunction, int initialCapacity = 0)
        : factoryFunction(std::move(factoryFunction)) {
        if (!this->factoryFunction)
            throw ArgumentException("Factory function cannot be null");
        FillWithItems(initialCapacity);
    }
    BasePool(const BasePool&) = delete;
    virtual ~BasePool() = default;

    virtual ObjectType Fetch() {
        if (cachedItems.empty())
            return factoryFunction();
        ObjectType item = std::move(cachedItems.back());
        cachedItems.pop_back();
        return item;
    }
    // Each fetched object exactly once.
    virtual void Release(ObjectType itemToStore) {
        if (itemToStore == nullptr)
            throw ArgumentException("Item to return cannot be null.");
        cachedItems.push_back(std::move(itemToStore));
    }

    // Of the free objects.
    int Count() const { return int(cachedItems.size()); }
    // The last one comes out first.
    const std::vector<ObjectType>& CachedItems() const { return cachedItems; }

    void FillWithItems(int count) {
        for (int i = 0; i < count; ++i)
            cachedItems.push_back(factoryFunction());
    }
    // Drops them.
    void Clear() { cachedItems.clear(); }

    // For free objects, those that would come out last first. One that fails is reported, and the others follow. The
    // action may use the pool: it finds only the objects that are done.
    template <class Action>
    void ProcessPoolItems(Action&& action, int count = std::numeric_limits<int>::max()) {
        const auto first = cachedItems.end() - std::clamp(count, 0, Count());
        const std::vector<ObjectType> items(first, cachedItems.end());
        cachedItems.erase(first, cachedItems.end());
        for (const ObjectType& item : items) {
            try {
                action(item);
            } catch (...) {
                NLog::CurrentFatalError("");
            }
            cachedItems.push_back(item);
        }
    }

private:
    std::vector<ObjectType> cachedItems;
    std::function<ObjectType()> factoryFunction;
};

} // namespace Kavrin::Util::BaseLib
