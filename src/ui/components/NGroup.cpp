#include "ui/components/NGroup.h"

#include "core/math/MathUtil.h"
#include "ui/addons/PanelAddon.h"
#include "ui/components/GuiUtil.h"
#include "ui/controls/NLabel.h"
#include "ui/layout/NLayout.h"
#include "ui/layout/NNoLayout.h"

DESCRIBE(NGroup) {
    type.Base<NComponent>()
        PRIVATE_FIELDS(NGroup, background, mainLabel, hasPanelAddon, contentPaddingLeft, contentPaddingRight,
                       contentPaddingTop, contentPaddingBottom);
}

void NGroup::HandleDestroy() {
    NComponent::HandleDestroy();
    panelAddon = nullptr;
    layout = nullptr;
}

// --- Layout ---

Ref<NLayout> NGroup::Layout() const {
    if (!layout)
        layout = GetComponent<NLayout>();
    if (!layout)
        layout = NNoLayout::Instance();
    return layout;
}

Ref<NLayout> NGroup::SetLayout(const Type& type) {
    if (&RuntimeTypeOf(*Layout()) == &type)
        return layout;
    RemoveCurrentLayout();
    if (type == TypeOf<NNoLayout>())
        layout = NNoLayout::Instance();
    else
        layout = GetSceneObject().AddComponent(type).As<NLayout>();
    ForceResize();
    return layout;
}

void NGroup::RemoveCurrentLayout() {
    if (Layout()->LayoutType() != NLayout::LayoutTypes::NoLayout)
        Destroy(layout);
}

void NGroup::Resize() {
    if (background)
        background->SetIncludeInLayout(false);
    Layout()->Resize();
    if (background) {
        // It lies in the scaled group, and covers all of it.
        const Rect place = NLayout::ApplyOffsets(Width() / LayoutScale(), Height() / LayoutScale(), *background,
                                                 NLayout::FillAvailableSpace);
        background->MoveTo(place.x, place.y);
        background->Resize(place.width, place.height);
    }
    UpdatePanelClippingIfNeeded();
}

void NGroup::OnLayoutScaleChanged() {
    GetTransform().SetLocalScale(Vector3::One * LayoutScale());
    Resize();
    InvalidatePosition();
}

float NGroup::LayoutScale() const {
    return Layout()->LayoutScale();
}

void NGroup::WidthChanged() {
    NComponent::WidthChanged();
    Resize();
}

void NGroup::HeightChanged() {
    NComponent::HeightChanged();
    Resize();
}

void NGroup::SizeChanged() {
    NComponent::SizeChanged();
    Resize();
}

void NGroup::SyncWidth(float newWidth) {
    NComponent::SyncWidth(ContentPaddingLeft() + ContentPaddingRight() + newWidth);
}

void NGroup::SyncHeight(float newHeight) {
    NComponent::SyncHeight(ContentPaddingBottom() + ContentPaddingTop() + newHeight);
}

void NGroup::SetBackground(const Ref<NComponent>& value) {
    if (value == background)
        return;
    background = value;
    ForceResize();
}

void NGroup::SetPadding(Dimension& padding, float value) {
    if (Kavrin::Util::BaseLib::MathUtil::Approximately(value, padding.ActualValue()))
        return;
    padding.SetActualValue(value);
    ForceResize();
}

// --- Its panel ---

void NGroup::SetHasPanelAddon(bool value) {
    if (value == hasPanelAddon)
        return;
    hasPanelAddon = value;
    if (value) {
        AddPanelAddon();
    } else {
        Destroy(panelAddon);
        panelAddon = nullptr;
    }
}

Ref<PanelAddon> NGroup::GetPanelAddon() const {
    if (hasPanelAddon && !panelAddon)
        AddPanelAddon();
    return hasPanelAddon ? panelAddon : nullptr;
}

void NGroup::AddPanelAddon() const {
    if (IsDestroyed())
        return;
    panelAddon = GetComponent<PanelAddon>();
    if (!panelAddon)
        panelAddon = GetSceneObject().AddComponent<PanelAddon>();
    if (IsContentCreated())
        panelAddon->ResizeClippingToMatchComponentSize();
}

void NGroup::UpdatePanelClippingIfNeeded() {
    if (const Ref<PanelAddon> panel = GetPanelAddon())
        panel->ResizeClippingToMatchComponentSize();
}

Ref<PanelAddon> NGroup::PanelThatDrawsMe() const {
    return hasPanelAddon ? GetPanelAddon() : NComponent::PanelThatDrawsMe();
}

// The panel fades with it: it asks for the group's alpha.
void NGroup::SetGlobalAlpha(float value) {
    if (!Approximately(value, GlobalAlpha()))
        NComponent::SetGlobalAlpha(value);
}

int NGroup::CompareGroupsByPanelDepths(const Ref<NGroup>& group1, const Ref<NGroup>& group2) {
    if (const std::optional<int> result = CompareForNull(group1, group2))
        return *result;
    const auto depthOf = [](const NGroup& group) {
        const Ref<PanelAddon> panel = group.PanelThatDrawsMe();
        return panel ? panel->Depth() : 0;
    };
    return depthOf(*group2) - depthOf(*group1);
}

// --- Children from templates ---

Ref<NComponent> NGroup::InstantiateChildFromPath(std::string_view templatePath) {
    const Ref<NComponent> child = GuiUtil::InstantiateNComponent(this, templatePath);
    ForceResize();
    return child;
}

Ref<NComponent> NGroup::InstantiateCopy(const Ref<NComponent>& original) {
    const Ref<NComponent> child = GuiUtil::InstantiateNComponent(this, original);
    ForceResize();
    return child;
}
