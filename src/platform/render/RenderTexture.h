#pragma once

#include "platform/render/Texture.h"

// A texture that cameras and copies draw into: 32-bit colour, at the edges its own last pixels, bilinear.
class RenderTexture final : public Texture {
    REFLECTED(RenderTexture);

public:
    // Any number of depth bits above 0 gives it a depth buffer.
    RenderTexture(int width, int height, int depthBits);
    ~RenderTexture() override;

    // Made at the first use after it was constructed or released.
    bool Create();
    bool IsCreated() const { return framebuffer != 0; }
    // Gives its memory back; its contents are lost. Only then its size can be changed.
    void Release();
    void SetSize(int width, int height);
    // Gives it this size. What it holds is lost when it had another one.
    void Fit(int width, int height);
    bool HasDepth() const { return hasDepth; }

    // What is drawn at once goes here; nullptr is the screen.
    static void SetActive(RenderTexture* target);
    static Ref<RenderTexture> Active();

    Image ReadPixels();

    unsigned Handle() override;
    unsigned Framebuffer();

private:
    bool hasDepth;
    unsigned framebuffer = 0;
    unsigned depthBuffer = 0;
};
