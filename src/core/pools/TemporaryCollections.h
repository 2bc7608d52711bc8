#pragma once

#include "core/pools/SimplePool.h"
#include "platform/base/HashSet.h"
#include "platform/base/Ptr.h"

#include <deque>
#include <unordered_map>
#include <vector>

// Collections that are needed for a moment keep their memory for the next who needs one. For the main thread.
//
//     const auto positions = TemporaryLists::Fetch<Vector2>();
//     positions->push_back(...);   // goes back at the end of the scope
namespace Kavrin::Util::BaseLib {

template <class CollectionType>
struct TemporaryCollectionsPool {
    static SimplePool<Ptr<CollectionType>>& Instance() {
        static auto& pool = *new SimplePool<Ptr<CollectionType>>([] { return MakePtr<CollectionType>(); }, 1);
        return pool;
    }
};

template <class CollectionType>
class TemporaryCollection {
public:
    TemporaryCollection() : collection(TemporaryCollectionsPool<CollectionType>::Instance().Fetch()) {}
    TemporaryCollection(TemporaryCollection&& other) noexcept : collection(std::exchange(other.collection, nullptr)) {}
    ~TemporaryCollection() { Release(); }

    CollectionType* operator->() const { return &*collection; }
    CollectionType& operator*() const { return *collection; }

    // Earlier than at the end of the scope.
    void Release() {
        if (!collection)
            return;
        if constexpr (requires { collection->clear(); })
            collection->clear();
        else
            collection->Clear();
        TemporaryCollectionsPool<CollectionType>::Instance().Release(std::exchange(collection, nullptr));
    }

private:
    Ptr<CollectionType> collection;
};

template <template <class...> class Collection>
struct TemporaryCollectionsOf {
    template <class... T>
    static TemporaryCollection<Collection<T...>> Fetch() {
        return {};
    }
    template <class CollectionType>
    static void Release(TemporaryCollection<CollectionType>& collection) {
        collection.Release();
    }
};

using TemporaryLists = TemporaryCollectionsOf<std::vector>;
using TemporaryDictionaries = TemporaryCollectionsOf<std::unordered_map>;
using TemporaryHashSets = TemporaryCollectionsOf<HashSet>;
using TemporaryQueues = TemporaryCollectionsOf<std::deque>;
using TemporaryStacks = TemporaryCollectionsOf<std::vector>;

} // namespace Kavrin::Util::BaseLib
