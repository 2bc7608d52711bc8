/*
 * Computes which rectangle of a panel is in force and with what kind of clipping, and keeps both
 * results in the UIPanel base. Setters store the panel's own values and put it into one set shared
 * by all panels. ProcessChangedPanels takes the marked panels from that set, keeps those with no
 * marked panel above them and recomputes everything below each. A getter called on a panel not yet
 * computed does the work on the spot, which makes the parent compute its own values first if it
 * has to.
 */
#include "ui/addons/PanelAddon.h"

#include "core/logger/NLog.h"
#include "ui/components/NGroup.h"

DESCRIBE(PanelAddon) {
    type.Base<UIPanel>()
        PRIVATE_FIELDS(PanelAddon, clippingSize, clippingType, ignoreParentClipping, shouldClippingMatchComponentsSize);
}

// Allocated once and never deleted, so the set still exists while static objects are destroyed at
// exit.
static Kavrin::Util::BaseLib::DoubleBufferedHashSet<Ref<PanelAddon>>& ChangedPanels() {
    static auto& panels = *new Kavrin::Util::BaseLib::DoubleBufferedHashSet<Ref<PanelAddon>>;
    return panels;
}

void PanelAddon::SetClippingSize(const Vector4& value) {
    if (clippingSize == value)
        return;
    clippingSize = value;
    MarkAsChanged();
}

void PanelAddon::SetClippingType(Clipping value) {
    if (clippingType == value)
        return;
    clippingType = value;
    SetDirty();
    MarkAsChanged();
}

void PanelAddon::SetIgnoreParentClipping(bool value) {
    if (ignoreParentClipping == value)
        return;
    ignoreParentClipping = value;
    SetDirty();
    MarkAsChanged();
}

// Turning it off leaves the last matched rectangle in place, because the resize returns early
// then.
void PanelAddon::SetShouldClippingMatchComponentsSize(bool value) {
    if (std::exchange(shouldClippingMatchComponentsSize, value) != value)
        ResizeClippingToMatchComponentSize();
}

void PanelAddon::ResizeClippingToMatchComponentSize() {
    if (!shouldClippingMatchComponentsSize)
        return;
    // The bounds start at a corner with y downwards, while a clipping has its centre and y
    // upwards. Bounds of x 0, y 0, width 200 and height 100 become (100, -50, 200, 100).
    const Rect bounds = MyComponent()->GetBoundsForMatchingClipping();
    SetClippingSize({bounds.x + bounds.width / 2, -(bounds.y + bounds.height / 2), bounds.width, bounds.height});
}

Ref<PanelAddon> PanelAddon::ParentPanel() const {
    const Ref<NGroup> parent = MyComponent()->Parent();
    return parent ? parent->PanelThatDrawsMe() : nullptr;
}

void PanelAddon::InitializeComponentIfNeeded() const {
    if (isComponentInitialized)
        return;
    PanelAddon& self = const_cast<PanelAddon&>(*this);
    // The flag is set before the computing, so a getter called on this panel meanwhile returns the
    // stored value instead of starting over.
    self.isComponentInitialized = true;
    self.UpdateActualClippingType();
    self.UpdateActualClippingSize();
}

PanelAddon::Clipping PanelAddon::ActualClippingType() const {
    InitializeComponentIfNeeded();
    return UIPanel::ActualClippingType();
}

Vector4 PanelAddon::ActualClippingSize() const {
    InitializeComponentIfNeeded();
    return UIPanel::ActualClippingSize();
}

// Clearing the flag serves whoever asks before the next turn; the mark makes the panels below
// follow as well.
void PanelAddon::InvalidateComponent() {
    isComponentInitialized = false;
    MarkAsChanged();
}

void PanelAddon::MarkAsChanged() {
    ChangedPanels().secondary.Add(this);
}

void PanelAddon::HandleFieldsAnimated() {
    MarkAsChanged();
}

void PanelAddon::UpdateActualClippingType() {
    const Ref<PanelAddon> parent = ignoreParentClipping ? nullptr : ParentPanel();
    // A panel without clipping of its own still has to cut its content where the parent does. It
    // gets AlphaClip then, whatever kind the parent uses.
    const bool isClippedByParent = clippingType == Clipping::None && parent && parent->HasActualClipping();
    SetActualClippingType(isClippedByParent ? Clipping::AlphaClip : clippingType);
}

// Reads the parent's values in force, not its own rectangle, so the cuts of all panels further up
// are already in them.
void PanelAddon::UpdateActualClippingSize() {
    const Ref<PanelAddon> parent = ParentPanel();
    if (!parent)
        SetActualClippingSize(clippingSize);
    else if (HasClipping())
        SetActualClippingSize(ClippingsIntersection(*parent, *this));
    else
        SetActualClippingSize(ConvertClippingToLocalSpace(*parent, GetSceneObject()));
}

