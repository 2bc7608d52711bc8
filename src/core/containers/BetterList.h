#pragma once

#include "core/containers/StableSort.h"
#include "platform/base/Exception.h"

#include <array>
#include <bit>
#include <iterator>
#include <utility>

namespace Kavrin::Util::BaseLib {

// The growable list of geometry code, which fills the buffer in place and hands it on with a separate count. What lies
// in the buffer from size on is left over and means nothing. Whoever sets size keeps it within the buffer.
template <class T>
class BetterList {
public:
    static constexpr int MinimumBufferSize = 32;

    std::vector<T> buffer;
    int size = 0;

    int Count() const { return size; }
    int Capacity() const { return int(buffer.size()); }

    // Anywhere in the buffer, also past size.
    T& operator[](int index) { return buffer[CheckedIndex(index)]; }
    const T& operator[](int index) const { return buffer[CheckedIndex(index)]; }

    void Add(T item) {
        GrowWhenFull();
        buffer[std::size_t(size++)] = std::move(item);
    }

    // That many copies of one value.
    void AddRange(const T& item, int amount) {
        if (amount <= 0)
            return;
        const T value = item;
        EnsureCapacity(size + amount);
        std::fill_n(buffer.begin() + size, amount, value);
        size += amount;
    }

    void FillWith(const T& value, int amount) {
        if (amount <= 0)
            return;
        const T copy = value;
        EnsureCapacity(amount);
        std::fill_n(buffer.begin(), amount, copy);
        size = std::max(size, amount);
    }

    // Appends to the other list.
    void CopyTo(BetterList& dest) const {
        const int count = size;
        if (count <= 0)
            return;
        dest.EnsureCapacity(dest.size + count);
        std::copy_n(buffer.begin(), count, dest.buffer.begin() + dest.size);
        dest.size += count;
    }

    // Outside the list it goes to the nearest end.
    void Insert(int index, T item) {
        GrowWhenFull();
        index = std::clamp(index, 0, size);
        std::move_backward(buffer.begin() + index, buffer.begin() + size, buffer.begin() + size + 1);
        buffer[std::size_t(index)] = std::move(item);
        ++size;
    }

    bool Contains(const T& item) const { return IndexOf(item) != -1; }
    int IndexOf(const T& item) const {
        const auto end = buffer.begin() + size;
        const auto found = std::find(buffer.begin(), end, item);
        return found == end ? -1 : int(found - buffer.begin());
    }

    bool Remove(const T& item) {
        const int index = IndexOf(item);
        RemoveAt(index);
        return index != -1;
    }

    void RemoveAt(int index) {
        if (index < 0 || index >= size)
            return;
        std::move(buffer.begin() + index + 1, buffer.begin() + size, buffer.begin() + index);
        buffer[std::size_t(--size)] = T();
    }

    // Gives how many there were. Asks once for each, from the front.
    template <class Predicate>
    int RemoveAll(Predicate&& match) {
        const auto end = buffer.begin() + size;
        const auto kept = std::remove_if(buffer.begin(), end, match);
        const int removed = int(end - kept);
        std::fill(kept, end, T());
        size -= removed;
        return removed;
    }

    // The comparer gives a number below zero when its first argument comes first.
    template <class Comparer>
    void Sort(Comparer&& comparer) {
        StableSort(buffer, std::size_t(size), comparer);
    }

    void MakeLargerThan(int numberOfElements) {
        const int target = std::max({size, MinimumBufferSize, numberOfElements});
        if (Capacity() < target)
            buffer.resize(std::bit_ceil(std::size_t(target)));
    }

    // A default value when the list is empty.
    T Pop() {
        if (size <= 0)
            return T();
        return std::exchange(buffer[std::size_t(--size)], T());
    }

    // Keeps the buffer; Release doesn't.
    void Clear() {
        std::fill_n(buffer.begin(), size, T());
        size = 0;
    }
    void Release() {
        buffer = {};
        size = 0;
    }

    // The buffer itself.
    std::vector<T>& ToArray() { return buffer; }

    // A copy filled up to a power of two, for those who need arrays of few different lengths. Belongs to the list, and
    // the next call for the same length writes over it. Above 65536 elements it is the buffer itself.
    std::vector<T>& ToApproximateArray() {
        if (size < 1)
            return approximateBuffers[0]; // Always empty.
        const std::size_t length = std::max<std::size_t>(2, std::bit_ceil(std::size_t(size)));
        const std::size_t level = std::size_t(std::countr_zero(length));
        if (level >= approximateBuffers.size())
            return buffer;
        std::vector<T>& copy = approximateBuffers[level];
        copy.assign(buffer.begin(), buffer.begin() + size);
        copy.resize(length);
        return copy;
    }

    // Looks at the list afresh at every step, so a loop also visits what it adds. It gets copies, since adding may move
    // the buffer.
    class Iterator {
    public:
        T operator*() const { return list->buffer[std::size_t(index)]; }
        Iterator& operator++() {
            ++index;
            return *this;
        }
        bool operator==(std::default_sentinel_t) const { return index >= list->size; }

    private:
        friend class BetterList;
        explicit Iterator(const BetterList* list) : list(list) {}

        const BetterList* list;
        int index = 0;
    };
    Iterator begin() const { return Iterator(this); }
    std::default_sentinel_t end() const { return {}; }

private:
    static constexpr int ApproximateBufferLevels = 17;

    std::size_t CheckedIndex(int index) const {
        if (index < 0 || index >= Capacity()) [[unlikely]]
            throw IndexOutOfRangeException("Index was outside the bounds of the array.");
        return std::size_t(index);
    }

    void EnsureCapacity(int capacity) {
        if (Capacity() < capacity)
            buffer.resize(std::size_t(capacity));
    }
    void GrowWhenFull() {
        if (size == Capacity())
            buffer.resize(std::max(buffer.size() * 2, std::size_t(MinimumBufferSize)));
    }

    std::array<std::vector<T>, ApproximateBufferLevels> approximateBuffers;
};

} // namespace Kavrin::Util::BaseLib
