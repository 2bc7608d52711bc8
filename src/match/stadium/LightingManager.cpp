#include "match/stadium/LightingManager.h"

#include "platform/render/QualitySettings.h"
#include "platform/render/Shader.h"
#include "platform/scene/SceneObject.h"

namespace {

constexpr int DefaultSize = 1024;

const ShaderProperty& ShadowMap() {
    static const ShaderProperty property("_ShadowMap");
    return property;
}

} // namespace

bool LightingManager::renderShadowMap = true;

DESCRIBE(LightingManager) {
    type.Base<Component>()
        PRIVATE_FIELDS(LightingManager, shadowTexture, shadowCamera, replacementShader);
}

Ref<LightingManager>& LightingManager::Instance() {
    static auto& instance = *new Ref<LightingManager>;
    return instance;
}

bool LightingManager::SetShadowMapSize(int width, int height) {
    const Ref<LightingManager>& manager = Instance();
    if (!manager)
        return false;
    manager->shadowTexture->Fit(width, height);
    return true;
}

bool LightingManager::CastsShadows() {
    const Ref<LightingManager>& manager = Instance();
    return manager && manager->IsEnabledAndActive() && manager->shadowCamera && renderShadowMap &&
           QualitySettings::Current().shadows != ShadowQuality::Disabled;
}

void LightingManager::HandleWake() {
    Instance() = this;
    if (!shadowTexture) {
        ownTexture = std::make_unique<RenderTexture>(DefaultSize, DefaultSize, 24);
        shadowTexture = ownTexture.get();
    }
    GetComponent<Camera>()->WillDraw().Add(Bind<&LightingManager::RenderShadowMap>(this));
}

void LightingManager::HandleDisable() { Shader::SetGlobalTexture(ShadowMap(), nullptr); }

void LightingManager::RenderShadowMap() {
    if (!CastsShadows()) {
        // Old shadows would stay where they were.
        Shader::SetGlobalTexture(ShadowMap(), nullptr);
        return;
    }
    static const ShaderProperty WorldToShadow("_World2ShadowCamera");
    shadowCamera->SetTargetTexture(shadowTexture);
    Shader::SetGlobalTexture(ShadowMap(), shadowTexture);
    Shader::SetGlobalMatrix(WorldToShadow, shadowCamera->Projection() * shadowCamera->WorldToCamera());
    shadowCamera->RenderWithShader(*replacementShader, "RenderType");
}
