#include "match/stadium/FlashRenderer.h"

#include "platform/scene/SceneObject.h"
#include "platform/scene/Time.h"

DESCRIBE(FlashRenderer) {
    type.Base<Component>()
        PRIVATE_FIELDS(FlashRenderer, flash1mat, flash2mat);
}

void FlashRenderer::HandleStart() {
    meshRenderer = GetComponent<MeshRenderer>();
    meshRenderer->SetSharedMaterial(flash1mat);
}

void FlashRenderer::HandleUpdate() {
    constexpr float FlashDuration = 0.2f;
    flashTimer += Time::Delta();
    if (flashTimer >= FlashDuration)
        Destroy(&GetSceneObject());
    else if (flashTimer >= 0.132f)
        meshRenderer->SetSharedMaterial(flash1mat);
    else if (flashTimer >= 0.066f)
        meshRenderer->SetSharedMaterial(flash2mat);
}
