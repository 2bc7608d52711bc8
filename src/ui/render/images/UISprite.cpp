#include "ui/render/images/UISprite.h"

#include "core/text/StringExtensions.h"
#include "platform/render/Material.h"
#include "settings/fonts/AtlasSettings.h"
#include "settings/gui/GuiSettings.h"
#include "ui/addons/PanelAddon.h"
#include "ui/addons/SpriteNameAnimation.h"
#include "ui/components/NComponent.h"
#include "ui/render/atlas/UIAtlas.h"

DESCRIBE(UISprite) {
    type.Base<UIImageWidget>()
        PRIVATE_FIELDS(UISprite, atlas, atlasName)
        .PrivateField("spriteName", &UISprite::mSpriteName);
}

UISprite::UISprite() : mSpriteName(GuiSettings::Instance().DefaultSpriteName) {}

void UISprite::HandleDestroy() {
    UIImageWidget::HandleDestroy();
    if (spriteNameAnimation)
        spriteNameAnimation->Stop(true);
    spriteNameAnimation = nullptr;
    atlas = nullptr;
}

Ref<Material> UISprite::GetMaterial() const { return atlas ? atlas->SpriteMaterial() : nullptr; }
float UISprite::ResolutionScale() const {
    return atlas ? atlas->AtlasResolutionScale() : UIImageWidget::ResolutionScale();
}
float UISprite::PixelScale() const { return atlas ? atlas->PixelSize() : UIImageWidget::PixelScale(); }

void UISprite::SetAtlas(const Ref<UIAtlas>& value) {
    ChangeAtlas(value);
    atlasName = value ? value->Name() : std::string();
}

void UISprite::SetAtlasName(const std::string& value) {
    if (value == atlasName)
        return;
    ChangeAtlas(AtlasSettings::Instance().GetAtlas(value));
    atlasName = value;
    if (MyComponentExists())
        if (const Ref<PanelAddon> drawingPanel = MyComponent()->PanelThatDrawsMe())
            drawingPanel->SetDirty();
}

void UISprite::ChangeAtlas(const Ref<UIAtlas>& value) {
    if (value == atlas)
        return;
    // Another material can't be drawn in the same draw call.
    SetDrawCall(nullptr);
    atlas = value;
    ResetSpriteData();
    if (mSpriteName.empty() && atlas && !atlas->SpriteList().empty())
        SetAtlasSprite(atlas->SpriteList().front());
    MarkAsChanged(true);
}

void UISprite::UpdateAtlas() {
    using Kavrin::Util::BaseLib::StringExtensions::IsNullOrWhiteSpace;
    if (!IsNullOrWhiteSpace(atlasName))
        ChangeAtlas(AtlasSettings::Instance().GetAtlas(atlasName));
    // Files name an atlas only where it is another one.
    if (!atlas && (IsMadeByFile() || mSpriteName == GuiSettings::Instance().DefaultSpriteName))
        SetAtlas(GuiSettings::Instance().CommonAtlas());
}

void UISprite::SetSpriteName(const std::string& value) {
    if (value == mSpriteName)
        return;
    mSpriteName = value;
    ResetSpriteData();
    MarkAsChanged(true);
}

void UISprite::ResetSpriteData() {
    mSprite = nullptr;
    mSpriteSet = false;
}

void UISprite::SetAtlasSprite(const Ptr<UISpriteData>& sprite) {
    mSpriteSet = true;
    mSpriteName = sprite ? sprite->name : mSprite ? mSprite->name : std::string();
    mSprite = sprite;
    MarkAsChanged(true);
}

Ptr<UISpriteData> UISprite::GetSpriteData() {
    if (mSpriteSet && mSprite)
        return mSprite;
    mSprite = nullptr;
    if (!atlas)
        return nullptr;
    // An empty name stands for the first one.
    if (!mSpriteName.empty())
        mSprite = atlas->GetSprite(mSpriteName);
    else if (!atlas->SpriteList().empty())
        mSprite = atlas->SpriteList().front();
    mSpriteSet = bool(mSprite);
    if (mSprite)
        mSpriteName = mSprite->name;
    return mSprite;
}

void UISprite::SetSpriteNameAnimation(const Ptr<SpriteNameAnimation>& value) {
    if (value == spriteNameAnimation)
        return;
    if (spriteNameAnimation && spriteNameAnimation->IsPlaying())
        spriteNameAnimation->Stop(false);
    spriteNameAnimation = value;
}
