#pragma once

#include "core/containers/Comparers.h"
#include "core/extensions/Held.h"
#include "core/math/RandomUtil.h"
#include "core/text/StringExtensions.h"
#include "platform/base/Exception.h"

#include <algorithm>
#include <functional>
#include <random>
#include <string>
#include <vector>

// What vectors and other containers lack. Where the container may be none (a pointer, a Ptr, an optional), none counts as
// empty unless a function says otherwise.
namespace Kavrin::Util::BaseLib::ListExtensions {

template <class C>
bool IsNullOrEmpty(const C& collection) {
    const auto* held = Held(collection);
    return !held || held->begin() == held->end();
}

template <class C>
void ClearIfNotNull(C&& collection) {
    auto* held = Held(collection);
    if (!held)
        return;
    if constexpr (requires { held->clear(); })
        held->clear();
    else
        held->Clear();
}

// For loops over what may be none.
template <class C>
const HeldType<const C>& Safe(const C& collection) {
    static const auto& none = *new HeldType<const C>;
    const auto* held = Held(collection);
    return held ? *held : none;
}

template <class C, class T>
void CopyTo(const C& original, std::vector<T>& destination) {
    for (const auto& element : original)
        destination.push_back(element);
}

template <class T, class C, class Converter>
void AddRange(std::vector<T>& outList, const C& collection, Converter&& converter) {
    for (const auto& element : collection)
        outList.push_back(converter(element));
}

template <class T, class C>
void AddRangeUnique(std::vector<T>& list, const C& other) {
    for (const auto& element : other)
        if (std::find(list.begin(), list.end(), element) == list.end())
            list.push_back(element);
}

template <class C, class Converter>
auto ConvertAll(const C& inputList, Converter&& converter) {
    std::vector<std::decay_t<decltype(converter(*inputList.begin()))>> converted;
    converted.reserve(inputList.size());
    AddRange(converted, inputList, converter);
    return converted;
}

template <class T>
void ExpandIfNeeded(std::vector<T>& list, int minCount, const T& newElementsValue = T()) {
    if (int(list.size()) < minCount)
        list.resize(std::size_t(minCount), newElementsValue);
}

// Adds the objects that aren't there yet; each none is added. For lists of Ptr, Ref or pointers.
template <class T>
void Merge(std::vector<T>& toList, const std::vector<T>& fromList) {
    for (const T& element : fromList)
        if (element == nullptr || std::find(toList.begin(), toList.end(), element) == toList.end())
            toList.push_back(element);
}

void MergeStringList(std::vector<std::string>& toList, const std::vector<std::string>& fromList,
                     StringComparison comparisonMode = StringComparison::Ordinal);

// The first match, or the empty value.
template <class C>
ElementOf<const C> Find(const C& list, const std::function<bool(const ElementOf<const C>&)>& predicate) {
    if (IsNullOrEmpty(list))
        return {};
    if (!predicate)
        throw ArgumentNullException("predicate");
    const auto* held = Held(list);
    const auto found = std::find_if(held->begin(), held->end(), predicate);
    return found == held->end() ? ElementOf<const C>() : *found;
}

// Throws when nothing matches.
template <class T, class Filter>
T FindAndRemove(std::vector<T>& list, Filter&& filter) {
    const auto found = std::find_if(list.begin(), list.end(), filter);
    if (found == list.end())
        throw InvalidOperationException("Sequence contains no matching element");
    T element = std::move(*found);
    list.erase(found);
    return element;
}

// The empty value outside the list.
template <class T>
T GetSafe(const std::vector<T>& collection, int index) {
    return index >= 0 && index < int(collection.size()) ? collection[std::size_t(index)] : T();
}
template <class C>
ElementOf<const C> TryGet(const C& list, int index) {
    const auto* held = Held(list);
    return held ? GetSafe(*held, index) : ElementOf<const C>();
}

template <class T>
T GetRandom(const std::vector<T>& list) {
    return list.empty() ? T() : list[std::size_t(RandomUtil::GetRandomInt(0, int(list.size()) - 1))];
}

template <class T>
void Swap(std::vector<T>& list, int indexA, int indexB) {
    if (indexA != indexB)
        std::swap(list.at(std::size_t(indexA)), list.at(std::size_t(indexB)));
}

template <class T>
void Shuffle(std::vector<T>& list) {
    const int count = int(list.size());
    for (int i = 0; i < count; ++i)
        Swap(list, i, RandomUtil::GetRandomInt(i, count - 1));
}

// An element with the probability weight / sum of weights. Weights aren't negative; when all are 0, the last one.
template <class C, class WeightFunction>
ElementOf<const C> PickRandomFromWeightedList(const C& sequence, WeightFunction&& weightFunc) {
    Random random(std::random_device{}());
    int total = 0;
    ElementOf<const C> chosen{};
    for (const auto& element : sequence) {
        const int newTotal = total + weightFunc(element);
        if (RandomExtensions::GetRandomInt(random, 0, std::max(newTotal - 1, 0)) >= total)
            chosen = element;
        total = newTotal;
    }
    return chosen;
}

// All of them unless the number is at least 1.
template <class C>
std::vector<ElementOf<const C>> FilterByCriteria(const C& listToSearch,
                                                 const std::function<bool(const ElementOf<const C>&)>& criteria,
                                                 int maximumNumberOfElement = 0) {
    if (!criteria)
        throw ArgumentNullException("criteria");
    std::vector<ElementOf<const C>> result;
    for (const auto& element : listToSearch) {
        if (criteria(element))
            result.push_back(element);
        if (maximumNumberOfElement >= 1 && int(result.size()) == maximumNumberOfElement)
            break;
    }
    return result;
}

// Throws without a list.
template <class C>
int CountAll(const C& list, const std::function<bool(const ElementOf<const C>&)>& predicate) {
    const auto* held = Held(list);
    if (!held || !predicate)
        throw ArgumentException("Both list and predicate must not be null!");
    return int(std::count_if(held->begin(), held->end(), predicate));
}

// The index of an element that compares equal in a list sorted that way, else the complement (~) of the index where it
// would be inserted.
template <class T>
int BinarySearch(const std::vector<T>& list, const std::type_identity_t<T>& item,
                 std::type_identity_t<Comparison<T>> comparison) {
    const ComparisonComparer<T> comparer(std::move(comparison));
    const auto found = std::lower_bound(list.begin(), list.end(), item,
                                        [&](const T& x, const T& y) { return comparer.Compare(x, y) < 0; });
    const int index = int(found - list.begin());
    return found != list.end() && comparer.Compare(*found, item) == 0 ? index : ~index;
}

// In an ascending list, the index of the last element that isn't greater than the value; 0 when all are.
template <class C>
int FindPredecessor(const C& list, const ElementOf<const C>& value) {
    if (IsNullOrEmpty(list))
        throw ArgumentException("List can't be null or empty");
    const auto* held = Held(list);
    return std::max(int(std::upper_bound(held->begin(), held->end(), value) - held->begin()) - 1, 0);
}

template <class C>
std::vector<ElementOf<const C>> ToArray(const C& list) {
    const auto& elements = Safe(list);
    return {elements.begin(), elements.end()};
}

template <class C, class D>
bool SequenceEquals(const C& leftList, const D& rightList) {
    return std::equal(leftList.begin(), leftList.end(), rightList.begin(), rightList.end());
}
inline bool SequenceEqual(const std::vector<unsigned char>& a1, const std::vector<unsigned char>& a2) {
    return a1 == a2;
}

} // namespace Kavrin::Util::BaseLib::ListExtensions
