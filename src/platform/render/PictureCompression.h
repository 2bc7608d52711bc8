#pragma once

#include "platform/render/Image.h"

#include <cstdint>

// A picture as graphics chips keep it in memory: blocks of 4 x 4 pixels in 8 bytes, or 16 with alpha (ETC2).
struct CompressedPicture {
    struct Level {
        int width = 0;
        int height = 0;
        std::vector<std::uint8_t> blocks;
    };
    bool hasAlpha = false;
    std::vector<Level> levels; // the picture, then half of it, and so on
    // Of a channel, for the worst of the first levels: the mean of the squares.
    float error = 0;
};

// Takes about half a second for a picture of a million pixels. Any thread.
CompressedPicture Compress(Image picture);
