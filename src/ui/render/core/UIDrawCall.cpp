#include "ui/render/core/UIDrawCall.h"

#include "core/logger/NLog.h"
#include "platform/scene/SceneObject.h"
#include "ui/render/core/UIGeometry.h"
#include "ui/render/core/UIPanel.h"
#include "ui/render/core/UIWidget.h"

DESCRIBE(UIDrawCall) { type.Base<BehaviourExtender>(); }

namespace {

const ShaderProperty AlphaID = "_Alpha";
const ShaderProperty ClipSharpnessID = "_ClipSharpness";

// By the values of Clipping.
constexpr std::array ClippingShaderKeywords = {"GUI_CLIP_OFF", "GUI_CLIP_OFF", "GUI_CLIP_ALPHA"};

// What the shader blends into the widget's colours, packed into two numbers.
Vector2 PackColorOver(const UIWidget& widget) {
    const Color32 over = widget.ColorOver();
    const int gray = RoundToInt(widget.GrayOut() * 255);
    return {float(over.r * 65536 + over.g * 256 + over.b), float(over.a + 256 * (gray & 255))};
}

} // namespace

Kavrin::Util::BaseLib::SimplePool<Ref<UIDrawCall>>& UIDrawCall::Pool() {
    static auto& pool = *new Kavrin::Util::BaseLib::SimplePool<Ref<UIDrawCall>>(&InstantiateDrawCall, 0,
                                                                               &DeactivateDrawCall, &ActivateDrawCall);
    return pool;
}

Ref<UIDrawCall> UIDrawCall::Fetch() {
    for (;;)
        if (const Ref<UIDrawCall> drawCall = Pool().Fetch())
            return drawCall;
}

void UIDrawCall::ReturnToPool(const Ref<UIDrawCall>& drawCall) {
    if (!drawCall)
        return;
    const std::vector<Ref<UIWidget>> detached = std::exchange(drawCall->widgets, {});
    for (const Ref<UIWidget>& widget : detached)
        if (widget && widget->DrawCall() == drawCall)
            widget->TakeDrawCall(nullptr);
    drawCall->panel = nullptr;
    drawCall->sharedMaterial = nullptr;
    drawCall->meshRenderer->SetSharedMaterials({});
    DestroyImmediate(drawCall->material);
    drawCall->material = nullptr;
    Pool().Release(drawCall);
}

Ref<UIDrawCall> UIDrawCall::InstantiateDrawCall() {
    const Ref<SceneObject> object = SceneObject::Create("_UIDrawCall");
    object->KeepAcrossScenes();
    return object->AddComponent<UIDrawCall>();
}

void UIDrawCall::DeactivateDrawCall(const Ref<UIDrawCall>& drawCall) {
    drawCall->GetSceneObject().SetActive(false);
    drawCall->ForgetApplied();
}

void UIDrawCall::ActivateDrawCall(const Ref<UIDrawCall>& drawCall) {
    if (!drawCall)
        return;
    drawCall->GetSceneObject().SetActive(true);
    drawCall->meshBuffer.Reset();
    drawCall->SetDirty();
}

void UIDrawCall::HandleWake() {
    meshFilter = GetSceneObject().AddComponent<MeshFilter>();
    meshRenderer = GetSceneObject().AddComponent<MeshRenderer>();
}

void UIDrawCall::HandleDestroy() {
    meshBuffer.Clear();
    Destroy(material);
    widgets.clear();
}

void UIDrawCall::SetPanel(const Ref<UIPanel>& value) {
    if (panel == value)
        return;
    panel = value;
    UpdateMaterials();
}

void UIDrawCall::SetSortingOrder(int value) {
    sortingOrder = value;
    meshRenderer->SetSortingOrder(sortingOrder + FirstRendererOrder);
}

void UIDrawCall::SetMaterial(const Ref<Material>& newMaterial) {
    sharedMaterial = newMaterial;
    RebuildMaterial();
    UpdateMaterials();
}

Ref<Texture> UIDrawCall::MainTexture() const { return material ? material->MainTexture() : nullptr; }

void UIDrawCall::SetMainTexture(const Ref<Texture>& value) {
    if (material)
        material->SetMainTexture(value);
}

int UIDrawCall::Triangles() const {
    const Ref<Mesh>& mesh = meshBuffer.PeekMesh();
    return mesh ? mesh->VertexCount() / 2 : 0;
}

void UIDrawCall::RebuildMaterial() {
    Destroy(material);
    material = MakeObject<Material>(*sharedMaterial);
    copiedVersion = sharedMaterial->Version();
    // The copy may come with switches of its own, and without those that its predecessor got.
    ForgetApplied();
    lastColorOverEnabled = material->IsKeywordEnabled(ColorOverShaderKeyword);
    lastGrayOutEnabled = material->IsKeywordEnabled(GrayOutShaderKeyword);
    meshRenderer->SetSortingOrder(sortingOrder + FirstRendererOrder);
}

void UIDrawCall::UpdateMaterials() {
    if (!material)
        RebuildMaterial();
    if (meshRenderer->SharedMaterial() != material)
        meshRenderer->SetSharedMaterial(material);
    if (!panel)
        return;
    UpdateAlpha(panel->Alpha());
    UpdateClippingKeyword(panel->ActualClippingType());
    UpdateClipRange(panel->DrawCallClipping());
    UpdateClipSoftness(panel->ClippingSoftness());
}

