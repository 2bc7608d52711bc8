#pragma once

#include "ui/components/EditorScalingParams.h"
#include "ui/components/NGroup.h"

class Animator;
class Renderer;

// Shows a 3D object among the interface, a ball for instance: in its centre, as large as it says, fading and hiding with it,
// and between the panels below and above its own.
class NComponent6D : public NGroup {
public:
    // The content; may be none.
    const Ref<SceneObject>& Object3dRoot() const { return object3dRoot; }
    void SetObject3dRoot(const Ref<SceneObject>& value);
    // In place of what was shown. Its scale is meant for a screen of the design's height. None when it is missing.
    Ref<SceneObject> InstantiateTemplate(std::string_view path);
    template <class T>
    Ref<T> InstantiateTemplate(std::string_view path) {
        const Ref<SceneObject> content = InstantiateTemplate(path);
        return content ? content->GetComponent<T>() : nullptr;
    }
    bool HasContent() const { return GetTransform().ChildCount() > 0; }
    void DeleteContent();

    // After its renderers have changed.
    void RebuildRenderers();
    void ClearRenderers() { renderers.clear(); }
    void Reposition();
    void Rescale();
    void UpdateSortingOrders();
    void UpdateAlpha(float alpha);
    void UpdateVisible();

    // The content grows from this size and scale on.
    void SaveCurrentSize();
    void SaveCurrentSize(const Vector3& scale) { SaveSize(Width(), Height(), scale); }
    void SaveSize(float width, float height, const Vector3& scale);
    const Ref<NComponent6DScalingParams>& ScalingParams() const { return scalingParams; }
    void SetScalingParams(const Ref<NComponent6DScalingParams>& value) { scalingParams = value; }
    const Ref<Animator>& GetAnimator() const { return animator; }
    void SetAnimator(const Ref<Animator>& value) { animator = value; }

    void SetGlobalAlpha(float value) override;
    void SetGlobalVisible(bool value) override;

protected:
    void CreateContent() override;
    void OnAwake() override;
    void WidthChanged() override;
    void HeightChanged() override;
    void SizeChanged() override;

private:
    std::vector<Ref<Renderer>> renderers; // in the order in which they are drawn
    Ref<SceneObject> object3dRoot;
    Ref<NComponent6DScalingParams> scalingParams;
    Ref<Animator> animator;

    REFLECTED(NComponent6D);
};
