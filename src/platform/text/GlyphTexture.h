#pragma once

#include "platform/render/Texture.h"

#include <optional>

// White, with the shapes of letters in its alpha. Grows when it is full; what is in it keeps its place.
class GlyphTexture final : public Texture {
public:
    GlyphTexture();

    struct Place {
        int x;
        int y;
    };
    // None when the largest texture is full.
    std::optional<Place> Add(const unsigned char* coverage, int pitch, int width, int height);
    void Clear();

    unsigned Handle() override;

private:
    bool Grow();
    std::optional<Place> Reserve(int width, int height);

    std::vector<unsigned char> coverage;
    // Letters stand side by side on shelves.
    struct Shelf {
        int y;
        int height;
        int used;
    };
    std::vector<Shelf> shelves;
    int shelvesEnd = 0;

    int sentWidth = 0;
    int sentHeight = 0;
    // The rows that changed since.
    int changedFrom = 0;
    int changedTo = 0;
};