void UIDrawCall::ForgetApplied() {
    lastClipping = Clipping::None;
    lastClipRange = {};
    lastClipSoft = {};
    lastColorOverEnabled = false;
    lastGrayOutEnabled = false;
}

void UIDrawCall::UpdateAlpha(float alpha) { material->SetFloat(AlphaID, alpha); }

void UIDrawCall::UpdateClippingKeyword(Clipping newClipping) {
    if (newClipping == lastClipping)
        return;
    lastClipping = newClipping;
    for (int i = int(ClippingShaderKeywords.size()) - 1; i >= 0; --i)
        SetKeyword(ClippingShaderKeywords[std::size_t(i)], i == int(newClipping));
}

void UIDrawCall::UpdateClipRange(const Vector4& newClipRange) {
    if (newClipRange == lastClipRange || !material->HasProperty(ShaderProperty::MainTexture))
        return;
    lastClipRange = newClipRange;
    const auto [x, y, halfWidth, halfHeight] = newClipRange;
    if (halfWidth == 0 || halfHeight == 0)
        return; // Nothing clips.
    material->SetMainTextureOffset({-x / halfWidth, -y / halfHeight});
    material->SetMainTextureScale({1 / halfWidth, 1 / halfHeight});
    UpdateSharpness();
}

void UIDrawCall::UpdateClipSoftness(const Vector2& newClipSoft) {
    if (newClipSoft == lastClipSoft)
        return;
    lastClipSoft = newClipSoft;
    UpdateSharpness();
}

void UIDrawCall::UpdateSharpness() {
    constexpr float Hard = 1000;
    material->SetVector(ClipSharpnessID, {lastClipSoft.x > 0 ? lastClipRange.z / lastClipSoft.x : Hard,
                                          lastClipSoft.y > 0 ? lastClipRange.w / lastClipSoft.y : Hard, 0, 0});
}

void UIDrawCall::UpdateColorOverEnabled(bool value) {
    if (value != lastColorOverEnabled)
        SetKeyword(ColorOverShaderKeyword, lastColorOverEnabled = value);
}

void UIDrawCall::UpdateGrayOutEnabled(bool value) {
    if (value != lastGrayOutEnabled)
        SetKeyword(GrayOutShaderKeyword, lastGrayOutEnabled = value);
}

void UIDrawCall::SetKeyword(const char* name, bool value) {
    if (value)
        material->EnableKeyword(name);
    else
        material->DisableKeyword(name);
}

void UIDrawCall::AddWidget(const Ref<UIWidget>& widget) {
    if (!widget)
        return NLog::FatalError("Trying to add a null widget to panel's widget list!");
    widgets.push_back(widget);
    needToSort = true;
    ++contentVersion;
}

void UIDrawCall::RemoveWidget(const UIWidget& widget) {
    SetDirty();
    const auto found = std::find(widgets.begin(), widgets.end(), &widget);
    if (found != widgets.end())
        widgets.erase(found);
}

void UIDrawCall::ReplaceWidgets(std::span<const Ref<UIWidget>> newWidgets) {
    if (std::ranges::equal(widgets, newWidgets))
        return;
    widgets.assign(newWidgets.begin(), newWidgets.end());
    for (const Ref<UIWidget>& widget : widgets)
        widget->TakeDrawCall(this);
    needToSort = false;
    SetDirty();
}

bool UIDrawCall::DrawsWith(const Material& wanted) const {
    return sharedMaterial == &wanted && copiedVersion == wanted.Version();
}

void UIDrawCall::WidgetGeometryToBuffers() {
    isDirty = false;
    if (std::exchange(needToSort, false))
        std::sort(widgets.begin(), widgets.end(), [](const Ref<UIWidget>& left, const Ref<UIWidget>& right) {
            return left && right ? left->DrawingPlace() < right->DrawingPlace() : bool(left) < bool(right);
        });

    bool hasColorOver = false;
    bool hasGrayOut = false;
    const auto left = std::erase_if(widgets, [&](const Ref<UIWidget>& entry) {
        UIWidget* const widget = entry.Get();
        if (!widget)
            return true;
        if (!widget->IsDrawable()) {
            widget->TakeDrawCall(nullptr);
            return true;
        }
        hasColorOver = hasColorOver || widget->ColorOver().a != 0;
        hasGrayOut = hasGrayOut || widget->GrayOut() > 0;
        return false;
    });

    if (left > 0)
        ++contentVersion;
    const bool onlyPlaces = meshBuffer.NextHas(contentVersion);
    for (const Ref<UIWidget>& widget : widgets) {
        const UIGeometry& geometry = *widget->Geometry;
        geometry.GeometryToBuffers(onlyPlaces);
        if (!onlyPlaces && (hasColorOver || hasGrayOut) && geometry.uvs2.size == 0)
            UIGeometry::uv2Buffer.AddRange(PackColorOver(*widget), geometry.verts.size);
    }
    UpdateColorOverEnabled(hasColorOver);
    UpdateGrayOutEnabled(hasGrayOut);
}

void UIDrawCall::BuffersToMesh() {
    const Ref<Mesh>& mesh = meshBuffer.GetMesh(contentVersion);
    UIGeometry::BuffersToMesh(*mesh);
    SetCurrentMesh(mesh);
}
