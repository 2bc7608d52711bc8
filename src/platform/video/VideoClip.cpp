#include "platform/video/VideoClip.h"

#include "platform/assets/AssetKind.h"

#include <cstring>

DESCRIBE(VideoClip) {
    type.Mark<AssetKind>("ivf", [](const AssetFile& file) -> std::unique_ptr<Object> {
        return std::make_unique<VideoClip>(file.ReadBytes());
    });
}

namespace {

constexpr std::size_t FileHeaderSize = 32;
constexpr std::size_t FrameHeaderSize = 12;

// Numbers of several bytes, the lowest first.
template <class T>
T Read(std::span<const std::uint8_t> bytes, std::size_t offset) {
    T value = 0;
    for (std::size_t i = 0; i < sizeof(T); ++i)
        value = T(value | T(bytes[offset + i]) << (8 * i));
    return value;
}

} // namespace

VideoClip::VideoClip(std::vector<std::uint8_t> content) : file(std::move(content)) {
    const std::span<const std::uint8_t> bytes = file;
    if (bytes.size() < FileHeaderSize || std::memcmp(bytes.data(), "DKIF", 4) != 0 ||
        std::memcmp(bytes.data() + 8, "VP90", 4) != 0)
        throw IOException("This is no video.");
    width = Read<std::uint16_t>(bytes, 12);
    height = Read<std::uint16_t>(bytes, 14);
    const auto rate = Read<std::uint32_t>(bytes, 16);
    const auto scale = Read<std::uint32_t>(bytes, 20);
    if (rate == 0 || scale == 0)
        throw IOException("The video has no frame rate.");

    for (std::size_t offset = std::max<std::size_t>(Read<std::uint16_t>(bytes, 6), FileHeaderSize);
         offset < bytes.size();) {
        if (bytes.size() - offset < FrameHeaderSize)
            throw IOException("The video ends within a picture.");
        const std::size_t size = Read<std::uint32_t>(bytes, offset);
        const auto time = Read<std::uint64_t>(bytes, offset + 4);
        offset += FrameHeaderSize;
        if (bytes.size() - offset < size)
            throw IOException("The video ends within a picture.");
        frames.push_back({double(time) * scale / rate, bytes.subspan(offset, size)});
        offset += size;
    }
    if (frames.empty())
        throw IOException("The video has no pictures.");
}

double VideoClip::Length() const {
    const double last = frames.back().time;
    return frames.size() > 1 ? last * double(frames.size()) / double(frames.size() - 1) : last;
}
