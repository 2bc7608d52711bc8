#pragma once

#include "platform/base/Callback.h"
#include "ui/controls/NSpinnerHolder.h"

class DynamicAtlas;
class Texture;

// Shows a picture of the network as a sprite of an atlas that it shares with others.
class NExternalSprite : public NSpinnerHolder {
public:
    using TextureHandler = Callback<void(const Ref<Texture>& texture)>;

    inline static const EventType ImageShownChanged =
        Kavrin::Util::EventManagement::EventManager::CreateEventType("Image Shown Changed");

    const std::string& SpriteUrl() const { return imageUrl; }
    void SetSpriteUrl(const std::string& value);
    const std::string& DynamicAtlasName() const { return dynamicAtlasName; }
    void SetDynamicAtlasName(const std::string& value);
    const Ptr<DynamicAtlas>& GetDynamicAtlas() const { return dynamicAtlas; }
    void SetDynamicAtlas(const Ptr<DynamicAtlas>& value);

    // Its place in the atlas is free while nobody sees it.
    virtual bool ReleaseOnVisibilityChange() const { return releaseOnVisibilityChange; }
    virtual void SetReleaseOnVisibilityChange(bool value) { releaseOnVisibilityChange = value; }

    bool ImageShown() const { return imageShown; }
    bool ShouldAcquireImage() const { return GlobalVisible() || !ReleaseOnVisibilityChange(); }

    void SetGlobalVisible(bool value) override;

protected:
    // Brings the picture for the atlas, or none. These three go together.
    virtual void GenerateTexture(TextureHandler callback);
    virtual void CancelGenerating();
    virtual bool GeneratingInProgress() const { return bool(textureAcquiredListener); }

    void CreateContent() override;
    void OnAwake() override;
    void OnStart() override;
    void HandleDestroy() override;

private:
    void AcquireSprite();
    void ReleaseSprite();
    void ShowSprite();
    void ShowNothing();
    void FollowAtlas(bool follow);
    void TextureGenerated(const Ref<Texture>& texture);
    void TextureRegenerated(const Ref<Texture>& texture);
    void AtlasTextureChanged();
    void AtlasTextureLost();
    void SetImageShown(bool value);

    std::string imageUrl;
    std::string dynamicAtlasName;
    bool releaseOnVisibilityChange = false;
    Ptr<DynamicAtlas> dynamicAtlas;
    TextureHandler textureAcquiredListener;
    bool imageShown = false;
    bool isDestroying = false;

    REFLECTED(NExternalSprite);
};
