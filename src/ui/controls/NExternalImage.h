#pragma once

#include "ui/controls/NSpinnerHolder.h"

class Texture;

// Shows a picture of the network: while it loads a spinner over the placeholder, which is what the widget shows without an
// address.
class NExternalImage : public NSpinnerHolder {
public:
    // Also when there is no such picture.
    inline static const EventType ImageShownChanged =
        Kavrin::Util::EventManagement::EventManager::CreateEventType("Image Shown Changed");

    const std::string& ImageUrl() const { return imageUrl; }
    void SetImageUrl(const std::string& value);
    bool ImageShown() const { return imageShown; }

    // Otherwise a picture that can't be had leaves nothing to see.
    bool ForceEmptyTextureOnFail = false;

protected:
    // The last picture that didn't come from an address, else an empty one.
    virtual Ref<Texture> EmptyUrlTexture();

    void CreateContent() override;
    void OnStart() override;
    void HandleDestroy() override;

private:
    void AcquireImage();
    void ReleaseImage();
    void TextureAcquired(const Ref<Texture>& texture);
    void RememberPlaceholder();
    void SetImageShown(bool value);

    std::string imageUrl;
    Ref<Texture> placeholder;
    Ref<Texture> downloaded;
    std::string acquiredUrl; // whose picture it holds or waits for
    bool imageShown = false;
    bool isDestroying = false;

    REFLECTED(NExternalImage);
};
