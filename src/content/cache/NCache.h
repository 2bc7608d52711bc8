#pragma once

#include <cstdint>
#include <filesystem>
#include <optional>
#include <string>
#include <vector>

// Keeps files of the network in the folder of the game's data. A file is found by its path in that folder, or by its
// address and version. The scheme, the port and the query of an address don't count. Usable from every thread.
//
// What isn't called Try throws: ArgumentException when there is no such path, IOException when the disk fails.
class NCache {
public:
    using Bytes = std::vector<std::uint8_t>;

    // Below it lies everything that has an address.
    static constexpr const char* DownloadedFilesFolderName = "Cached files";

    static const std::filesystem::path& CacheFolderAbsolutePath();
    // Throws for a path that leads out of the folder.
    static std::filesystem::path RelativeCachePathToAbsolute(const std::string& relativePath);
    // "Cached files/HOST/img/a.png/12.png" for version 12; none for what is no web address.
    static std::optional<std::string> UrlToRelativeCachePath(const std::string& url, int version);
    static std::optional<std::filesystem::path> UrlToAbsoluteCachePath(const std::string& url, int version);
    // The same from the address's parts.
    static std::string ToRelativeCachePath(const std::string& host, const std::string& path, int version);

    static bool IsCached(const std::string& relativePath);
    static bool IsCachedURL(const std::string& url, int version);

    // Whoever reads meanwhile gets the old file or the new one.
    static void Write(const Bytes& bytes, const std::string& relativePath);
    static void WriteURL(const Bytes& bytes, const std::string& url, int version);
    static bool TryWrite(const Bytes& bytes, const std::string& relativePath);
    static bool TryWriteURL(const Bytes& bytes, const std::string& url, int version);

    // None when the file is missing.
    static std::optional<Bytes> Read(const std::string& relativePath);
    static std::optional<Bytes> ReadURL(const std::string& url, int version);
    static std::optional<Bytes> TryRead(const std::string& relativePath);
    static std::optional<Bytes> TryReadURL(const std::string& url, int version);

    static void Delete(const std::string& relativePath);
    static void DeleteURL(const std::string& url, int version);
    static bool TryDelete(const std::string& relativePath);
    static bool TryDeleteURL(const std::string& url, int version);

    // The newest version that is there; "{0}" in the address stands for it.
    static std::optional<int> GetLatestVersion(const std::string& urlPattern, int highestVersion, int oldestVersion);
};
