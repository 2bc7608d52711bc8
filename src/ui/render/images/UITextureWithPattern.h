#pragma once

#include "ui/render/images/UITexture.h"

// With a second set of texture coordinates, for shaders that lay a pattern over the picture.
class UITextureWithPattern final : public UITexture {
protected:
    void OnFill(BetterList<Vector3>& verts, BetterList<Vector2>& uvs, BetterList<Color32>& cols, BetterList<Vector2>& uvs2,
                BetterList<Vector2>& uvs3) override;

private:
    Vector2 tillingInPixels{255, 256};
    Vector2 offset{0.1f, 0.1f};

    REFLECTED(UITextureWithPattern);
};
