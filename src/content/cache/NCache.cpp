/*
 * Turns a relative path, or an address with its version, into a file below the cache folder, and
 * reads, writes or deletes it there. The methods for addresses make a relative path and hand it to
 * those for paths, which refuse one that leads outside before they touch the disk. The Try methods
 * run the throwing ones and turn an exception into false or none. There is no index: what is
 * cached is what the disk shows.
 */
#include "content/cache/NCache.h"

#include "content/cache/WebAddress.h"
#include "engine/startup/NApplication.h"
#include "platform/base/Encoding.h"
#include "platform/base/Exception.h"
#include "platform/base/Format.h"
#include "platform/base/Text.h"

#include <fstream>

namespace fs = std::filesystem;

namespace {

// File systems take 255 bytes.
std::string Shorten(const std::string& name) {
    // A longer name keeps its first 160 bytes and gets the hash of the whole, so that two long
    // names with the same beginning stay apart.
    return name.size() > 200 ? name.substr(0, 160) + "-" + Md5Of(name) : name;
}

// An address without a path gives the empty one, which is refused.
std::string PathOf(const std::string& url, int version) {
    return NCache::UrlToRelativeCachePath(url, version).value_or("");
}

template <class Action>
bool Succeeds(Action action) {
    try {
        action();
        return true;
    } catch (const std::exception&) {
        return false;
    }
}

} // namespace

const fs::path& NCache::CacheFolderAbsolutePath() {
    return Kavrin::Util::EngineLib::NApplication::PersistentDataPath();
}

fs::path NCache::RelativeCachePathToAbsolute(const std::string& relativePath) {
    if (IsWhiteSpace(relativePath))
        throw ArgumentException("Relative file path is null or empty string.");
    // Normalizing folds what it can, so a ".." that leads out is left at the front: "a/../b"
    // becomes "b", but "a/../../b" becomes "../b" and is refused. An absolute path must be refused
    // too, because the / below would drop the cache folder for it.
    const fs::path path = fs::path(relativePath).lexically_normal();
    if (path.is_absolute() || *path.begin() == "..")
        throw ArgumentException("\"" + relativePath + "\" leads out of the cache.");
    return CacheFolderAbsolutePath() / path;
}

std::optional<std::string> NCache::UrlToRelativeCachePath(const std::string& url, int version) {
    const std::optional<WebAddress> address = WebAddress::Parse(url);
    return address ? std::optional(ToRelativeCachePath(address->host, address->path, version)) : std::nullopt;
}

std::optional<fs::path> NCache::UrlToAbsoluteCachePath(const std::string& url, int version) {
    const std::optional<std::string> path = UrlToRelativeCachePath(url, version);
    return path ? std::optional(RelativeCachePathToAbsolute(*path)) : std::nullopt;
}

std::string NCache::ToRelativeCachePath(const std::string& host, const std::string& path, int version) {
    fs::path folder = fs::path(DownloadedFilesFolderName) / Shorten(host);
    // Each segment becomes a folder, the last one too, so that the versions of one file lie side
    // by side in it. A path that ends with "/" has an empty last segment, which is skipped.
    for (const fs::path& segment : fs::path(path).relative_path())
        if (!segment.empty())
            folder /= Shorten(segment);
    // "/img/a.png" gives the extension ".png" and, for version 12, the file "12.png". Without a
    // dot, or with nothing behind it, the file is just "12".
    const std::string name = path.substr(path.rfind('/') + 1);
    const std::size_t dot = name.rfind('.');
    const std::string extension = dot == name.npos || dot + 1 == name.size() ? "" : name.substr(dot);
    return folder / Shorten(std::to_string(version) + extension);
}

bool NCache::IsCached(const std::string& relativePath) {
    std::error_code error;
    // With the error code a disk that fails counts as not cached; a path that leads outside still
    // throws.
    return fs::is_regular_file(RelativeCachePathToAbsolute(relativePath), error);
}

bool NCache::IsCachedURL(const std::string& url, int version) {
    const std::optional<std::string> path = UrlToRelativeCachePath(url, version);
    return path && IsCached(*path);
}

void NCache::Write(const Bytes& bytes, const std::string& relativePath) {
    const fs::path path = RelativeCachePathToAbsolute(relativePath);
    static std::atomic<int> count = 0;
    // The unfinished file lies in the target's own folder, since a rename replaces a file in one
    // step only within one file system. The count keeps writers on several threads from sharing a
    // file.
    const fs::path unfinished = path.parent_path() / ("unfinished-" + std::to_string(++count));
    std::error_code error;
    fs::create_directories(path.parent_path(), error);
    std::ofstream file(unfinished, std::ios::binary);
    file.write(reinterpret_cast<const char*>(bytes.data()), std::streamsize(bytes.size()));
    // Closing writes out what is still buffered, so the stream can be judged only afterwards. A
    // folder that couldn't be made shows here as well, as the file didn't open.
    file.close();
    if (file)
        fs::rename(unfinished, path, error);
    if (!file || error) {
        fs::remove(unfinished, error);
        throw IOException("Can't write " + path.string());
    }
}

std::optional<NCache::Bytes> NCache::Read(const std::string& relativePath) {
    const fs::path path = RelativeCachePathToAbsolute(relativePath);
    if (!IsCached(relativePath))
        return std::nullopt;
    std::ifstream file(path, std::ios::binary);
    // An empty file gives an empty list, which is not the same as none.
    Bytes bytes(fs::file_size(path));
    if (!file.read(reinterpret_cast<char*>(bytes.data()), std::streamsize(bytes.size())))
        throw IOException("Can't read " + path.string());
    return bytes;
}

void NCache::Delete(const std::string& relativePath) {
    // A missing file is no error. The folders around it stay.
    fs::remove(RelativeCachePathToAbsolute(relativePath));
}

void NCache::WriteURL(const Bytes& bytes, const std::string& url, int version) { Write(bytes, PathOf(url, version)); }
std::optional<NCache::Bytes> NCache::ReadURL(const std::string& url, int version) { return Read(PathOf(url, version)); }
void NCache::DeleteURL(const std::string& url, int version) { Delete(PathOf(url, version)); }

bool NCache::TryWrite(const Bytes& bytes, const std::string& relativePath) {
    return Succeeds([&] { Write(bytes, relativePath); });
}
bool NCache::TryWriteURL(const Bytes& bytes, const std::string& url, int version) {
    return TryWrite(bytes, PathOf(url, version));
}

std::optional<NCache::Bytes> NCache::TryRead(const std::string& relativePath) {
    // Stays none when Read throws, so a file that can't be read looks like a missing one.
    std::optional<Bytes> bytes;
    Succeeds([&] { bytes = Read(relativePath); });
    return bytes;
}
std::optional<NCache::Bytes> NCache::TryReadURL(const std::string& url, int version) {
    return TryRead(PathOf(url, version));
}

bool NCache::TryDelete(const std::string& relativePath) {
    return Succeeds([&] { Delete(relativePath); });
}
bool NCache::TryDeleteURL(const std::string& url, int version) { return TryDelete(PathOf(url, version)); }

std::optional<int> NCache::GetLatestVersion(const std::string& urlPattern, int highestVersion, int oldestVersion) {
    // Counts down and stops at the first hit: from 5 to 3, with 3 and 4 on the disk, it gives 4.
    // The version goes both into the address and into the name of the file. None when
    // highestVersion is below oldestVersion.
    for (int version = highestVersion; version >= oldestVersion; --version)
        if (IsCachedURL(FormatInvariant(urlPattern, version), version))
            return version;
    return std::nullopt;
}
