/*
 * Lays sprites of one size out in equal cells, numbered row by row from the top, and decides when
 * the texture must grow. Adding pictures first computes the size that is needed, then moves the
 * old sprites if the present texture is too small, then draws the new ones and tells listeners
 * last. A cell's place depends on the texture's width, so the same index can move when the texture
 * changes.
 */
#include "ui/render/atlas/GridAtlas.h"

#include "platform/base/Format.h"

#include <bit>

static std::string Written(const Vector2& size) {
    return FormatInvariant("({0:F1}, {1:F1})", size.x, size.y);
}

// Fractions are rounded up first: 128.5 becomes 129 and then 256, while 128 stays 128.
static float NextPowerOfTwo(float length) {
    return float(std::bit_ceil(unsigned(std::ceil(length))));
}

GridAtlas::GridAtlas(std::string atlasName, const Vector2& maxSize, const Vector2& spriteSize, int initialCapacity)
    : DynamicAtlas(std::move(atlasName), maxSize), initialCapacity(initialCapacity), spriteSize(spriteSize) {}

void GridAtlas::ChangeSize(const Vector2& newMaxSize, const Vector2& newSpriteSize) {
    if (!IsEmpty())
        return;
    SetMaxSize(newMaxSize);
    spriteSize = newSpriteSize;
}

Vector2 GridAtlas::GetMinimumTextureSize(int spriteCount, const Vector2& spriteSize, int maxTextureWidth) {
    const float cellWidth = spriteSize.x + 2 * Padding;
    const float cellHeight = spriteSize.y + 2 * Padding;
    const int columns = int(float(maxTextureWidth) / cellWidth);
    if (columns == 0) {
        NLog::FatalError(FormatInvariant("Sprites with size: {0} cannot fit in atlas with maximum width: {1}",
                                         Written(spriteSize), maxTextureWidth));
        return {};
    }
    // When one row is enough, the width shrinks to it: with cells of 64 by 64 and a width of 512,
    // 3 sprites get 256 by 64. Otherwise the full width is used: 20 sprites need 3 rows of 8,
    // whose height of 192 is rounded up to 256.
    if (columns >= spriteCount)
        return {NextPowerOfTwo(float(spriteCount) * cellWidth), NextPowerOfTwo(cellHeight)};
    const int rows = (spriteCount + columns - 1) / columns;
    return {float(maxTextureWidth), NextPowerOfTwo(cellHeight * float(rows))};
}

Rect GridAtlas::CalculateSpritePosition(int index, const Texture& texture) const {
    const float cellWidth = spriteSize.x + 2 * Padding;
    const float cellHeight = spriteSize.y + 2 * Padding;
    // At least one column, or a texture narrower than a cell would cause a division by 0 below.
    const int columns = std::max(1, int(float(texture.Width()) / cellWidth));
    return {float(index % columns) * cellWidth, float(index / columns) * cellHeight, cellWidth, cellHeight};
}

bool GridAtlas::AddTextures(const Textures& textures) {
    const int count = int(NeededUIAtlas().SpriteList().size());
    // Unused sprites keep their cells but can give them up: with 10 listed, 6 of them used, and 3
    // new, the larger of 10 and 9 asks for 10 cells, unless the initial capacity is higher.
    const int needed = std::max({count, int(textures.size()) + UsedSpriteCount(), initialCapacity});
    const Vector2 size = GetMinimumTextureSize(needed, spriteSize, int(MaxSize().x));
    if (size.x == 0)
        return false;
    if (size.x > MaxSize().x || size.y > MaxSize().y) {
        NLog::FatalError(FormatInvariant("Atlas: {0} with maximum size: {1} cannot support size {2}", AtlasName(),
                                         Written(MaxSize()), Written(size)));
        return false;
    }
    const Positions positions = [this](int index, const Texture& texture) {
        return CalculateSpritePosition(index, texture);
    };
    const bool grows = IsEmpty() || size.x > TextureSize().x || size.y > TextureSize().y;
    if (grows)
        DrawOldAtlas(CreateRenderTexture(size), positions);
    DrawNewTextures(textures, positions, count, true);
    if (grows)
        DispatchTextureChanged();
    return true;
}
