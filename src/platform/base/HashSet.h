#pragma once

#include <algorithm>
#include <bit>
#include <cstddef>
#include <cstdint>
#include <functional>
#include <initializer_list>
#include <iterator>
#include <optional>
#include <vector>

// A set that is walked in the order in which its elements were added, so that the same run gives the same results.
// Elements may be removed during a walk, which then leaves them out; none may be added. Keeps its memory when cleared.
template <class T>
class HashSet {
public:
    class Iterator {
    public:
        // A copy, so that the loop may remove the element it works on.
        T operator*() const { return *set->entries[index]; }
        Iterator& operator++() {
            ++index;
            SkipRemoved();
            return *this;
        }
        bool operator==(std::default_sentinel_t) const { return index >= set->entries.size(); }

    private:
        friend class HashSet;
        explicit Iterator(const HashSet* set) : set(set) { SkipRemoved(); }
        void SkipRemoved() {
            while (index < set->entries.size() && !set->entries[index])
                ++index;
        }

        const HashSet* set;
        std::size_t index = 0;
    };

    HashSet() = default;
    HashSet(std::initializer_list<T> items) {
        for (const T& item : items)
            Add(item);
    }

    int Count() const { return int(count); }
    bool IsEmpty() const { return count == 0; }
    bool Contains(const T& item) const { return Find(item) != NotFound; }

    // False when it was there already.
    bool Add(T item) {
        if (Contains(item))
            return false;
        if ((entries.size() + 1) * 2 > slots.size())
            Rebuild();
        entries.emplace_back(std::move(item));
        Place(entries.size() - 1);
        ++count;
        return true;
    }

    bool Remove(const T& item) {
        const std::size_t index = Find(item);
        if (index == NotFound)
            return false;
        // Its place stays taken, for walks and searches that pass it, until the next rebuild.
        entries[index].reset();
        --count;
        return true;
    }

    void Clear() {
        entries.clear();
        std::fill(slots.begin(), slots.end(), 0);
        count = 0;
    }

    Iterator begin() const { return Iterator(this); }
    std::default_sentinel_t end() const { return {}; }

private:
    static constexpr std::size_t NotFound = std::size_t(-1);

    std::size_t FirstSlot(const T& item) const {
        // Hashes of numbers and addresses differ in few bits only; this spreads them.
        const std::uint64_t hash = std::uint64_t(std::hash<T>()(item)) * 0x9E3779B97F4A7C15u;
        return std::size_t(hash >> 32) & (slots.size() - 1);
    }
    std::size_t NextSlot(std::size_t slot) const { return (slot + 1) & (slots.size() - 1); }

    std::size_t Find(const T& item) const {
        if (count == 0)
            return NotFound;
        for (std::size_t slot = FirstSlot(item); slots[slot] != 0; slot = NextSlot(slot)) {
            const std::size_t index = slots[slot] - 1;
            if (entries[index] && std::equal_to<T>()(*entries[index], item))
                return index;
        }
        return NotFound;
    }

    void Place(std::size_t index) {
        std::size_t slot = FirstSlot(*entries[index]);
        while (slots[slot] != 0)
            slot = NextSlot(slot);
        slots[slot] = std::uint32_t(index + 1);
    }

    void Rebuild() {
        std::erase_if(entries, [](const std::optional<T>& entry) { return !entry; });
        slots.assign(std::max<std::size_t>(16, std::bit_ceil((entries.size() + 1) * 4)), 0);
        for (std::size_t i = 0; i < entries.size(); ++i)
            Place(i);
    }

    std::vector<std::optional<T>> entries;
    std::vector<std::uint32_t> slots; // Places in entries, from 1 on; at least half of them are 0.
    std::size_t count = 0;
};
