#pragma once

#include "ui/render/atlas/DynamicAtlas.h"
#include "ui/render/atlas/TexturePacker.h"

// For pictures of any size. When one doesn't fit, those that nobody shows are dropped, and the others are packed anew.
class AbsoluteAtlas final : public DynamicAtlas {
public:
    static constexpr Vector2 DefaultInitialSize{64, 64};

    AbsoluteAtlas(std::string atlasName, const Vector2& maxSize, const Vector2& initialSize = DefaultInitialSize);

    // The smallest size, doubled from the first one, whose area is enough for the used pictures and these.
    bool TryFindingMinimalAtlasTextureSize(const Textures& textures, Vector2& size) const;
    bool TryResizingSmallerEdge(Vector2& size) const;

protected:
    bool AddTextures(const Textures& textures) override;

private:
    enum class Counting { All, Used };
    float MinimalAtlasTextureArea(const Textures& textures, Counting counting) const;
    bool FindSize(const Textures& textures, Counting counting, Vector2& size) const;
    bool AddToFreePlaces(const Textures& textures);
    bool Repack(const Textures& textures);

    const Vector2 initialSize;
    TexturePacker packer;
};
