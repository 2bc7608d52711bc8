#pragma once

#include "core/pools/SimplePool.h"
#include "engine/components/BehaviourExtender.h"
#include "platform/math/Vector4.h"
#include "platform/render/Material.h"
#include "platform/render/MeshRenderer.h"
#include "ui/render/core/UIMeshBuffer.h"

#include <span>

class UIPanel;
class UIWidget;

// Draws a run of a panel's widgets that share a material: one mesh, with a copy of the material that knows the panel's
// alpha and clipping. Stands on a scene object of its own at the root. They come from a pool and go back there.
class UIDrawCall final : public Kavrin::Util::EngineLib::BehaviourExtender {
public:
    enum class Clipping { None = 0, AlphaClip = 2 };

    static constexpr const char* ColorOverShaderKeyword = "COLOR_OVER_ON";
    static constexpr const char* GrayOutShaderKeyword = "USE_GRAYOUT_ON";
    // The renderer's place in the order is this much above SortingOrder.
    static constexpr int FirstRendererOrder = 3000;

    // None is never given out.
    static Ref<UIDrawCall> Fetch();
    // Detaches its widgets.
    static void ReturnToPool(const Ref<UIDrawCall>& drawCall);

    const Ref<UIPanel>& Panel() const { return panel; }
    void SetPanel(const Ref<UIPanel>& value);
    int SortingOrder() const { return sortingOrder; }
    void SetSortingOrder(int value);
    // Its mesh is written anew at the panel's next update.
    bool IsDirty() const { return isDirty; }
    void SetDirty() {
        isDirty = true;
        ++contentVersion;
    }
    // Its corners have other places, and nothing else has changed.
    void SetMoved() { isDirty = true; }

    // The widgets' own, and the copy that draws.
    const Ref<Material>& SharedMaterial() const { return sharedMaterial; }
    const Ref<Material>& GetMaterial() const { return material; }
    void SetMaterial(const Ref<Material>& newMaterial);
    Ref<Texture> MainTexture() const;
    void SetMainTexture(const Ref<Texture>& value);
    const Ref<MeshRenderer>& GetRenderer() const { return meshRenderer; }
    const Ref<Mesh>& CurrentMesh() const { return meshFilter->SharedMesh(); }
    void SetCurrentMesh(const Ref<Mesh>& value) { meshFilter->SetSharedMesh(value); }
    int Triangles() const;

    int NumberOfWidgets() const { return int(widgets.size()); }
    bool UseGrayout() const { return lastGrayOutEnabled; }
    bool IsClipped() const { return lastClipping != Clipping::None; }

    void RebuildMaterial();
    void UpdateMaterials();
    void UpdateAlpha(float alpha);
    // These do nothing when nothing has changed.
    void UpdateClippingKeyword(Clipping newClipping);
    void UpdateClipRange(const Vector4& newClipRange); // centre and half size
    void UpdateClipSoftness(const Vector2& newClipSoft);
    void UpdateColorOverEnabled(bool value);
    void UpdateGrayOutEnabled(bool value);

    // For the widget's own use.
    void AddWidget(const Ref<UIWidget>& widget);
    void RemoveWidget(const UIWidget& widget);
    // In their order. Those that it had must have gone elsewhere.
    void ReplaceWidgets(std::span<const Ref<UIWidget>> newWidgets);
    // Whether its copy of the material is up to date.
    bool DrawsWith(const Material& wanted) const;

    // Gathers what the widgets show; those that show nothing leave.
    void WidgetGeometryToBuffers();
    void BuffersToMesh();

protected:
    void HandleWake() override;
    void HandleDestroy() override;

private:
    static Kavrin::Util::BaseLib::SimplePool<Ref<UIDrawCall>>& Pool();
    static Ref<UIDrawCall> InstantiateDrawCall();
    static void DeactivateDrawCall(const Ref<UIDrawCall>& drawCall);
    static void ActivateDrawCall(const Ref<UIDrawCall>& drawCall);

    void ForgetApplied();
    void SetKeyword(const char* name, bool value);
    void UpdateSharpness();

    Ref<Material> sharedMaterial;
    Ref<MeshFilter> meshFilter;
    Ref<MeshRenderer> meshRenderer;
    Ref<Material> material;
    unsigned copiedVersion = 0; // of the shared one
    // What the material was told last.
    bool lastColorOverEnabled = false;
    bool lastGrayOutEnabled = false;
    Clipping lastClipping = Clipping::None;
    Vector4 lastClipRange;
    Vector2 lastClipSoft;

    bool needToSort = false;
    bool isDirty = false;
    unsigned contentVersion = 1; // of everything but places
    int sortingOrder = 0;
    UIMeshBuffer meshBuffer;
    Ref<UIPanel> panel;
    std::vector<Ref<UIWidget>> widgets;

    REFLECT_NESTED_ENUM(Clipping, None, AlphaClip);
    REFLECTED(UIDrawCall);
};
