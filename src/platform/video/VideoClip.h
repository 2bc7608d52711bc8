#pragma once

#include "platform/base/Object.h"
#include "platform/base/Reflect.h"

#include <cstdint>
#include <span>
#include <vector>

// A video: an IVF file with VP9 pictures. It has no sound.
class VideoClip final : public Object {
    REFLECTED(VideoClip);

public:
    // Throws IOException when it is none, or broken.
    explicit VideoClip(std::vector<std::uint8_t> file);

    int Width() const { return width; }
    int Height() const { return height; }
    int FrameCount() const { return int(frames.size()); }
    double Length() const; // in seconds

    // For VideoDecoder.
    struct Frame {
        double time; // in seconds
        std::span<const std::uint8_t> data;
    };
    const Frame& FrameAt(int index) const { return frames.at(std::size_t(index)); }

private:
    std::vector<std::uint8_t> file;
    int width = 0;
    int height = 0;
    std::vector<Frame> frames;
};
