#include "platform/base/Lifetime.h"

#include <deque>
#include <mutex>
#include <vector>

namespace {

// Places are used again but never freed, so a link may look at its place for ever.
struct Places {
    std::mutex mutex;
    std::deque<std::atomic<std::uint64_t>> all;
    std::vector<std::atomic<std::uint64_t>*> free;
    std::uint64_t lastNumber = 0;
};

Places& GetPlaces() {
    static Places& places = *new Places;
    return places;
}

} // namespace

Lifetime::Lifetime() {
    Places& places = GetPlaces();
    const std::lock_guard lock(places.mutex);
    if (places.free.empty()) {
        places.free.push_back(&places.all.emplace_back(0));
        // Room for all of them, so that no end of a life needs memory.
        if (places.free.capacity() < places.all.size())
            places.free.reserve(2 * places.all.size());
    }
    link.place = places.free.back();
    places.free.pop_back();
    link.number = ++places.lastNumber;
    link.place->store(link.number, std::memory_order_release);
}

void Lifetime::End() {
    std::uint64_t expected = link.number;
    if (!link.place->compare_exchange_strong(expected, 0))
        return;
    Places& places = GetPlaces();
    const std::lock_guard lock(places.mutex);
    places.free.push_back(link.place);
}
