#include "platform/render/RenderTexture.h"

#include "platform/base/Exception.h"
#include "platform/render/GraphicsState.h"
#include "platform/render/Screen.h"

#include <epoxy/gl.h>

namespace {

Ref<RenderTexture>& ActiveTarget() {
    static Ref<RenderTexture>& active = *new Ref<RenderTexture>;
    return active;
}

} // namespace

DESCRIBE(RenderTexture) { type.Base<Texture>(); }

RenderTexture::RenderTexture(int width, int height, int depthBits)
    : Texture(std::max(width, 1), std::max(height, 1), {TextureWrap::Clamp, TextureFilter::Bilinear, 1}),
      hasDepth(depthBits > 0) {}

RenderTexture::~RenderTexture() { Release(); }

bool RenderTexture::Create() {
    if (framebuffer || !Screen::IsOpen())
        return IsCreated();
    glGenTextures(1, &handle);
    GraphicsState::BindTexture(GraphicsState::SpareUnit, handle);
    glTexStorage2D(GL_TEXTURE_2D, 1, GL_RGBA8, width, height);
    ApplyOptions();
    glGenFramebuffers(1, &framebuffer);
    GraphicsState::BindFramebuffer(framebuffer, width, height);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, handle, 0);
    if (hasDepth) {
        glGenRenderbuffers(1, &depthBuffer);
        glBindRenderbuffer(GL_RENDERBUFFER, depthBuffer);
        glRenderbufferStorage(GL_RENDERBUFFER, GL_DEPTH24_STENCIL8, width, height);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_STENCIL_ATTACHMENT, GL_RENDERBUFFER, depthBuffer);
    }
    if (glCheckFramebufferStatus(GL_FRAMEBUFFER) != GL_FRAMEBUFFER_COMPLETE) {
        Release();
        return false;
    }
    GraphicsState::Set({}, 0);
    glClearColor(0, 0, 0, 0);
    glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT);
    return true;
}

void RenderTexture::Release() {
    GraphicsState::DeleteFramebuffer(std::exchange(framebuffer, 0));
    GraphicsState::DeleteTexture(std::exchange(handle, 0));
    if (depthBuffer && Screen::IsOpen())
        glDeleteRenderbuffers(1, &depthBuffer);
    depthBuffer = 0;
}

void RenderTexture::SetSize(int newWidth, int newHeight) {
    if (IsCreated())
        throw InvalidOperationException("A render texture can't change its size while it is in use; release it first");
    width = std::max(newWidth, 1);
    height = std::max(newHeight, 1);
}

void RenderTexture::Fit(int newWidth, int newHeight) {
    if (width == newWidth && height == newHeight)
        return;
    Release();
    SetSize(newWidth, newHeight);
}

void RenderTexture::SetActive(RenderTexture* target) { ActiveTarget() = Ref<RenderTexture>(target); }
Ref<RenderTexture> RenderTexture::Active() { return ActiveTarget(); }

Image RenderTexture::ReadPixels() {
    Image image(width, height);
    if (!Create())
        return image;
    GraphicsState::BindFramebuffer(framebuffer, width, height);
    glReadPixels(0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, image.pixels.data());
    return image;
}

unsigned RenderTexture::Handle() {
    Create();
    return handle;
}

unsigned RenderTexture::Framebuffer() {
    Create();
    return framebuffer;
}
