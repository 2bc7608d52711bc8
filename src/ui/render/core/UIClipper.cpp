#include "ui/render/core/UIClipper.h"

#include "engine/resources/NResources.h"
#include "platform/render/Material.h"
#include "ui/components/NComponent.h"
#include "ui/render/core/UIDrawCall.h"

DESCRIBE(UIClipper) { type.Base<UIWidget>().PrivateField("stencilRefValue", &UIClipper::stencilRefValue); }

void UIClipper::SetStencilRefValue(int value) {
    if (stencilRefValue == value)
        return;
    stencilRefValue = value;
    UpdateMaterials();
}

Ref<Material> UIClipper::GetMaterial() const {
    if (!mMaterial) {
        mMaterial = MakeObject<Material>(Kavrin::Util::EngineLib::NResources::Load<Shader>("Shaders/UI/GUIStencil"));
        UpdateMaterials();
    }
    return mMaterial;
}

void UIClipper::UpdateMaterials() const {
    static const ShaderProperty StencilRef = "HARDWARE_StencilRef";
    if (mMaterial)
        mMaterial->SetFloat(StencilRef, float(stencilRefValue));
    if (DrawCall() && DrawCall()->GetMaterial())
        DrawCall()->GetMaterial()->SetFloat(StencilRef, float(stencilRefValue));
}

void UIClipper::OnFill(BetterList<Vector3>& verts, BetterList<Vector2>&, BetterList<Color32>& cols,
                       BetterList<Vector2>&, BetterList<Vector2>&) {
    const Vector4 area = DrawingDimensions();
    verts.Add({area.x, area.y, 0});
    verts.Add({area.x, area.w, 0});
    verts.Add({area.z, area.w, 0});
    verts.Add({area.z, area.y, 0});
    cols.AddRange(ToColor32(mColor), 4);
}

void UIClipper::HandleDestroy() {
    UIWidget::HandleDestroy();
    Destroy(mMaterial);
}
