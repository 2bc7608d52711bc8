#include "platform/render/GraphicsState.h"

#include "platform/render/Screen.h"

#include <epoxy/gl.h>

namespace {

constexpr int TextureUnits = GraphicsState::SpareUnit + 1;

struct Current {
    DrawState state;
    int stencilReference = 0;
    unsigned program = 0;
    unsigned vertexArray = 0;
    unsigned framebuffer = 0;
    int width = 0;
    int height = 0;
    int activeUnit = 0;
    unsigned textures[TextureUnits] = {};
};
Current current;

void Switch(GLenum capability, bool on) { on ? glEnable(capability) : glDisable(capability); }

void SetBlend(BlendMode mode) {
    Switch(GL_BLEND, mode != BlendMode::None);
    // Alpha adds up, so that what was drawn into a transparent texture can be drawn on with it.
    switch (mode) {
        case BlendMode::Alpha:
            glBlendFuncSeparate(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA, GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
            break;
        case BlendMode::Premultiplied: glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA); break;
        case BlendMode::Add: glBlendFuncSeparate(GL_SRC_ALPHA, GL_ONE, GL_ZERO, GL_ONE); break;
        case BlendMode::Multiply: glBlendFuncSeparate(GL_DST_COLOR, GL_ZERO, GL_ZERO, GL_ONE); break;
        case BlendMode::None: break;
    }
}

void SetStencil(StencilMode mode, int reference) {
    const bool on = mode == StencilMode::Write || (mode == StencilMode::Test && reference != 0);
    Switch(GL_STENCIL_TEST, on);
    if (!on)
        return;
    glStencilFunc(mode == StencilMode::Write ? GL_ALWAYS : GL_EQUAL, reference, 0xff);
    glStencilOp(GL_KEEP, GL_KEEP, mode == StencilMode::Write ? GL_REPLACE : GL_KEEP);
}

} // namespace

void GraphicsState::Reset() {
    current = {};
    glEnable(GL_CULL_FACE);
    glEnable(GL_DEPTH_TEST);
    glDepthFunc(GL_LEQUAL);
    // The world is left-handed: fronts, whose corners go round clockwise, do so on the screen, too.
    glFrontFace(GL_CW);
    // What meshes without colours are drawn with.
    glVertexAttrib4f(3, 1, 1, 1, 1);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
}

void GraphicsState::Set(const DrawState& state, int stencilReference) {
    if (state == current.state && stencilReference == current.stencilReference)
        return;
    if (state.blend != current.state.blend)
        SetBlend(state.blend);
    if (state.cull != current.state.cull) {
        Switch(GL_CULL_FACE, state.cull != CullMode::None);
        glCullFace(state.cull == CullMode::Front ? GL_FRONT : GL_BACK);
    }
    if (state.depthTest != current.state.depthTest)
        Switch(GL_DEPTH_TEST, state.depthTest);
    if (state.depthWrite != current.state.depthWrite)
        glDepthMask(state.depthWrite);
    if (state.colorWrite != current.state.colorWrite)
        glColorMask(state.colorWrite, state.colorWrite, state.colorWrite, state.colorWrite);
    if (state.alphaToCoverage != current.state.alphaToCoverage)
        Switch(GL_SAMPLE_ALPHA_TO_COVERAGE, state.alphaToCoverage);
    if (state.stencil != current.state.stencil || stencilReference != current.stencilReference)
        SetStencil(state.stencil, stencilReference);
    current.state = state;
    current.stencilReference = stencilReference;
}

void GraphicsState::UseProgram(unsigned program) {
    if (program == current.program)
        return;
    glUseProgram(program);
    current.program = program;
}

void GraphicsState::BindVertexArray(unsigned array) {
    if (array == current.vertexArray)
        return;
    glBindVertexArray(array);
    current.vertexArray = array;
}

void GraphicsState::BindTexture(int unit, unsigned texture) {
    if (texture == current.textures[unit] && unit != SpareUnit)
        return;
    if (unit != current.activeUnit)
        glActiveTexture(GLenum(GL_TEXTURE0 + unit));
    glBindTexture(GL_TEXTURE_2D, texture);
    current.activeUnit = unit;
    current.textures[unit] = texture;
}

void GraphicsState::BindFramebuffer(unsigned framebuffer, int width, int height) {
    if (framebuffer != current.framebuffer)
        glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
    if (width != current.width || height != current.height)
        glViewport(0, 0, width, height);
    current.framebuffer = framebuffer;
    current.width = width;
    current.height = height;
}

void GraphicsState::DeleteProgram(unsigned program) {
    if (!program || !Screen::IsOpen())
        return;
    if (current.program == program)
        UseProgram(0);
    glDeleteProgram(program);
}

void GraphicsState::DeleteVertexArray(unsigned array) {
    if (!array || !Screen::IsOpen())
        return;
    if (current.vertexArray == array)
        BindVertexArray(0);
    glDeleteVertexArrays(1, &array);
}

void GraphicsState::DeleteTexture(unsigned texture) {
    if (!texture || !Screen::IsOpen())
        return;
    for (unsigned& bound : current.textures)
        if (bound == texture)
            bound = 0;
    glDeleteTextures(1, &texture);
}

void GraphicsState::DeleteFramebuffer(unsigned framebuffer) {
    if (!framebuffer || !Screen::IsOpen())
        return;
    if (current.framebuffer == framebuffer) {
        glBindFramebuffer(GL_FRAMEBUFFER, 0);
        current.framebuffer = 0;
    }
    glDeleteFramebuffers(1, &framebuffer);
}
