#pragma once

#include "platform/math/Vector4.h"
#include "ui/render/core/UIWidget.h"

// Draws nothing itself, but marks its rectangle in the stencil: materials with the same number that are drawn after it
// are seen only there.
class UIClipper final : public UIWidget {
public:
    int StencilRefValue() const { return stencilRefValue; }
    void SetStencilRefValue(int value);

    Vector4 DrawingDimensions() const { return {0, 0, mWidth, -mHeight}; }
    Vector2 PivotOffset() const override { return {0, 1}; }
    Ref<Material> GetMaterial() const override;

protected:
    void OnFill(BetterList<Vector3>& verts, BetterList<Vector2>& uvs, BetterList<Color32>& cols,
                BetterList<Vector2>& uvs2, BetterList<Vector2>& uvs3) override;
    void HandleDestroy() override;

private:
    void UpdateMaterials() const;

    int stencilRefValue = 25;
    mutable Ref<Material> mMaterial;

    REFLECTED(UIClipper);
};
