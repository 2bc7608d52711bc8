#pragma once

#include "platform/render/RenderTexture.h"

namespace TextureExtensions {

// Pictures read back from the graphics card.
Ref<Texture> GetReadableCopy(const Ref<Texture>& texture);
Ref<Texture> GetTexture2D(RenderTexture& texture);

// Every texture has 8 bits of it.
constexpr bool HasAlpha(const Texture&) { return true; }

} // namespace TextureExtensions
