#pragma once

#include <cstdint>

// The graphics library's switches, each set only when it changes. For the sources of this folder.

enum class BlendMode : std::uint8_t { None, Alpha, Premultiplied, Add, Multiply };
enum class CullMode : std::uint8_t { None, Back, Front };
enum class StencilMode : std::uint8_t {
    Off,
    Test, // draws where the reference stands; everywhere while that is 0
    Write // leaves the reference where it draws
};

struct DrawState {
    BlendMode blend = BlendMode::None;
    CullMode cull = CullMode::Back;
    StencilMode stencil = StencilMode::Off;
    bool depthTest = true;
    bool depthWrite = true;
    bool colorWrite = true;
    bool alphaToCoverage = false;

    bool operator==(const DrawState&) const = default;
};

namespace GraphicsState {

// After the context was made.
void Reset();

void Set(const DrawState& state, int stencilReference);
void UseProgram(unsigned program);
void BindVertexArray(unsigned array);
void BindTexture(int unit, unsigned texture);
// For changing a texture without disturbing those that are about to be drawn with.
constexpr int SpareUnit = 7;
void BindFramebuffer(unsigned framebuffer, int width, int height);

// Deleted names may be given out again, so they are forgotten here.
void DeleteProgram(unsigned program);
void DeleteVertexArray(unsigned array);
void DeleteTexture(unsigned texture);
void DeleteFramebuffer(unsigned framebuffer);

} // namespace GraphicsState
