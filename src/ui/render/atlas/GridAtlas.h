#pragma once

#include "ui/render/atlas/DynamicAtlas.h"

// For pictures of one size, which lie in rows. A new one takes the place of one that nobody shows, when there is no other.
class GridAtlas final : public DynamicAtlas {
public:
    // Its first texture has room for so many.
    GridAtlas(std::string atlasName, const Vector2& maxSize, const Vector2& spriteSize, int initialCapacity);

    const Vector2& SpriteSize() const { return spriteSize; }
    void SetSpriteSize(const Vector2& value) { spriteSize = value; }
    // Only until the first picture.
    void ChangeSize(const Vector2& newMaxSize, const Vector2& newSpriteSize);

    // (0, 0) when not even one fits into the width.
    static Vector2 GetMinimumTextureSize(int spriteCount, const Vector2& spriteSize, int maxTextureWidth);
    Rect CalculateSpritePosition(int index, const Texture& texture) const;

protected:
    bool AddTextures(const Textures& textures) override;

private:
    const int initialCapacity;
    Vector2 spriteSize;
};
