#include "ui/controls/NExternalSprite.h"

#include "content/pictures/TextureProvider.h"
#include "engine/frame/MainThreadInvoker.h"
#include "ui/render/atlas/DynamicAtlas.h"
#include "ui/render/atlas/DynamicAtlasManager.h"
#include "ui/render/core/UIDrawCall.h"
#include "ui/render/images/UISprite.h"

using Kavrin::Util::EngineLib::MainThreadInvoker;

DESCRIBE(NExternalSprite) {
    type.Base<NSpinnerHolder>()
        PRIVATE_FIELDS(NExternalSprite, imageUrl, dynamicAtlasName, releaseOnVisibilityChange);
}

void NExternalSprite::CreateContent() {
    NSpinnerHolder::CreateContent();
    SetWidget<UISprite>();
}

void NExternalSprite::OnAwake() {
    NSpinnerHolder::OnAwake();
    dynamicAtlas = DynamicAtlasManager::Instance().GetAtlasByName(dynamicAtlasName);
}

void NExternalSprite::OnStart() {
    NSpinnerHolder::OnStart();
    if (imageShown)
        return;
    Sprite()->SetSpriteName("");
    if (!GeneratingInProgress())
        AcquireSprite();
}

void NExternalSprite::SetDynamicAtlasName(const std::string& value) {
    if (dynamicAtlasName == value)
        return;
    dynamicAtlasName = value;
    SetDynamicAtlas(DynamicAtlasManager::Instance().GetAtlasByName(value));
}

void NExternalSprite::SetDynamicAtlas(const Ptr<DynamicAtlas>& value) {
    if (dynamicAtlas == value)
        return;
    ReleaseSprite();
    dynamicAtlas = value;
    AcquireSprite();
}

void NExternalSprite::SetSpriteUrl(const std::string& value) {
    if (imageUrl == value)
        return;
    ReleaseSprite();
    imageUrl = value;
    SetImageShown(false);
    AcquireSprite();
}

void NExternalSprite::AcquireSprite() {
    if (imageUrl.empty()) {
        ShowNothing();
        return;
    }
    if (!dynamicAtlas || !ShouldAcquireImage())
        return;
    if (!dynamicAtlas->AcquireByName(imageUrl)) {
        GenerateTexture(Bind<&NExternalSprite::TextureGenerated>(this));
        return;
    }
    ShowSprite();
    FollowAtlas(true);
}

void NExternalSprite::GenerateTexture(TextureHandler callback) {
    if (!callback)
        return;
    const Ptr<Url> url = Url::Create(imageUrl);
    textureAcquiredListener = Bind(this, [this, url, callback](const Ref<Texture>& texture) {
        const TextureHandler request = std::exchange(textureAcquiredListener, nullptr);
        callback(texture);
        TextureProvider::Instance().Release(url, request); // the atlas has its own copy
    });
    const TextureHandler request = textureAcquiredListener; // may be gone when the call returns
    TextureProvider::Instance().Acquire(url, request);
    if (!imageShown && GeneratingInProgress()) {
        Sprite()->SetSpriteName("");
        ShowSpinner();
    }
}

void NExternalSprite::CancelGenerating() {
    if (const TextureHandler request = std::exchange(textureAcquiredListener, nullptr))
        TextureProvider::Instance().Release(Url::Create(imageUrl), request);
}

void NExternalSprite::ShowSprite() {
    HideSpinner();
    const Ref<UISprite> sprite = Sprite();
    sprite->SetSpriteName(imageUrl);
    if (sprite->Atlas() != dynamicAtlas->GetUIAtlas()) {
        sprite->SetAtlas(dynamicAtlas->GetUIAtlas());
    } else {
        sprite->ResetSpriteData();
        sprite->MarkAsChanged(true);
    }
    SetImageShown(true);
}

void NExternalSprite::ShowNothing() {
    HideSpinner();
    Sprite()->SetSpriteName("");
    SetImageShown(false);
}

void NExternalSprite::FollowAtlas(bool follow) {
    const auto changed = Bind<&NExternalSprite::AtlasTextureChanged>(this);
    const auto lost = Bind<&NExternalSprite::AtlasTextureLost>(this);
    dynamicAtlas->Unsubscribe(DynamicAtlas::TextureChanged, changed);
    dynamicAtlas->Unsubscribe(DynamicAtlas::TextureLost, lost);
    if (!follow)
        return;
    dynamicAtlas->Subscribe(DynamicAtlas::TextureChanged, changed);
    dynamicAtlas->Subscribe(DynamicAtlas::TextureLost, lost);
}

void NExternalSprite::TextureGenerated(const Ref<Texture>& texture) {
    if (!dynamicAtlas || !ShouldAcquireImage())
        return;
    if (!texture || !dynamicAtlas->Acquire(texture)) {
        ShowNothing();
        return;
    }
    ShowSprite();
    FollowAtlas(true);
}

void NExternalSprite::TextureRegenerated(const Ref<Texture>& texture) {
    if (!dynamicAtlas || !ShouldAcquireImage())
        return;
    if (texture && dynamicAtlas->ContainsTexture(imageUrl))
        dynamicAtlas->OverwriteOldTexture(texture);
    else if (!texture || !dynamicAtlas->Acquire(texture)) {
        ShowNothing();
        return;
    }
    ShowSprite();
}

void NExternalSprite::AtlasTextureChanged() {
    if (!dynamicAtlas)
        return;
    HideSpinner();
    const Ref<UISprite> sprite = Sprite();
    if (!sprite->DrawCall())
        return;
    sprite->DrawCall()->SetMainTexture(dynamicAtlas->AtlasTexture());
    sprite->MarkAsChanged(true);
}

void NExternalSprite::AtlasTextureLost() {
    SetImageShown(false);
    if (!dynamicAtlas->ContainsTexture(imageUrl) || !ShouldAcquireImage())
        return;
    Sprite()->SetSpriteName("");
    ShowSpinner();
    constexpr int FramesUntilRegeneration = 3;
    MainThreadInvoker::InvokeAfterFrames(FramesUntilRegeneration, [self = Ref<NExternalSprite>(this)] {
        // It may have lost its address since, or wait for another picture.
        if (self && !self->imageUrl.empty() && !self->GeneratingInProgress())
            self->GenerateTexture(Bind<&NExternalSprite::TextureRegenerated>(self));
    });
}

void NExternalSprite::ReleaseSprite() {
    CancelGenerating();
    if (!dynamicAtlas || imageUrl.empty())
        return;
    if (imageShown) {
        dynamicAtlas->Release(imageUrl);
        SetImageShown(false);
    }
    FollowAtlas(false);
}

void NExternalSprite::SetGlobalVisible(bool value) {
    const bool before = GlobalVisible();
    NSpinnerHolder::SetGlobalVisible(value);
    if (before == GlobalVisible() || !ReleaseOnVisibilityChange())
        return;
    if (!GlobalVisible())
        ReleaseSprite();
    else if (!imageShown && !GeneratingInProgress())
        AcquireSprite();
}

void NExternalSprite::SetImageShown(bool value) {
    if (std::exchange(imageShown, value) == value || isDestroying)
        return;
    EventArgs args(this);
    Dispatch(ImageShownChanged, args);
}

void NExternalSprite::HandleDestroy() {
    isDestroying = true;
    NSpinnerHolder::HandleDestroy();
    ReleaseSprite();
}
