#include "ui/render/images/UITextureWithPattern.h"

DESCRIBE(UITextureWithPattern) {
    type.Base<UITexture>()
        PRIVATE_FIELDS(UITextureWithPattern, tillingInPixels, offset);
}

void UITextureWithPattern::OnFill(BetterList<Vector3>& verts, BetterList<Vector2>& uvs, BetterList<Color32>& cols,
                                  BetterList<Vector2>& uvs2, BetterList<Vector2>& uvs3) {
    UITexture::OnFill(verts, uvs, cols, uvs2, uvs3);
    uvs2.Clear();
    for (int i = 0; i < verts.size; ++i)
        uvs2.Add({verts[i].x / tillingInPixels.x + offset.x, verts[i].y / tillingInPixels.y + offset.y});
}
