#include "ui/render/images/UITexture.h"

#include "ui/render/atlas/TextureData.h"
#include "ui/render/core/UIDrawCall.h"
#include "ui/render/core/UIPanel.h"
#include "ui/render/core/UIShaders.h"

DESCRIBE(UITexture) {
    type.Base<UIImageWidget>()
        .PrivateField("uvRect", &UITexture::mRect)
        .PrivateField("shader", &UITexture::mShader)
        .PrivateField("texture", &UITexture::mTexture)
        .PrivateField("textureData", &UITexture::textureData)
        .PrivateField("material", &UITexture::mMaterial);
}

void UITexture::InitTexture() {
    if (mMaterial) {
        // Others may draw with the material of the scene.
        mMaterial = MakeObject<Material>(*mMaterial);
        ownsMaterial = true;
        if (mTexture) // one shape for many pictures
            mMaterial->SetMainTexture(mTexture);
    } else if (mTexture) {
        SetMainTexture(mTexture);
    }
    if (textureData)
        SetMainTexture(textureData->GetTexture());
}

void UITexture::HandleDestroy() {
    UIImageWidget::HandleDestroy();
    Cleanup();
}

void UITexture::Cleanup() {
    Destroy(mDynamicMat);
    mDynamicMat = nullptr;
    if (std::exchange(ownsMaterial, false)) {
        Destroy(mMaterial);
        mMaterial = nullptr;
    }
}

void UITexture::SetUvRect(const Rect& value) {
    if (value == mRect)
        return;
    mRect = value;
    MarkAsChanged(true);
}

bool UITexture::HasOwnDrawCall() const { return DrawCall() && DrawCall()->NumberOfWidgets() == 1; }

void UITexture::RebuildPanel() {
    if (Panel())
        Panel()->SetDirty();
}

Ref<Shader> UITexture::GetShader() {
    if (mShader)
        return mShader;
    if (const Ref<Material> material = GetMaterial())
        mShader = material->GetShader();
    if (const Ref<::Shader> hardcoded = HardcodedShader())
        mShader = hardcoded;
    if (!mShader)
        mShader = GUIShader::KavrinUnified;
    return mShader;
}

void UITexture::SetShader(const Ref<::Shader>& value) {
    if (value == mShader)
        return;
    mShader = value;
    if (const Ref<Material> material = GetMaterial())
        material->SetShader(value);
    RebuildPanel();
    mPMA = std::nullopt;
    MarkAsChanged(true);
}

Ref<Material> UITexture::GetMaterial() const {
    if (mMaterial)
        return mMaterial;
    if (!mDynamicMat && !mCreatingMat) {
        UITexture& self = const_cast<UITexture&>(*this);
        self.mCreatingMat = true;
        self.mDynamicMat = self.GenerateMaterial();
        self.mCreatingMat = false;
    }
    return mDynamicMat;
}

Ref<Material> UITexture::GenerateMaterial() {
    Cleanup();
    const Ref<Material> material = MakeObject<Material>(GetShader());
    material->SetMainTexture(mTexture);
    mPMA = false;
    return material;
}

void UITexture::SetMaterial(const Ref<Material>& value) {
    if (value == mMaterial)
        return;
    Cleanup();
    mMaterial = value;
    mPMA = std::nullopt;
    if (value && HasOwnDrawCall())
        DrawCall()->SetMaterial(value);
    else if (!value || IsDrawable())
        RebuildPanel();
    // Another picture, a mask: other corners. The draw call's new copy doesn't know their colours yet.
    MarkAsChanged(true);
}

Ref<Texture> UITexture::MainTexture() const { return mMaterial ? mMaterial->MainTexture() : mTexture; }

void UITexture::SetMainTexture(const Ref<Texture>& value) {
    const Ref<Material> material = GetMaterial();
    if (!material)
        return;
    mTexture = value;
    material->SetMainTexture(value);
    if (HasOwnDrawCall())
        DrawCall()->SetMainTexture(value);
    else if (IsDrawable())
        RebuildPanel();
    // Another size or none: other corners.
    MarkAsChanged(true);
}

void UITexture::SetTextureData(const Ref<TextureData>& value) {
    if (value == textureData)
        return;
    textureData = value;
    if (textureData)
        SetMainTexture(textureData->GetTexture());
}

bool UITexture::UsePremultipliedAlpha() {
    if (!mPMA)
        mPMA = UIShaderParams::IsPremultiplied(GetMaterial());
    return *mPMA;
}

float UITexture::OriginalAspectRatioFix() const {
    const Ref<Texture> texture = MainTexture();
    if (!textureData || !texture)
        return 1;
    return textureData->OriginalTextureAspectRatio() / float(texture->Width()) * float(texture->Height());
}

Ptr<UISpriteData> UITexture::GetSpriteData() {
    if (!spriteData)
        spriteData = MakePtr<UISpriteData>();
    if (textureData) {
        textureData->UpdateSpriteData(*spriteData);
        if (textureData->GetTexture())
            return spriteData;
    }
    if (const Ref<Texture> texture = MainTexture()) {
        const auto pixels = [](int length, float share) { return int(std::ceil(float(length) * share)); };
        const int height = pixels(texture->Height(), mRect.height);
        spriteData->SetRect(pixels(texture->Width(), mRect.x),
                            texture->Height() - pixels(texture->Height(), mRect.y) - height,
                            pixels(texture->Width(), mRect.width), height);
    }
    return spriteData;
}
