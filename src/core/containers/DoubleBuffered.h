#pragma once

#include "platform/base/HashSet.h"

#include <algorithm>
#include <utility>
#include <vector>

namespace Kavrin::Util::BaseLib {

// Collects work in the secondary half while the primary one is processed.
template <class T>
struct DoubleBufferedHashSet {
    HashSet<T> primary;
    HashSet<T> secondary;

    // Of both halves together.
    int Count() const { return primary.Count() + secondary.Count(); }

    void Swap() { std::swap(primary, secondary); }
    void RemoveFromBoth(const T& item) {
        // The argument may be the very element that goes first.
        const T copy = item;
        primary.Remove(copy);
        secondary.Remove(copy);
    }
    // These two empty the secondary half.
    void Combine() {
        for (const T& item : secondary)
            primary.Add(item);
        secondary.Clear();
    }
    void Substract() {
        for (const T& item : secondary)
            primary.Remove(item);
        secondary.Clear();
    }
    void Clear() {
        primary.Clear();
        secondary.Clear();
    }
};

template <class T>
struct DoubleBufferedList {
    std::vector<T> primary;
    std::vector<T> secondary;

    int Count() const { return int(primary.size() + secondary.size()); }

    void Swap() { std::swap(primary, secondary); }
    // The first equal one from each.
    void RemoveFromBoth(const T& item) {
        const T copy = item;
        for (std::vector<T>* list : {&primary, &secondary})
            if (const auto found = std::find(list->begin(), list->end(), copy); found != list->end())
                list->erase(found);
    }
    void Combine() {
        primary.insert(primary.end(), secondary.begin(), secondary.end());
        secondary.clear();
    }
    void Clear() {
        primary.clear();
        secondary.clear();
    }
};

} // namespace Kavrin::Util::BaseLib
