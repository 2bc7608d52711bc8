/*
 * Shows a picture fetched by its address, with a placeholder and a spinner while it is on its way.
 * Setting an address gives back the old texture, asks TextureProvider for the new one and waits
 * for TextureAcquired. acquiredUrl remembers what must be released, and imageShown whether an
 * answer has come.
 */
#include "ui/controls/NExternalImage.h"

#include "content/pictures/TextureProvider.h"
#include "engine/resources/NResources.h"
#include "ui/render/images/UITexture.h"

using Kavrin::Util::EngineLib::NResources;

DESCRIBE(NExternalImage) {
    type.Base<NSpinnerHolder>()
        .PrivateField("imageUrl", &NExternalImage::imageUrl)
        .Field("ForceEmptyTextureOnFail", &NExternalImage::ForceEmptyTextureOnFail)
        PRIVATE_FIELDS(NExternalImage, placeholder, downloaded);
}

void NExternalImage::CreateContent() {
    NSpinnerHolder::CreateContent();
    SetWidget<UITexture>();
}

void NExternalImage::OnStart() {
    NSpinnerHolder::OnStart();
    if (imageShown)
        return;
    // An address already asked for isn't asked for twice; the placeholder stands in until its
    // answer comes.
    if (imageUrl.empty() || !acquiredUrl.empty())
        GetTexture()->SetMainTexture(EmptyUrlTexture());
    else // the address came with a template or a copy
        AcquireImage();
}

void NExternalImage::SetImageUrl(const std::string& value) {
    if (imageUrl == value)
        return;
    // Comes before the new address is stored and tells listeners that the old image is gone.
    ReleaseImage();
    imageUrl = value;
    AcquireImage();
}

void NExternalImage::RememberPlaceholder() {
    // The downloaded texture is never taken for the placeholder, or an old picture would come back
    // as the empty one.
    const Ref<Texture> current = GetTexture()->MainTexture();
    if (current && current != downloaded)
        placeholder = current;
}

Ref<Texture> NExternalImage::EmptyUrlTexture() {
    RememberPlaceholder();
    if (!placeholder)
        placeholder = NResources::Load<Texture>("Empty1x1");
    return placeholder;
}

void NExternalImage::AcquireImage() {
    if (!imageUrl.empty()) {
        acquiredUrl = imageUrl;
        const bool isThere = TextureProvider::Instance().Acquire(Url::Create(imageUrl),
                                                                 Bind<&NExternalImage::TextureAcquired>(this));
        // The answer can come while Acquire is still running; the placeholder must not cover it
        // then.
        if (imageShown)
            return;
        if (!isThere) {
            GetTexture()->SetMainTexture(EmptyUrlTexture());
            ShowSpinner();
            return;
        }
    }
    GetTexture()->SetMainTexture(EmptyUrlTexture());
    HideSpinner();
}

void NExternalImage::TextureAcquired(const Ref<Texture>& texture) {
    HideSpinner();
    // Before downloaded is overwritten, as the comparison needs its old value.
    RememberPlaceholder();
    if (texture || !ForceEmptyTextureOnFail) {
        downloaded = texture;
        if (texture) { // offers and the like are shown much smaller than they are
            TextureOptions options = texture->Options();
            options.filter = TextureFilter::Trilinear;
            texture->SetOptions(options);
        }
        GetTexture()->SetMainTexture(texture);
    } else {
        GetTexture()->SetMainTexture(EmptyUrlTexture());
    }
    // Also set after a failure: it means that the request is over.
    SetImageShown(true);
}

void NExternalImage::ReleaseImage() {
    // Emptied first, so a second call releases nothing.
    const std::string url = std::exchange(acquiredUrl, {});
    if (!url.empty())
        TextureProvider::Instance().Release(Url::Create(url), Bind<&NExternalImage::TextureAcquired>(this));
    SetImageShown(false);
}

void NExternalImage::SetImageShown(bool value) {
    // The flag changes even during destruction, but no event goes out then.
    if (std::exchange(imageShown, value) == value || isDestroying)
        return;
    EventArgs args(this);
    Dispatch(ImageShownChanged, args);
}

void NExternalImage::HandleDestroy() {
    // Set first, because ReleaseImage below would otherwise tell listeners.
    isDestroying = true;
    NSpinnerHolder::HandleDestroy();
    ReleaseImage();
}
