/*
 * Turns a crop in fractions of a texture into a sprite's rectangle in pixels, and supplies the
 * picture's aspect ratio.
 */
#include "ui/render/atlas/TextureData.h"

#include "platform/math/Scalar.h"

DESCRIBE(TextureData) {
    type.Base<DataAsset>()
        PRIVATE_FIELDS(TextureData, texture, cropRect, spriteData, originalAspectRatio);
}

void TextureData::UpdateSpriteData(UISpriteData& destination) const {
    destination.CopyBorderFrom(spriteData);
    destination.CopyExpandFrom(spriteData);
    // Without a texture the borders and expansions have still been handed over, but the
    // destination keeps its old rectangle.
    if (!texture)
        return;
    const float width = float(texture->Width());
    const float height = float(texture->Height());
    destination.SetRect(CeilToInt(width * cropRect.x), CeilToInt(height * cropRect.y),
                        CeilToInt(width * cropRect.width), CeilToInt(height * cropRect.height));
}

float TextureData::OriginalTextureAspectRatio() const {
    return originalAspectRatio > 0 ? originalAspectRatio : float(texture->Width()) / float(texture->Height());
}
