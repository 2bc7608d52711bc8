#include "../InterfaceTest.h"

#include "platform/input/TouchScript.h"
#include "platform/render/Screen.h"
#include "ui/components/NComponentPositioningHelper.h"
#include "ui/components/PivotUtil.h"
#include "ui/layout/NAbsoluteLayout.h"

namespace {

using UIState = NComponent::UIState;

class ComponentPlace : public InterfaceTest {
protected:
    // A ray that meets the screen at this pixel.
    static Ray At(float x, float y) {
        const float unit = 2 / float(Screen::Height());
        return {{(x - float(Screen::Width()) / 2) * unit, 1 - y * unit, -2}, {0, 0, 1}};
    }
    std::string HitName(float x, float y, int mask = -1) {
        const Ref<NComponent> hit = NComponent::Raycast(At(x, y), mask);
        return hit ? hit->Name() : "";
    }
    template <class T = NComponent>
    static Ref<T> AddClickable(const Ref<NGroup>& parent, const std::string& name, float x, float y, float width,
                               float height) {
        const Ref<T> added = Add<T>(parent, name, x, y, width, height);
        added->SetClickable(true);
        return added;
    }

    Ref<NRoot> root = MakeRoot();
};

TEST_F(ComponentPlace, CountsDownwards) {
    const Ref<NComponent> component = Add(root, "A");
    int moves = 0;
    component->OnMoved += Bind(&*component, [&] { ++moves; });
    component->SetY(10);
    EXPECT_EQ(component->GetTransform().LocalPosition(), Vector3(0, -10, 0));
    component->MoveTo(0.00005f, 10);
    component->MoveBy(0, 0);
    EXPECT_EQ(moves, 1);
    component->MoveTo(0.00005f, 10, 0);
    component->MoveBy(0.00001f, 0);
    EXPECT_EQ(moves, 3);
}

TEST_F(ComponentPlace, ScalesAndTurnsAboutItsPivot) {
    const Ref<NComponent> component = Add(root, "A", 0, 0, 100, 50);
    component->ScaleFromCenter(2);
    EXPECT_NEAR(component->X(), -50, 0.01f);
    EXPECT_NEAR(component->Y(), -25, 0.01f);
    component->Scale(1, Pivot::Center);
    component->RotateFromCenter(180);
    EXPECT_NEAR(component->X(), 100, 0.01f);
    EXPECT_NEAR(component->Y(), 50, 0.01f);
    component->SetLocalPivotPosition({10, -10, 0}, 1, 1);
    EXPECT_NEAR(component->LocalPivotPosition(1, 1).x, 10, 0.01f);
}

TEST_F(ComponentPlace, RootCoversTheScreen) {
    Step();
    EXPECT_EQ(root->Width(), 800);
    EXPECT_EQ(root->Height(), 1422);
    EXPECT_FLOAT_EQ(root->GetTransform().LocalScale().x, 2.0f / 1422);
    EXPECT_NEAR(root->GetTransform().Position().x, -800.0f / 1422, 0.0001f);
    EXPECT_NEAR(root->GetTransform().Position().y, 1, 0.0001f);

    Screen::SetResolution(1080, 2340, false);
    Step(2);
    EXPECT_EQ(root->Height(), 2340);
    EXPECT_FLOAT_EQ(root->GetTransform().LocalScale().x, 2.0f / 2340);
}

TEST_F(ComponentPlace, KnowsItsPixelsUnderAScaledPage) {
    const Ref<NGroup> page = Add<NGroup>(root, "Page", 0, 0, 800, 1422);
    page->SetLayout<NAbsoluteLayout>()->SetLayoutScale(0.5f);
    const Ref<NComponent> component = Add(page, "A", 100, 200, 50, 60);
    Step();
    const Rect rectangle = component->ScreenRectangle();
    EXPECT_NEAR(rectangle.x, 50, 0.01f);
    EXPECT_NEAR(rectangle.y, 100, 0.01f);
    EXPECT_NEAR(rectangle.width, 25, 0.01f);
    EXPECT_NEAR(rectangle.height, 30, 0.01f);
    EXPECT_NEAR(page->ScreenRectangle().width, 800, 0.01f);

    const Ref<NComponent> beside = Add(root, "Beside", 75, 100, 10, 10);
    EXPECT_FALSE(component->Overlaps(*beside));
    beside->SetX(74);
    EXPECT_TRUE(component->Overlaps(*beside));
    const Bounds2D bounds = NComponentPositioningHelper::BoundsToRootSpace(*beside);
    EXPECT_NEAR(bounds.X, 74, 0.01f);
    EXPECT_NEAR(bounds.Height, 10, 0.01f);
}

TEST_F(ComponentPlace, FingerMeetsTheInnermostAndTheEarlier) {
    const Ref<NGroup> panel = AddClickable<NGroup>(root, "Panel", 100, 100, 400, 400);
    AddClickable(panel, "First", 0, 0, 100, 100);
    const Ref<NComponent> second = AddClickable(panel, "Second", 50, 0, 100, 100);
    Step();
    struct Case {
        float x;
        float y;
        const char* hit;
    };
    for (const auto& [x, y, hit] : {Case{110, 110, "First"}, {160, 110, "First"}, {210, 110, "Second"},
                                    {300, 300, "Panel"}, {100, 300, ""}, {99, 300, ""}, {499, 499, "Panel"}, {501, 300, ""}})
        EXPECT_EQ(HitName(x, y), hit) << x << " " << y;
    second->SetVisible(false);
    EXPECT_EQ(HitName(210, 110), "Second");
    second->SetEnabled(false);
    EXPECT_EQ(HitName(210, 110), "Panel");
    EXPECT_EQ(HitName(210, 110, ~(1 << root->Layer())), "");
    panel->GetSceneObject().SetActive(false);
    EXPECT_EQ(HitName(210, 110), "");
}

TEST_F(ComponentPlace, FingerMeetsWhatIsTurnedAndStretched) {
    const Ref<NGroup> stretched = Add<NGroup>(root, "Stretched", 200, 200);
    stretched->GetTransform().SetLocalScale({2, 1, 1});
    const Ref<NComponent> turned = AddClickable(stretched, "Turned", 0, 0, 100, 50);
    turned->RotateTo(-30);
    Step();
    // The same as through the inverse matrix.
    for (int x = 0; x < 800; x += 13) {
        for (int y = 0; y < 800; y += 13) {
            const Ray ray = At(float(x), float(y));
            const Vector3 local = turned->GetTransform().InverseTransformPoint(ray.PointAt(2));
            const bool isInside = local.x > 0 && local.x < 100 && local.y < 0 && local.y > -50;
            ASSERT_EQ(turned->IsIntersectedByRay(ray), isInside) << x << " " << y;
        }
    }
    EXPECT_FALSE(turned->IsIntersectedByRay({{0, 0, -1}, {1, 0, 0}}));
    EXPECT_FALSE(turned->IsIntersectedByRay({At(250, 210).origin, {0, 0, -1}}));
}

TEST_F(ComponentPlace, FingerHasAPlaceInWhatItTouches) {
    const Ref<NGroup> page = Add<NGroup>(root, "Page", 100, 100, 400, 400);
    const Ref<NComponent> button = AddClickable(page, "Button", 50, 50, 200, 100);
    Step();
    TouchScript finger("0 press 0.25 0.85935");
    finger.Feed(0);
    Step(2);
    EXPECT_NEAR(button->LocalTouchPosition().x, 50, 1.5f);
    EXPECT_NEAR(button->LocalTouchPosition().y, 50, 1.5f);
    const Bounds bounds = button->CalculateBoundsWorldSpace();
    EXPECT_NEAR(bounds.center.x, 250.0f / 800, 0.002f);
    EXPECT_NEAR(bounds.Size().x, 0.25f, 0.002f);
}

TEST_F(ComponentPlace, FingerMeetsAScaledGroupWhereItIsSeen) {
    const Ref<NGroup> page = AddClickable<NGroup>(root, "Page", 0, 0, 800, 1422);
    page->SetLayout<NAbsoluteLayout>()->SetLayoutScale(0.5f);
    Step();
    EXPECT_EQ(HitName(790, 1400), "Page");
}

TEST(PivotUtil, NamesPlacesOfARectangle) {
    EXPECT_EQ(PivotUtil::ToVector2(Pivot::Bottom), Vector2(0.5f, 1));
    EXPECT_THROW(PivotUtil::ToVector2(Pivot(9)), ArgumentOutOfRangeException);
    EXPECT_EQ(PivotUtil::Combine(Pivot::Center, Pivot::Bottom), Pivot::Bottom);
    EXPECT_EQ(PivotUtil::Combine(Pivot::Left, Pivot::Center), Pivot::Left);
    EXPECT_EQ(PivotUtil::Combine(Pivot::Right, Pivot::Top), Pivot::TopRight);
    EXPECT_EQ(PivotUtil::ToTextAnchor(Pivot(9)), TextAnchor::UpperLeft);
}

TEST_F(ComponentPlace, PivotUtilPlacesComponents) {
    const Ref<NComponent> component = Add(root, "A", 0, 0, 100, 40);
    PivotUtil::MoveComponent(*component, {200, 300, 0}, Pivot::BottomRight);
    EXPECT_EQ(component->Position(), Vector2(100, 260));
    PivotUtil::MoveComponent(*component, {200, 300, 0}, Pivot::Center);
    EXPECT_EQ(component->Position(), Vector2(150, 280));
}

} // namespace