bool PanelAddon::RayIsInsideClipRange(const Ray& ray) const {
    if (!HasActualClipping())
        return true;
    // The rectangle is in the panel's own space, so the ray is brought there, which also covers
    // turned and scaled panels.
    const Matrix4x4& toLocal = GetTransform().WorldToLocal();
    const Ray localRay(toLocal.TransformPoint(ray.origin), toLocal.TransformDirection(ray.direction));
    return Vector4ToBounds(ActualClippingSize()).Hit(localRay).has_value();
}

void PanelAddon::ProcessChangedPanels() {
    auto& changed = ChangedPanels();
    static std::vector<Ref<PanelAddon>>& topmost = *new std::vector<Ref<PanelAddon>>;
    // Those marked meanwhile come in the next turn.
    while (changed.Count() > 0) {
        topmost.clear();
        changed.Swap();
        try {
            // With A above B above C, and B and C marked, only B is kept: its walk reaches C
            // anyway. The list is complete before any update runs, so marks made by the updates
            // can't disturb this loop.
            for (const Ref<PanelAddon>& panel : changed.primary)
                if (panel && !AnyParentIsInSet(*panel, changed.primary))
                    topmost.push_back(panel);
        } catch (...) {
            NLog::CurrentFatalError("Error while looking for the changed panels");
        }
        changed.Clear();
        for (const Ref<PanelAddon>& panel : topmost)
            panel->UpdateSubtree();
    }
}

void PanelAddon::UpdateSubtree() {
    NTransform* const root = &MyComponent()->GetNTransform();
    // Level order matters: each panel reads its parent's values in force, which must be new by
    // then.
    for (NComponent* component : NTransform::StaticLevelOrderTraversal(root, nullptr, false, true)) {
        const Ref<PanelAddon> panel = NComponent::GetPanelAddon(*component);
        if (!panel)
            continue;
        panel->isComponentInitialized = true;
        panel->UpdateActualClippingSize();
        panel->UpdateActualClippingType();
    }
}

// Bounds take half sizes: (100, -50, 200, 100) spans x from 0 to 200 and y from -100 to 0, with no
// depth.
Bounds PanelAddon::Vector4ToBounds(const Vector4& rectangle) {
    return {{rectangle.x, rectangle.y, 0}, {rectangle.z / 2, rectangle.w / 2, 0}};
}

Vector3 PanelAddon::TranformPoint(const Vector3& point, const SceneObject& from, const SceneObject& to) {
    return to.GetTransform().WorldToLocal().TransformPoint(from.GetTransform().LocalToWorld().TransformPoint(point));
}

Vector4 PanelAddon::ConvertClippingToLocalSpace(const PanelAddon& panel, const SceneObject& destination) {
    const Bounds area = Vector4ToBounds(panel.ActualClippingSize());
    const auto carry = [&](float x, float y) { return TranformPoint({x, y, 0}, panel.GetSceneObject(), destination); };
    // Starts as a point at the first corner, so that the origin isn't included by accident. All
    // four corners are needed because the spaces may be turned against each other; the result is
    // the upright box around them, so a square of 100 turned by 45 degrees gives one of about 141.
    Bounds carried{carry(area.Min().x, area.Min().y), {}};
    carried.Encapsulate(carry(area.Min().x, area.Max().y));
    carried.Encapsulate(carry(area.Max().x, area.Max().y));
    carried.Encapsulate(carry(area.Max().x, area.Min().y));
    return {carried.center.x, carried.center.y, carried.Size().x, carried.Size().y};
}

Vector4 PanelAddon::ClippingsIntersection(const PanelAddon& parent, const PanelAddon& child) {
    if (child.ignoreParentClipping || !parent.HasActualClipping())
        return child.clippingSize;
    const Bounds a = Vector4ToBounds(ConvertClippingToLocalSpace(parent, child.GetSceneObject()));
    const Bounds b = Vector4ToBounds(child.clippingSize);
    // The overlap runs from the larger minimum to the smaller maximum. Spans of x from 0 to 200
    // and from 100 to 300 leave 100 to 200, so centre 150 and width 100. Rectangles that are apart
    // give a negative size, and those that only touch give about zero; both count as nothing to
    // see.
    const Vector3 min = Max(a.Min(), b.Min());
    const Vector3 max = Min(a.Max(), b.Max());
    const float width = max.x - min.x;
    const float height = max.y - min.y;
    if (width < 0 || height < 0 || Approximately(width, 0) || Approximately(height, 0))
        return NoClipping;
    return {(min.x + max.x) / 2, (min.y + max.y) / 2, width, height};
}

// Starts at the parent, so the panel's own presence in the set doesn't count.
bool PanelAddon::AnyParentIsInSet(const PanelAddon& panel, const HashSet<Ref<PanelAddon>>& panels) {
    for (Ref<PanelAddon> parent = panel.ParentPanel(); parent; parent = parent->ParentPanel())
        if (panels.Contains(parent))
            return true;
    return false;
}
