#pragma once

#include <cstdint>
#include <map>
#include <span>
#include <string>
#include <vector>

// Many files in one, as tools/package/build.py writes them:
//
//     bundle 1
//     SIZE PATH      for each file
//                    an empty line, then the files' bytes in the same order
class FilePack {
public:
    // Throws FormatException when it is none, or not whole.
    explicit FilePack(std::vector<std::uint8_t> bytes);

    const std::map<std::string, std::span<const std::uint8_t>>& Files() const { return files; }
    bool Contains(const std::string& path) const { return files.contains(path); }
    // Throws IOException when there is no such file.
    std::span<const std::uint8_t> Read(const std::string& path) const;

private:
    const std::vector<std::uint8_t> bytes;
    std::map<std::string, std::span<const std::uint8_t>> files;
};
