#pragma once

#include "ui/render/images/UIImageWidget.h"

class SpriteNameAnimation;
class UIAtlas;

// Shows a sprite of an atlas, both by their names. A name that the atlas lacks draws nothing.
class UISprite : public UIImageWidget {
public:
    UISprite();

    const Ref<UIAtlas>& Atlas() const { return atlas; }
    void SetAtlas(const Ref<UIAtlas>& value); // together with its name
    const std::string& AtlasName() const { return atlasName; }
    void SetAtlasName(const std::string& value);
    const std::string& SpriteName() const { return mSpriteName; }
    void SetSpriteName(const std::string& value);
    void SetAtlasSprite(const Ptr<UISpriteData>& sprite);

    // Looks the sprite up again at the next fill, after the atlas got another one of the same name.
    void ResetSpriteData();
    // By its name. A new sprite without one gets the common atlas.
    void UpdateAtlas();

    // Shows other sprites of the atlas one after the other. The last one is stopped.
    const Ptr<SpriteNameAnimation>& GetSpriteNameAnimation() const { return spriteNameAnimation; }
    void SetSpriteNameAnimation(const Ptr<SpriteNameAnimation>& value);

    Ref<Material> GetMaterial() const override;
    float ResolutionScale() const override;
    float PixelScale() const override;
    Ptr<UISpriteData> GetSpriteData() override;

protected:
    void OnAwake() override { UpdateAtlas(); }
    void HandleDestroy() override;

private:
    void ChangeAtlas(const Ref<UIAtlas>& value);

    Ref<UIAtlas> atlas;
    std::string atlasName;
    std::string mSpriteName;
    bool mSpriteSet = false;
    Ptr<SpriteNameAnimation> spriteNameAnimation;

    REFLECTED(UISprite);
};
