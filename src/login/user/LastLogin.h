#pragma once

#include <cstdint>
#include <optional>

// The player whom this device remembers: as him the game logs in.
struct LastLogin {
    // None before the first login. A damaged one counts as none.
    static std::optional<std::int64_t> UserId();
    static void SetUserId(std::int64_t userId);
    static void Forget();
};
