#pragma once

#include "platform/math/Rect.h"
#include "platform/render/Material.h"
#include "ui/render/images/UIImageWidget.h"

class TextureData;

// Shows a picture that belongs to no atlas, or a part of it. Makes its own material unless it is given one.
class UITexture : public UIImageWidget {
public:
    // In texture coordinates.
    const Rect& UvRect() const { return mRect; }
    void SetUvRect(const Rect& value);

    Ref<::Shader> GetShader();
    void SetShader(const Ref<::Shader>& value);
    bool HasDynamicMaterial() const { return bool(mDynamicMat); }
    Ref<Material> GetMaterial() const override;
    void SetMaterial(const Ref<Material>& value) override;
    Ref<Texture> MainTexture() const override;
    void SetMainTexture(const Ref<Texture>& value) override;
    // A picture with borders, a crop and its original proportions. Takes the place of the main texture.
    const Ref<TextureData>& GetTextureData() const { return textureData; }
    void SetTextureData(const Ref<TextureData>& value);

    bool UsePremultipliedAlpha() override;
    Ptr<UISpriteData> GetSpriteData() override;
    float OriginalAspectRatioFix() const override;

protected:
    // For those that are always drawn with the same one.
    virtual Ref<::Shader> HardcodedShader() const { return nullptr; }
    virtual Ref<Material> GenerateMaterial();

    void OnAwake() override { InitTexture(); }
    void HandleDestroy() override;

private:
    void InitTexture();
    void Cleanup();
    // True when nobody else draws with the draw call's material.
    bool HasOwnDrawCall() const;
    void RebuildPanel();

    Rect mRect{0, 0, 1, 1};
    Ref<::Shader> mShader;
    Ref<Texture> mTexture;
    Ref<TextureData> textureData;
    Ref<Material> mMaterial;
    bool ownsMaterial = false; // a copy of the one that it was given
    Ptr<UISpriteData> spriteData;
    bool mCreatingMat = false;
    Ref<Material> mDynamicMat;
    std::optional<bool> mPMA;

    REFLECTED(UITexture);
};
