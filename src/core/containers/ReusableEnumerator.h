#pragma once

#include "core/pools/SimplePool.h"
#include "platform/base/Ptr.h"

#include <iterator>

namespace Kavrin::Util::BaseLib {

// Base of walks that are worth keeping for the next time, since they hold memory of their own: over trees, level by
// level, for instance. A subclass adds a Reuse that takes what it walks over and calls this one.
template <class ElementType>
class ReusableEnumerator {
public:
    static constexpr int InvalidElementIndex = -1;

    virtual ~ReusableEnumerator() = default;

    void Reuse() {
        current = ElementType();
        Reset();
    }

    virtual bool MoveNext() {
        if (MoveNextImplementation())
            return true;
        next = InvalidElementIndex;
        return false;
    }
    // Stays the last element after the end.
    virtual const ElementType& Current() const { return current; }
    virtual void Reset() { ResetImplementation(); }

    void Dispose() {
        OnDispose();
        current = ElementType();
    }

protected:
    // Sets current, or returns false at the end.
    virtual bool MoveNextImplementation() = 0;
    virtual void ResetImplementation() {}
    // Lets go of what it walks over.
    virtual void OnDispose() = 0;

    ElementType current{};
    int next = 0;
};

template <class EnumeratorType>
struct EnumeratorFactory {
    static SimplePool<Ptr<EnumeratorType>>& Pool() {
        static auto& pool = *new SimplePool<Ptr<EnumeratorType>>([] { return MakePtr<EnumeratorType>(); });
        return pool;
    }
};

// One walk with an enumerator from the pool, which gets it back at the end of the loop:
//
//     for (UITransformNode* node : Enumeration<PostOrderEnumerator>(root))
template <class EnumeratorType>
class Enumeration {
public:
    template <class... Arguments>
    explicit Enumeration(Arguments&&... arguments) : enumerator(EnumeratorFactory<EnumeratorType>::Pool().Fetch()) {
        enumerator->Reuse(std::forward<Arguments>(arguments)...);
    }
    Enumeration(const Enumeration&) = delete;
    ~Enumeration() {
        enumerator->Dispose();
        EnumeratorFactory<EnumeratorType>::Pool().Release(std::move(enumerator));
    }

    class Iterator {
    public:
        decltype(auto) operator*() const { return enumerator->Current(); }
        Iterator& operator++() {
            hasCurrent = enumerator->MoveNext();
            return *this;
        }
        bool operator==(std::default_sentinel_t) const { return !hasCurrent; }

    private:
        friend class Enumeration;
        explicit Iterator(EnumeratorType* enumerator) : enumerator(enumerator), hasCurrent(enumerator->MoveNext()) {}

        EnumeratorType* enumerator;
        bool hasCurrent;
    };
    Iterator begin() const { return Iterator(enumerator.Get()); }
    std::default_sentinel_t end() const { return {}; }

private:
    Ptr<EnumeratorType> enumerator;
};

} // namespace Kavrin::Util::BaseLib
