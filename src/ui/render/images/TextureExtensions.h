#pragma once

#include "platform/render/RenderTexture.h"

// Pictures read back from the graphics card.
namespace TextureExtensions {

Ref<Texture> GetReadableCopy(const Ref<Texture>& texture);
Ref<Texture> GetTexture2D(RenderTexture& texture);

} // namespace TextureExtensions
