#pragma once

#include "core/pools/BasePool.h"

namespace Kavrin::Util::BaseLib {

// Tells when an object leaves it or comes back, but not of those made in advance.
template <class ObjectType>
class SimplePool : public BasePool<ObjectType> {
public:
    using Handler = std::function<void(const ObjectType&)>;

    explicit SimplePool(std::function<ObjectType()> factoryFunction, int initialCapacity = 0,
                        Handler releaseHandler = nullptr, Handler fetchHandler = nullptr)
        : BasePool<ObjectType>(std::move(factoryFunction), initialCapacity), OnRelease(std::move(releaseHandler)),
          OnFetch(std::move(fetchHandler)) {}

    Handler OnRelease; // The object is back in the pool already.
    Handler OnFetch;

    ObjectType Fetch() override {
        ObjectType item = BasePool<ObjectType>::Fetch();
        if (OnFetch)
            OnFetch(item);
        return item;
    }
    void Release(ObjectType itemToStore) override {
        BasePool<ObjectType>::Release(itemToStore);
        if (OnRelease)
            OnRelease(itemToStore);
    }
};

} // namespace Kavrin::Util::BaseLib
