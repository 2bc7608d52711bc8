#pragma once

#include "platform/render/Camera.h"
#include "platform/render/Material.h"

#include <memory>

// Finishes the picture of the camera that it lies on, as for television: light glows, colours are graded, corners are
// darker. What cameras after it draw stays as it is.
class PictureFinish final : public Component {
    REFLECTED(PictureFinish);

protected:
    void HandleWake() override;

private:
    void Finish();

    // What is bright; each copy is half as large as the one before, and softer.
    RenderTexture glow[5]{{1, 1, 0}, {1, 1, 0}, {1, 1, 0}, {1, 1, 0}, {1, 1, 0}};
    std::unique_ptr<Material> bright;
    std::unique_ptr<Material> blur;
    std::unique_ptr<Material> finish;
};
