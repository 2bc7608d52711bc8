#pragma once

#include <algorithm>
#include <numeric>
#include <vector>

namespace Kavrin::Util::BaseLib {

// Sorts the first elements by a comparison that gives a number below zero when its first argument comes first. Games
// compare by things that fail or contradict each other: when the comparison throws, everything stays where it was, and
// no answer of it can lose an element.
template <class T, class Comparison>
void StableSort(std::vector<T>& elements, std::size_t count, Comparison&& comparison) {
    const auto isBefore = [&](int a, int b) {
        return comparison(elements[std::size_t(a)], elements[std::size_t(b)]) < 0;
    };
    // Lists mostly grow in order, and then nothing needs to move.
    int sortedCount = 1;
    while (sortedCount < int(count) && !isBefore(sortedCount, sortedCount - 1))
        ++sortedCount;
    if (sortedCount >= int(count))
        return;

    std::vector<int> order(count);
    std::iota(order.begin(), order.end(), 0);
    // std::stable_sort reads past the ends when an answer changes meanwhile; merging never does.
    std::vector<int> merged(count);
    for (std::size_t length = 1; length < count; length *= 2, order.swap(merged))
        for (std::size_t start = 0; start < count; start += 2 * length) {
            const auto first = order.begin() + std::ptrdiff_t(start);
            const auto middle = order.begin() + std::ptrdiff_t(std::min(start + length, count));
            const auto last = order.begin() + std::ptrdiff_t(std::min(start + 2 * length, count));
            std::merge(first, middle, middle, last, merged.begin() + std::ptrdiff_t(start), isBefore);
        }

    std::vector<T> sorted;
    sorted.reserve(count);
    for (const int index : order)
        sorted.push_back(std::move(elements[std::size_t(index)]));
    std::move(sorted.begin(), sorted.end(), elements.begin());
}

} // namespace Kavrin::Util::BaseLib
