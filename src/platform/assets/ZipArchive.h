#pragma once

#include <cstdint>
#include <filesystem>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

// A ZIP file. Throws IOException where it is damaged.
class ZipArchive {
public:
    explicit ZipArchive(const std::filesystem::path& path);
    // In memory, where the bytes have to stay.
    explicit ZipArchive(std::span<const std::uint8_t> bytes);
    ~ZipArchive();
    ZipArchive(const ZipArchive&) = delete;

    int Count() const;
    std::string NameOf(int entry) const;
    std::optional<int> Find(const std::string& name) const;
    // Refuses an entry that says it is longer.
    std::vector<std::uint8_t> Read(int entry, std::size_t maximumSize) const;

private:
    void* archive; // the library's
};
