#pragma once

#include <cstdlib>
#include <filesystem>

// Where the local stand-in for the remote services keeps its players and its certificate. The game trusts the latter.
inline std::filesystem::path LocalServicesFolder() {
    const char* const data = std::getenv("XDG_DATA_HOME");
    const char* const home = std::getenv("HOME");
    const std::filesystem::path folder =
        data && *data ? std::filesystem::path(data) : std::filesystem::path(home ? home : "/tmp") / ".local/share";
    return folder / "free-kick-football-server";
}
