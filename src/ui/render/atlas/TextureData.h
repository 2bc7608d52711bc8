#pragma once

#include "platform/assets/DataAsset.h"
#include "platform/base/Ref.h"
#include "platform/render/Texture.h"
#include "ui/render/atlas/UISpriteData.h"

// A picture outside any atlas, with what else its widget must know: which part to show, and its borders.
class TextureData final : public DataAsset {
public:
    const Ref<::Texture>& GetTexture() const { return texture; }
    void SetTexture(const Ref<::Texture>& value) { texture = value; }
    // In fractions of the texture, from its upper left corner.
    const Rect& CropRect() const { return cropRect; }
    void SetCropRect(const Rect& value) { cropRect = value; }
    const UISpriteData& SpriteData() const { return spriteData; }

    // Hands over borders, expansions and the crop in pixels.
    void UpdateSpriteData(UISpriteData& destination) const;
    // Width by height before the picture was made fit for a texture.
    float OriginalTextureAspectRatio() const;

private:
    Ref<::Texture> texture;
    Rect cropRect{0, 0, 1, 1};
    UISpriteData spriteData;
    float originalAspectRatio = 0; // that of the texture, unless it is above 0

    REFLECTED(TextureData);
};
