/*
 * Helpers that join, cut, print, compare and walk vectors. Concat and EqualsArray reach their
 * arguments through Held and check for none; InitializeAll builds on ForEach and shares its order.
 */
#pragma once

#include "core/extensions/Held.h"
#include "core/logger/NLog.h"
#include "platform/base/Exception.h"
#include "platform/base/Format.h"

#include <string>
#include <vector>

namespace Kavrin::Util::BaseLib::ArrayExtensions {

// Throws when one of them is none.
template <class A, class B>
std::vector<ElementOf<const A>> Concat(const A& a, const B& b) {
    const auto* first = Held(a);
    const auto* second = Held(b);
    // Outside the try, so a missing argument is thrown without being logged.
    if (!first || !second)
        throw ArgumentNullException();
    try {
        std::vector<ElementOf<const A>> result;
        result.reserve(first->size() + second->size());
        result.insert(result.end(), first->begin(), first->end());
        result.insert(result.end(), second->begin(), second->end());
        return result;
    } catch (...) {
        NLog::CurrentFatalError("ArrayExtensions.Concat failed!");
        // Passes on the same exception after logging it.
        throw;
    }
}

// Without the element at indexTo.
template <class T>
std::vector<T> Slice(const std::vector<T>& source, int indexFrom, int indexTo) {
    // Together the checks ensure 0 <= indexFrom <= indexTo <= size. Of four elements, 1 and 3 give
    // the second and third; equal indexes give an empty vector.
    if (indexTo < indexFrom)
        throw ArgumentOutOfRangeException("", "indexFrom is bigger than indexTo");
    if (indexFrom < 0)
        throw ArgumentOutOfRangeException("", "indexFrom is less than zero");
    if (indexTo > int(source.size()))
        throw ArgumentOutOfRangeException("", "indexTo is bigger than the length of the given array");
    return {source.begin() + indexFrom, source.begin() + indexTo};
}

template <class T>
std::string PrettyPrint(const std::vector<T>& array) {
    std::string text;
    // The first element is known by its address and gets no comma, so an empty vector gives an
    // empty text.
    for (const T& element : array)
        text += (&element == array.data() ? "" : ", ") + ToText(element);
    return text;
}

template <class T, class B>
bool EqualsArray(const std::vector<T>& self, const B& other) {
    // None equals nothing, not even an empty vector.
    const auto* held = Held(other);
    return held && self == *held;
}

// Calls action(i, j) for every cell of matrix[i][j], row by row in j.
template <class T, class Action>
void ForEach(const std::vector<std::vector<T>>& matrix, Action&& action) {
    // The first row sets the height for all rows. For two rows of two, the order is (0,0), (1,0),
    // (0,1), (1,1).
    const int height = matrix.empty() ? 0 : int(matrix.front().size());
    for (int j = 0; j < height; ++j)
        for (int i = 0; i < int(matrix.size()); ++i)
            action(i, j);
}

// Replaces cells but adds none, so the matrix needs its size beforehand, with no row shorter than
// the first.
template <class T, class Initializer>
void InitializeAll(std::vector<std::vector<T>>& matrix, Initializer&& initializer) {
    ForEach(matrix, [&](int i, int j) { matrix[std::size_t(i)][std::size_t(j)] = initializer(i, j); });
}

} // namespace Kavrin::Util::BaseLib::ArrayExtensions
