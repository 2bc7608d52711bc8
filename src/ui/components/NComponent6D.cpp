#include "ui/components/NComponent6D.h"

#include "core/math/MathUtil.h"
#include "engine/extensions/MaterialExtensions.h"
#include "engine/extensions/SceneObjectExtensions.h"
#include "engine/resources/NResources.h"
#include "platform/animation/Animator.h"
#include "platform/base/Log.h"
#include "platform/render/Renderer.h"
#include "settings/gui/GuiSettings.h"
#include "ui/addons/PanelAddon.h"
#include "ui/render/core/UIWidget.h"

using Kavrin::Util::EngineLib::NResources;
namespace MaterialExtensions = Kavrin::Util::EngineLib::MaterialExtensions;
namespace SceneObjectExtensions = Kavrin::Util::EngineLib::SceneObjectExtensions;

DESCRIBE(NComponent6D) {
    type.Base<NGroup>()
        PRIVATE_FIELDS(NComponent6D, renderers, object3dRoot);
}

void NComponent6D::CreateContent() {
    NGroup::CreateContent();
    SetHasPanelAddon(true);
}

void NComponent6D::OnAwake() {
    NGroup::OnAwake();
    UpdateSortingOrders();
    scalingParams = GetComponentInChildren<NComponent6DScalingParams>(true);
    if (object3dRoot)
        animator = object3dRoot->GetComponentInChildren<Animator>(true);
    if (const Ref<PanelAddon> panel = PanelThatDrawsMe())
        SafeSubscribe(panel, UIPanel::DepthChanged, Bind<&NComponent6D::UpdateSortingOrders>(this));
}

void NComponent6D::SetObject3dRoot(const Ref<SceneObject>& value) {
    object3dRoot = value;
    animator = object3dRoot ? object3dRoot->GetComponentInChildren<Animator>(true) : nullptr;
    RebuildRenderers();
    Reposition();
    Rescale();
}

Ref<SceneObject> NComponent6D::InstantiateTemplate(std::string_view path) {
    if (HasContent())
        DeleteContent();
    for (const Ref<EditorScalingParams>& old : GetSceneObject().GetComponents<EditorScalingParams>())
        DestroyImmediate(old);
    const Ref<SceneObject> original = NResources::Load<SceneObject>(path);
    if (!original) {
        SetObject3dRoot(nullptr);
        return nullptr;
    }

    const Vector3 scale = original->GetTransform().LocalScale() / (float(GuiSettings::Instance().MadeForHeight) / 2);
    const Vector3 around = GetTransform().WorldScale();
    const Ref<SceneObject> content = Instantiate(*original, &GetSceneObject());
    SceneObjectExtensions::SetLayerRecursively(*content, Layer());
    scalingParams = content->GetComponentInChildren<NComponent6DScalingParams>(true);
    if (!scalingParams)
        scalingParams = GetComponent<NComponent6DScalingParams>();
    if (!scalingParams)
        SaveCurrentSize({scale.x / around.x, scale.y / around.y, scale.z / around.z});
    SetObject3dRoot(content);
    return content;
}

// They leave the tree at once, though they end with the frame.
void NComponent6D::DeleteContent() {
    const auto remove = [](SceneObject& content) {
        content.GetTransform().SetParent(nullptr);
        Destroy(&content);
    };
    try {
        if (const Ref<SceneObject> content = std::exchange(object3dRoot, nullptr))
            remove(*content);
        while (HasContent())
            remove(GetTransform().Child(0).GetSceneObject());
    } catch (...) {
        EngineLog::CurrentException(this);
    }
}

void NComponent6D::RebuildRenderers() {
    renderers.clear();
    if (!object3dRoot)
        return;
    renderers = object3dRoot->GetComponentsInChildren<Renderer>(true);
    // Those without a material come first.
    const auto queueOf = [](const Ref<Renderer>& renderer) {
        const Ref<Material> material = renderer->SharedMaterial();
        return material ? material->Queue() : -1;
    };
    std::stable_sort(renderers.begin(), renderers.end(), [&queueOf](const Ref<Renderer>& x, const Ref<Renderer>& y) {
        return queueOf(x) < queueOf(y);
    });
    UpdateSortingOrders();
    UpdateAlpha(GlobalAlpha());
    UpdateVisible();
}

// In the range of its panel's own draw calls.
void NComponent6D::UpdateSortingOrders() {
    const Ref<PanelAddon> panel = object3dRoot && !renderers.empty() ? PanelThatDrawsMe() : nullptr;
    if (!panel)
        return;
    int order = UIDrawCall::FirstRendererOrder + panel->BaseSoritingOrder();
    for (const Ref<Renderer>& renderer : renderers) {
        if (renderer)
            renderer->SetSortingOrder(order);
        ++order;
    }
}

void NComponent6D::UpdateAlpha(float alpha) {
    for (const Ref<Renderer>& renderer : renderers)
        if (renderer)
            if (const Ref<Material> material = renderer->OwnMaterial())
                MaterialExtensions::SetAlpha(*material, alpha);
}

void NComponent6D::UpdateVisible() {
    const bool isShown = GlobalVisible() && GlobalAlpha() >= UIWidget::PseudoInvisibilityInTermsOfAlpha;
    for (const Ref<Renderer>& renderer : renderers)
        if (renderer)
            renderer->SetEnabled(isShown);
    if (animator)
        animator->SetEnabled(isShown);
}

void NComponent6D::Reposition() {
    if (object3dRoot)
        object3dRoot->GetTransform().SetLocalPosition({Width() / 2, -Height() / 2, 0});
}

void NComponent6D::Rescale() {
    if (object3dRoot && scalingParams)
        object3dRoot->GetTransform().SetLocalScale(scalingParams->TemplateScale(Width(), Height()));
}

void NComponent6D::WidthChanged() {
    NGroup::WidthChanged();
    Reposition();
    Rescale();
}

void NComponent6D::HeightChanged() {
    NGroup::HeightChanged();
    Reposition();
    Rescale();
}

void NComponent6D::SizeChanged() {
    NGroup::SizeChanged();
    Reposition();
    Rescale();
}

void NComponent6D::SetGlobalAlpha(float value) {
    const bool isSame = Kavrin::Util::BaseLib::MathUtil::Approximately(value, GlobalAlpha());
    NGroup::SetGlobalAlpha(value);
    if (isSame || !object3dRoot)
        return;
    UpdateAlpha(value);
    UpdateVisible();
}

void NComponent6D::SetGlobalVisible(bool value) {
    NGroup::SetGlobalVisible(value);
    if (object3dRoot)
        UpdateVisible();
}

void NComponent6D::SaveCurrentSize() {
    if (object3dRoot)
        SaveCurrentSize(object3dRoot->GetTransform().LocalScale());
}

void NComponent6D::SaveSize(float width, float height, const Vector3& scale) {
    const Ref<EditorScalingParams> own = SceneObjectExtensions::AddComponentIfDoesntExist<EditorScalingParams>(GetSceneObject());
    own->SetData(width, height, scale);
    scalingParams = own;
}
