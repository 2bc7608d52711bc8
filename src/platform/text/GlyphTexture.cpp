/*
 * Packs the shapes of letters into one byte per pixel in memory and sends them to OpenGL when the
 * texture is next used. Add finds a place through Reserve, which lays boxes side by side on
 * shelves, and calls Grow until one fits or the largest size is reached. The changed rows are
 * gathered in changedFrom and changedTo, so Handle can send many new letters at once.
 */
#include "platform/text/GlyphTexture.h"

#include "platform/render/GraphicsState.h"

#include <epoxy/gl.h>

namespace {

constexpr int StartSize = 512;
// Grow only doubles, so this has to be StartSize times a power of two for the sides to end exactly
// on it.
constexpr int MaxSize = 4096;
// Clear pixels between letters, so that smooth drawing takes nothing from a neighbour.
constexpr int Gap = 1;

} // namespace

GlyphTexture::GlyphTexture() : Texture(StartSize, StartSize, {TextureWrap::Clamp, TextureFilter::Bilinear, 1}) {
    Clear();
}

void GlyphTexture::Clear() {
    coverage.assign(std::size_t(width) * std::size_t(height), 0);
    shelves.clear();
    shelvesEnd = 0;
    // Marks every row as changed, since the old letters have to vanish from OpenGL's copy as well.
    // The size stays what it has grown to.
    changedFrom = 0;
    changedTo = height;
}

std::optional<GlyphTexture::Place> GlyphTexture::Add(const unsigned char* source, int pitch, int glyphWidth,
                                                     int glyphHeight) {
    // The gap is reserved but not written, so it stays zero to the right of the letter and above
    // it.
    std::optional<Place> place = Reserve(glyphWidth + Gap, glyphHeight + Gap);
    while (!place && Grow())
        place = Reserve(glyphWidth + Gap, glyphHeight + Gap);
    if (!place)
        return std::nullopt;
    // Letters come with their highest row first.
    for (int row = 0; row < glyphHeight; ++row)
        std::copy_n(source + std::ptrdiff_t(pitch) * (glyphHeight - 1 - row), glyphWidth,
                    coverage.begin() + std::ptrdiff_t(place->y + row) * width + place->x);
    changedFrom = std::min(changedFrom, place->y);
    changedTo = std::max(changedTo, place->y + glyphHeight);
    return place;
}

std::optional<GlyphTexture::Place> GlyphTexture::Reserve(int boxWidth, int boxHeight) {
    Shelf* best = nullptr;
    for (Shelf& shelf : shelves)
        if (shelf.used + boxWidth <= width && shelf.height >= boxHeight && (!best || shelf.height < best->height))
            best = &shelf;
    // A much higher shelf would waste its room, as long as there is room for new ones.
    const bool hasRoom = shelvesEnd + boxHeight <= height && boxWidth <= width;
    // For a box 20 high the limit is 20 + 5 + 2 = 27: a shelf of 27 is still used, one of 28 only
    // if no new shelf fits.
    if (hasRoom && (!best || best->height > boxHeight + boxHeight / 4 + 2)) {
        shelves.push_back({shelvesEnd, boxHeight, 0});
        // Taken after the push, which may have moved all shelves.
        best = &shelves.back();
        shelvesEnd += boxHeight;
    }
    if (!best)
        return std::nullopt;
    const Place place{best->used, best->y};
    best->used += boxWidth;
    return place;
}

bool GlyphTexture::Grow() {
    if (height >= MaxSize && width >= MaxSize)
        return false;
    const int oldWidth = width;
    (height <= width && height < MaxSize ? height : width) *= 2;
    std::vector<unsigned char> larger(std::size_t(width) * std::size_t(height), 0);
    // Row by row, because a new width moves the start of each row in memory while x and y stay the
    // same.
    for (std::size_t row = 0; row * std::size_t(oldWidth) < coverage.size(); ++row)
        std::copy_n(coverage.begin() + std::ptrdiff_t(row) * oldWidth, oldWidth,
                    larger.begin() + std::ptrdiff_t(row) * width);
    coverage = std::move(larger);
    return true;
}

unsigned GlyphTexture::Handle() {
    const bool hasNewSize = sentWidth != width || sentHeight != height;
    if (!hasNewSize && changedFrom >= changedTo)
        return handle;
    if (!handle)
        glGenTextures(1, &handle);
    GraphicsState::BindTexture(GraphicsState::SpareUnit, handle);
    if (hasNewSize) {
        glTexImage2D(GL_TEXTURE_2D, 0, GL_R8, width, height, 0, GL_RED, GL_UNSIGNED_BYTE, coverage.data());
        // The only channel holds the coverage; shaders read it as alpha, with red, green and blue
        // fixed at 1.
        for (const GLenum channel : {GL_TEXTURE_SWIZZLE_R, GL_TEXTURE_SWIZZLE_G, GL_TEXTURE_SWIZZLE_B})
            glTexParameteri(GL_TEXTURE_2D, channel, GL_ONE);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_SWIZZLE_A, GL_RED);
        ApplyOptions();
    } else {
        glTexSubImage2D(GL_TEXTURE_2D, 0, 0, changedFrom, width, changedTo - changedFrom, GL_RED, GL_UNSIGNED_BYTE,
                        coverage.data() + std::ptrdiff_t(changedFrom) * width);
    }
    sentWidth = width;
    sentHeight = height;
    // An empty range, from above to, which the min and max in Add turn into the rows of the next
    // letter.
    changedFrom = height;
    changedTo = 0;
    return handle;
}
