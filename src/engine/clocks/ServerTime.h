#pragma once

#include "core/time/TimeUtils.h"

#include <concepts>

namespace Kavrin::Communication {

class ServerClock;

// A moment as the servers tell it: milliseconds since 1970 in universal time. Differences are durations.
class ServerTime {
public:
    constexpr ServerTime() = default;
    constexpr ServerTime(std::int64_t timestamp) : timestamp(timestamp) {}
    constexpr operator std::int64_t() const { return timestamp; }

    // They wrap around.
    friend constexpr ServerTime operator+(ServerTime left, ServerTime right) {
        return std::int64_t(std::uint64_t(left.timestamp) + std::uint64_t(right.timestamp));
    }
    friend constexpr ServerTime operator-(ServerTime left, ServerTime right) {
        return std::int64_t(std::uint64_t(left.timestamp) - std::uint64_t(right.timestamp));
    }
    friend constexpr ServerTime operator+(ServerTime left, std::integral auto right) { return left + ServerTime(right); }
    friend constexpr ServerTime operator-(ServerTime left, std::integral auto right) { return left - ServerTime(right); }

    // By what the clock knows of the device's.
    DateTime ToLocalTime(const ServerClock& clock) const;

private:
    std::int64_t timestamp = 0;
};

} // namespace Kavrin::Communication

template <>
struct std::hash<Kavrin::Communication::ServerTime> {
    std::size_t operator()(Kavrin::Communication::ServerTime time) const { return std::hash<std::int64_t>()(time); }
};
