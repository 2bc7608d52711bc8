#pragma once

#include <filesystem>

// The key and certificate with which the local services speak TLS: made at their first start, for 127.0.0.1 and localhost,
// and again when the old one runs out. The key is readable by its owner only.
struct Certificate {
    std::filesystem::path certificate;
    std::filesystem::path key;

    // Several processes may ask at once.
    static Certificate In(const std::filesystem::path& folder);
};
