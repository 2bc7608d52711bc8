#pragma once

#include "core/containers/Comparers.h"
#include "core/containers/StableSort.h"
#include "core/logger/NLog.h"
#include "core/pools/BasePool.h"
#include "platform/base/Ptr.h"

#include <cstddef>
#include <iterator>

namespace Kavrin::Util::BaseLib {

// A list in the order of a comparison. Adding is cheap: it sorts itself at the next read that depends on positions.
// When the comparison fails, that is reported, and the list goes on in the order that it has. Elements that compare
// equal keep the order in which they came. A loop over a list that was changed under it throws.
template <class T>
class OrderedList {
public:
    using Predicate = std::function<bool(const T&)>;

    explicit OrderedList(Comparison<T> comparer, int initialCapacity = 0) : comparer(std::move(comparer)) {
        elements.reserve(std::size_t(initialCapacity));
    }

    int Count() const { return int(elements.size()); }
    bool Contains(const T& item) const { return std::find(elements.begin(), elements.end(), item) != elements.end(); }

    void Add(T item) {
        elements.push_back(std::move(item));
        isSorted = false;
        ++version;
    }
    template <class Range>
    void AddRange(const Range& elementsToAdd) {
        for (const T& item : elementsToAdd)
            elements.push_back(item);
        isSorted = false;
        ++version;
    }

    bool Remove(const T& item) {
        ++version;
        const auto found = std::find(elements.begin(), elements.end(), item);
        if (found == elements.end())
            return false;
        elements.erase(found);
        return true;
    }
    void RemoveAt(int index) { RemoveRange(index, 1); }
    void RemoveRange(int startIndex, int count) {
        SortIfNeeded();
        ++version;
        if (startIndex < 0 || count < 0 || startIndex > Count() - count)
            throw ArgumentOutOfRangeException("index");
        elements.erase(elements.begin() + startIndex, elements.begin() + startIndex + count);
    }
    // Gives how many there were. Loops don't notice it.
    int RemoveAll(const Predicate& predicate) { return int(std::erase_if(elements, predicate)); }
    void Clear() {
        elements.clear();
        isSorted = true;
        ++version;
    }

    const T& operator[](int index) const {
        SortIfNeeded();
        return ElementAt(index);
    }
    int IndexOf(const T& item) const {
        SortIfNeeded();
        const auto found = std::find(elements.begin(), elements.end(), item);
        return found == elements.end() ? -1 : int(found - elements.begin());
    }
    // The array has room for them from the index on.
    void CopyTo(std::vector<T>& array, int arrayIndex) const {
        SortIfNeeded();
        if (arrayIndex < 0 || arrayIndex > int(array.size()) - Count())
            throw ArgumentOutOfRangeException("index");
        std::copy(elements.begin(), elements.end(), array.begin() + arrayIndex);
    }

    void ForceSort() const {
        try {
            StableSort(elements, elements.size(), comparer);
            isSorted = true;
        } catch (...) {
            NLog::CurrentFatalError("");
        }
    }

    class Iterator {
    public:
        // A copy, so that it outlives a change of the list.
        T operator*() const {
            CheckVersion();
            return list->ElementAt(index);
        }
        Iterator& operator++() {
            CheckVersion();
            index += step;
            SkipOthers();
            return *this;
        }
        bool operator==(std::default_sentinel_t) const { return index < 0 || index >= list->Count(); }

    private:
        friend class OrderedList;
        Iterator(const OrderedList* list, unsigned version, int index, int step, const Predicate* predicate)
            : list(list), version(version), index(index), step(step), predicate(predicate) {
            SkipOthers();
        }

        void CheckVersion() const {
            if (version != list->version) [[unlikely]]
                throw InvalidOperationException("Collection was modified; enumeration operation may not execute.");
        }
        void SkipOthers() {
            while (predicate && *this != std::default_sentinel && !(*predicate)(list->ElementAt(index)))
                index += step;
        }

        const OrderedList* list;
        unsigned version;
        int index;
        int step;
        const Predicate* predicate;
    };

    // Some of the elements, in one direction or the other. For the loop at hand, not to be kept.
    class Selection {
    public:
        Iterator begin() const {
            return Iterator(list, version, isReverse ? list->Count() - 1 : 0, isReverse ? -1 : 1,
                            predicate ? &predicate : nullptr);
        }
        std::default_sentinel_t end() const { return {}; }

    private:
        friend class OrderedList;
        Selection(const OrderedList* list, Predicate predicate, bool isReverse)
            : list(list), version(list->version), predicate(std::move(predicate)), isReverse(isReverse) {}

        const OrderedList* list;
        unsigned version;
        Predicate predicate;
        bool isReverse;
    };

    Iterator begin() const {
        SortIfNeeded();
        return Iterator(this, version, 0, 1, nullptr);
    }
    std::default_sentinel_t end() const { return {}; }
    Selection Reverse() const { return Where(nullptr, true); }
    Selection Where(Predicate predicate, bool reverse = false) const {
        SortIfNeeded();
        return Selection(this, std::move(predicate), reverse);
    }
    // All of them without a predicate.
    int CountElements(const Predicate& predicate) const {
        if (!predicate)
            return Count();
        int count = 0;
        for (const T& element : *this)
            count += predicate(element) ? 1 : 0;
        return count;
    }

private:
    void SortIfNeeded() const {
        if (!isSorted)
            ForceSort();
    }
    const T& ElementAt(int index) const {
        if (index < 0 || index >= Count()) [[unlikely]]
            throw ArgumentOutOfRangeException("index");
        return elements[std::size_t(index)];
    }

    mutable std::vector<T> elements;
    mutable bool isSorted = true;
    Comparison<T> comparer;
    unsigned version = 0;
};

// Lists with one comparison, which come back empty.
template <class T>
class OrderedListPool : public BasePool<Ptr<OrderedList<T>>> {
public:
    explicit OrderedListPool(Comparison<T> comparer, int initialCapacity = 0)
        : BasePool<Ptr<OrderedList<T>>>([comparer = std::move(comparer)] { return MakePtr<OrderedList<T>>(comparer); },
                                        initialCapacity) {}

    void Release(Ptr<OrderedList<T>> list) override {
        list->Clear();
        BasePool<Ptr<OrderedList<T>>>::Release(std::move(list));
    }
};

} // namespace Kavrin::Util::BaseLib
