#pragma once

#include "platform/render/Texture.h"

namespace TextureExtensions {

// Every texture has 8 bits of it.
constexpr bool HasAlpha(const Texture&) { return true; }

} // namespace TextureExtensions
