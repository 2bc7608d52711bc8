#pragma once

#include "platform/render/MeshRenderer.h"

// A photographer's flash in the stands: it flares up and is gone. Belongs beside a MeshRenderer.
class FlashRenderer final : public Component {
    REFLECTED(FlashRenderer);

protected:
    void HandleStart() override;
    void HandleUpdate() override;

private:
    Ref<Material> flash1mat;
    Ref<Material> flash2mat;

    Ref<MeshRenderer> meshRenderer;
    float flashTimer = 0;
};
