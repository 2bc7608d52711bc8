#include "ui/render/images/TextureExtensions.h"

#include "platform/render/Graphics.h"
#include "platform/scene/Destruction.h"

Ref<Texture> TextureExtensions::GetReadableCopy(const Ref<Texture>& texture) {
    const Ref<RenderTexture> copy = MakeObject<RenderTexture>(texture->Width(), texture->Height(), 0);
    Graphics::Copy(*texture, copy.Get());
    Ref<Texture> result = GetTexture2D(*copy);
    Destroy(copy);
    return result;
}

Ref<Texture> TextureExtensions::GetTexture2D(RenderTexture& texture) { return MakeObject<Texture>(texture.ReadPixels()); }
