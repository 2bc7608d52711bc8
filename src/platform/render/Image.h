#pragma once

#include "platform/math/Color.h"

#include <span>
#include <string>
#include <vector>

// A picture in memory. Its first row is the lowest, as in textures.
struct Image {
    int width = 0;
    int height = 0;
    std::vector<Color32> pixels;

    Image() = default;
    Image(int width, int height, Color32 fill = {0, 0, 0, 0});

    bool IsEmpty() const { return pixels.empty(); }
    Color32& At(int x, int y) { return pixels[std::size_t(y) * std::size_t(width) + std::size_t(x)]; }
    const Color32& At(int x, int y) const { return pixels[std::size_t(y) * std::size_t(width) + std::size_t(x)]; }

    struct Size {
        int width = 0;
        int height = 0;
    };
    // Of a PNG or JPEG, from its head. Throws IOException when it is neither, has no end or is too large.
    static Size SizeOf(std::span<const std::uint8_t> file);
    // Throws IOException when it is broken, too.
    static Image Decode(std::span<const std::uint8_t> file);
    static Image Load(const std::string& path);
    void SavePng(const std::string& path) const;
};

// How far apart two pictures are: the share of pixels that differ by more than the tolerance in any channel. 1 when
// their sizes differ.
float Difference(const Image& a, const Image& b, int tolerance);
