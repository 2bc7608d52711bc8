#pragma once

#include "core/containers/DoubleBuffered.h"
#include "platform/math/Bounds.h"
#include "platform/math/Ray.h"
#include "platform/math/Vector4.h"
#include "ui/render/core/UIPanel.h"

// Gives a group a panel of its own and works out which rectangle of it is seen: its own one, less what the panels above
// it cut away. Rectangles are (centre x, centre y, width, height) in the space of the panel's object, y upwards.
//
// Changes only mark the panel. Once per frame, before panels are drawn, the marked ones and all below them are computed
// anew, parents first.
class PanelAddon : public UIPanel {
public:
    using Clipping = UIDrawCall::Clipping;

    // What it comes to when panels inside one another leave nothing to see: a place far off the screen.
    static constexpr Vector4 NoClipping{50000, 50000, 1, 1};

    // The panel's own rectangle.
    Vector4 ClippingSize() const override { return clippingSize; }
    void SetClippingSize(const Vector4& value) override;
    Clipping ClippingType() const { return clippingType; }
    void SetClippingType(Clipping value);
    // The panels above cut nothing away.
    bool IgnoreParentClipping() const { return ignoreParentClipping; }
    void SetIgnoreParentClipping(bool value);
    // The own rectangle follows the group's size.
    bool ShouldClippingMatchComponentsSize() const { return shouldClippingMatchComponentsSize; }
    void SetShouldClippingMatchComponentsSize(bool value);
    void ResizeClippingToMatchComponentSize();

    // What is in force.
    Clipping ActualClippingType() const override;
    void SetActualClippingType(Clipping value) override { UIPanel::SetActualClippingType(value); }
    Vector4 ActualClippingSize() const override;
    void SetActualClippingSize(const Vector4& value) override { UIPanel::SetActualClippingSize(value); }

    bool HasClipping() const { return clippingType != Clipping::None; }
    bool HasActualClipping() const { return ActualClippingType() != Clipping::None; }

    // The panel that draws the parent of the own group; none at the top.
    Ref<PanelAddon> ParentPanel() const;

    // Computes the clipping in force anew when it is next asked for.
    void InvalidateComponent();
    void MarkAsChanged();

    // Whether something under the finger can be seen there.
    bool RayIsInsideClipRange(const Ray& ray) const;

    // Once per frame, before the panels are refreshed.
    static void ProcessChangedPanels();

    static Bounds Vector4ToBounds(const Vector4& rectangle);
    static Vector3 TranformPoint(const Vector3& point, const SceneObject& from, const SceneObject& to);
    static Vector4 ConvertClippingToLocalSpace(const PanelAddon& panel, const SceneObject& destination);
    static Vector4 ClippingsIntersection(const PanelAddon& parent, const PanelAddon& child);
    static bool AnyParentIsInSet(const PanelAddon& panel, const HashSet<Ref<PanelAddon>>& panels);

protected:
    void HandleFieldsAnimated() override;

private:
    void InitializeComponentIfNeeded() const;
    void UpdateActualClippingType();
    void UpdateActualClippingSize();
    void UpdateSubtree();

    Vector4 clippingSize;
    Clipping clippingType = Clipping::None;
    bool ignoreParentClipping = false;
    bool shouldClippingMatchComponentsSize = true;
    bool isComponentInitialized = false;

    REFLECTED(PanelAddon);
};
