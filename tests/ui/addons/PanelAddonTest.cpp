#include "../InterfaceTest.h"

#include "ui/addons/PanelAddon.h"
#include "ui/layout/NAbsoluteLayout.h"

namespace {

using Clipping = UIDrawCall::Clipping;

class ClippedPanels : public InterfaceTest {
protected:
    Ref<PanelAddon> AddPanel(const Ref<NGroup>& parent, float x, float y, float width, float height,
                             Clipping clipping) {
        const Ref<NGroup> group = Add<NGroup>(parent, "Panel", x, y, width, height);
        group->SetHasPanelAddon(true);
        const Ref<PanelAddon> panel = group->GetPanelAddon();
        panel->SetClippingType(clipping);
        return panel;
    }
    static bool IsHit(const Ref<PanelAddon>& panel, float x, float y) {
        const Vector3 place = panel->GetTransform().LocalToWorld().TransformPoint({x, -y, 0});
        return panel->RayIsInsideClipRange(Ray(place - Vector3{0, 0, 1}, {0, 0, 1}));
    }

    static void ExpectToShow(const Ref<PanelAddon>& panel, const Vector4& rectangle) {
        EXPECT_LT(Length(panel->ActualClippingSize() - rectangle), 0.01f) << panel->ActualClippingSize().x;
    }

    Ref<NRoot> root = MakeRoot();
};

TEST_F(ClippedPanels, ShowWhatThePanelsAboveLeave) {
    const Ref<PanelAddon> outer = AddPanel(root, 100, 100, 300, 200, Clipping::AlphaClip);
    const Ref<PanelAddon> inner = AddPanel(outer->MyComponent(), 200, 50, 300, 200, Clipping::AlphaClip);
    const Ref<PanelAddon> plain = AddPanel(outer->MyComponent(), 10, 20, 50, 50, Clipping::None);
    const Ref<PanelAddon> outside = AddPanel(outer->MyComponent(), 400, 0, 50, 50, Clipping::AlphaClip);
    const Ref<PanelAddon> free = AddPanel(outer->MyComponent(), 400, 0, 50, 50, Clipping::AlphaClip);
    free->SetIgnoreParentClipping(true);
    Step();

    ExpectToShow(outer, {150, -100, 300, 200});
    ExpectToShow(inner, {50, -75, 100, 150});
    EXPECT_EQ(plain->ActualClippingType(), Clipping::AlphaClip);
    ExpectToShow(plain, {140, -80, 300, 200});
    EXPECT_EQ(outside->ActualClippingSize(), PanelAddon::NoClipping);
    ExpectToShow(free, {25, -25, 50, 50});

    EXPECT_TRUE(IsHit(inner, 50, 50));
    EXPECT_FALSE(IsHit(inner, 150, 50));
    EXPECT_TRUE(IsHit(AddPanel(root, 0, 0, 10, 10, Clipping::None), 500, 500));
}

TEST_F(ClippedPanels, ShowAllOfAScaledGroup) {
    const Ref<PanelAddon> panel = AddPanel(root, 100, 100, 300, 200, Clipping::AlphaClip);
    panel->MyComponent()->SetLayout<NAbsoluteLayout>()->SetLayoutScale(0.5f);
    Step();
    ExpectToShow(panel, {300, -200, 600, 400}); // of its own space, which is twice as large
    EXPECT_TRUE(IsHit(panel, 590, 390));

    const Ref<NGroup> plain = Add<NGroup>(root, "Plain");
    plain->Layout()->SetLayoutScale(0.5f);
    EXPECT_EQ(Add<NGroup>(root, "Other")->Layout()->LayoutScale(), 1) << "all groups without a layout share one";
}

TEST_F(ClippedPanels, FollowWhatMovesAboveThem) {
    const Ref<PanelAddon> outer = AddPanel(root, 100, 100, 300, 200, Clipping::AlphaClip);
    const Ref<PanelAddon> inner = AddPanel(outer->MyComponent(), 0, 0, 300, 200, Clipping::AlphaClip);
    Step();
    inner->MyComponent()->MoveTo(100, 0);
    Step();
    ExpectToShow(inner, {100, -100, 200, 200});
    outer->MyComponent()->NBaseComponent::Resize(150, 200);
    Step();
    ExpectToShow(inner, {25, -100, 50, 200});
    outer->SetClippingType(Clipping::None);
    Step();
    ExpectToShow(inner, {150, -100, 300, 200});
}

} // namespace
