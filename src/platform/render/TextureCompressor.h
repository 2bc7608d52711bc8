#pragma once

#include "platform/render/Image.h"

// Makes textures in memory a quarter to an eighth as large, while the game goes on: a texture is drawn as it was read until
// its compressed form is ready. One that would look worse stays as it is. For the sources of this folder.
namespace TextureCompressor {

// Chips can read it; a processor that draws would only unpack it again.
void SetEnabled(bool value);
bool IsEnabled();

// The picture was just given to the texture of this name, with all its smaller versions.
void Add(unsigned texture, Image picture);
// The texture is deleted or gets another picture.
void Forget(unsigned texture);

// How many bytes the compressed ones take now, and would take without it.
struct Memory {
    std::size_t compressed = 0;
    std::size_t plain = 0;
    std::size_t left = 0; // those that stayed as they are
    int waiting = 0;      // textures that may still be compressed
};
Memory Count();

} // namespace TextureCompressor
