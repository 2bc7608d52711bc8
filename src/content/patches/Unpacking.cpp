#include "content/patches/Unpacking.h"

#include "content/downloads/ThreadedDownloadManager.h"
#include "platform/assets/Gzip.h"
#include "platform/base/Exception.h"

#include <cstring>

std::vector<std::uint8_t> Unpack(const std::vector<std::uint8_t>& packed) {
    std::size_t position = 0;
    GzipReader reader([&](std::span<std::uint8_t> target) {
        const std::size_t count = std::min(target.size(), packed.size() - position);
        std::memcpy(target.data(), packed.data() + position, count);
        position += count;
        return count;
    });
    std::vector<std::uint8_t> result;
    std::vector<std::uint8_t> buffer(65536);
    while (const std::size_t count = reader.Read(buffer)) {
        result.insert(result.end(), buffer.begin(), buffer.begin() + std::ptrdiff_t(count));
        if (std::int64_t(result.size()) > ThreadedDownloadHandler::LargestFile)
            throw IOException("The unpacked file is too large");
    }
    return result;
}
