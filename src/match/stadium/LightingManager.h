#pragma once

#include "platform/render/Camera.h"

#include <memory>

// Has the shadows of the match drawn before the camera that it lies on draws: from the place of a light, into a picture
// that the shaders of grass and footballers look at.
class LightingManager final : public Component {
    REFLECTED(LightingManager);

public:
    // Of the last one that woke up. False when there is none.
    static bool SetShadowMapSize(int width, int height);
    static bool SetShadowMapSize(int size) { return SetShadowMapSize(size, size); }

    static void EnableShadowMapRendering(bool value) { renderShadowMap = value; }
    static bool CastsShadows();

protected:
    void HandleWake() override;
    void HandleDisable() override;

private:
    void RenderShadowMap();

    static Ref<LightingManager>& Instance();
    static bool renderShadowMap;

    Ref<RenderTexture> shadowTexture; // its own one when the scene brings none
    std::unique_ptr<RenderTexture> ownTexture;
    Ref<Camera> shadowCamera;         // switched off, or it would draw the scene by itself
    Ref<Shader> replacementShader;
};
