#pragma once

#include <atomic>
#include <cstddef>
#include <cstdint>
#include <functional>

// Tells whether an object is still there, without owning it. Copying one costs nothing, on any thread.
class Link {
public:
    Link() = default;

    bool IsSet() const { return place != nullptr; }
    bool IsAlive() const { return place && IsOccupied(); }
    // Whether it had an object that is gone.
    bool IsDead() const { return place && !IsOccupied(); }
    // Unique in the process, and the same before and after the end; 0 when it never had an object.
    std::uint64_t Identity() const { return number; }

private:
    friend class Lifetime;

    bool IsOccupied() const { return place->load(std::memory_order_acquire) == number; }

    std::atomic<std::uint64_t>* place = nullptr; // holds the number while the object lives, then those of others
    std::uint64_t number = 0;
};

// Member of everything that hands out links to itself. Links read as dead from End() on, at the latest when it goes.
class Lifetime {
public:
    Lifetime();
    Lifetime(const Lifetime&) : Lifetime() {}
    Lifetime& operator=(const Lifetime&) { return *this; }
    ~Lifetime() { End(); }

    const Link& GetLink() const { return link; }
    void End();
    bool HasEnded() const { return link.IsDead(); }

private:
    Link link;
};
