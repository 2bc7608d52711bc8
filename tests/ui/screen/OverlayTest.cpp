#include "../InterfaceTest.h"

#include "engine/device/SafeArea.h"
#include "ui/addons/PanelAddon.h"
#include "ui/components/NRoot.h"
#include "ui/layout/NAbsoluteLayout.h"
#include "ui/layout/NLayoutSettings.h"
#include "ui/lists/NScrollableList.h"
#include "ui/popups/Popup.h"
#include "ui/screen/PointingOverlay.h"
#include "ui/screen/SafeAreaAdjusterAddon.h"

namespace {

class OverlayTest : public InterfaceTest {
protected:
    static const Ref<NGroup> Box() {
        return HintOverlay::Instance().MyComponent()->GetTransform().Find("Hint")->GetComponent<NGroup>();
    }
    static Rect BoxArea() { return Box()->ScreenRectangle(); }

    const Ref<NRoot> root = MakeRoot();
};

TEST_F(OverlayTest, AHintStandsWhereThereIsRoomAndStaysOnTheScreen) {
    struct Case {
        Rect area;
        ArrowDirection expected;
    };
    for (const Case& one : {Case{{0, 600, 100, 100}, ArrowDirection::Left}, Case{{700, 600, 100, 100}, ArrowDirection::Right},
                            Case{{0, 0, 800, 100}, ArrowDirection::Up}, Case{{0, 1300, 800, 100}, ArrowDirection::Down}})
        EXPECT_EQ(HintOverlay::Instance().GetValidDirection(one.area, 200, 60, {}), one.expected);
    const ArrowDirection wanted[] = {ArrowDirection::Down};
    EXPECT_EQ(HintOverlay::Instance().GetValidDirection({350, 600, 100, 100}, 200, 60, wanted), ArrowDirection::Down);

    // The box slides along the button's side, and its arrow still points at the middle.
    HintOverlay::Instance().ShowHintAtArea("A few words", {0, 200, 60, 60}, false, ArrowDirection::Up);
    Step(2);
    const Rect box = BoxArea();
    EXPECT_NEAR(box.x, 0, 0.1f);
    EXPECT_NEAR(box.y, 260, 0.1f);
    const Ref<NComponent> arrow = Box()->GetTransform().Find("ArrowUp/Edge/Arrow")->GetComponent<NComponent>();
    EXPECT_NEAR(arrow->ScreenRectangle().Center().x, 30, 1);
}

TEST_F(OverlayTest, AHintGoesWithTimeWithAPopupAndOnTheSecondCall) {
    HintOverlay& overlay = HintOverlay::Instance();
    const Ref<NComponent> button = Add(root, "Button", 300, 600);
    Step();
    overlay.ShowHintAtNComponent(button, "Words", false, ArrowDirection::Unspecified, 1);
    Step(30);
    EXPECT_TRUE(Box()->VisibleAndEnabled());
    // Its time counts anew.
    overlay.ShowHintAtArea("Others", {300, 600, 100, 100}, false, ArrowDirection::Unspecified, 1);
    Step(45);
    EXPECT_EQ(Box()->Alpha(), 1);
    Step(60);
    EXPECT_FALSE(Box()->VisibleAndEnabled());

    overlay.ShowHintAtNComponent(button, "Words", false);
    overlay.ShowHintAtNComponent(button, "Words", false);
    Step(60);
    EXPECT_FALSE(Box()->VisibleAndEnabled());

    overlay.ShowHintAtNComponent(button, "Words", false);
    Popup::StaticEventDispatcher().Dispatch(Popup::PopupOpeningStarted);
    Step(60);
    EXPECT_FALSE(Box()->VisibleAndEnabled());

    overlay.ShowGeneralHint("For everybody", false);
    EXPECT_EQ(Box()->Alpha(), 1);
    EXPECT_NEAR(BoxArea().Center().x, 400, 1);
    EXPECT_EQ(log.Count(LogLevel::Error) + log.Count(LogLevel::Exception), 0);
}

TEST_F(OverlayTest, ScreensKeepClearOfTheNotch) {
    using Type = SafeAreaAdjusterAddon::AdjustmentType;
    using Side = SafeAreaAdjusterAddon::AdjustmentSide;
    Kavrin::Util::EngineLib::SafeArea::SetEditorDefaultRect(0, 60, 0, 110);
    const Ref<NGroup> group = Add<NGroup>(root, "Group", 0, 0, 300, 200);
    const Ref<NLayoutSettings> settings = group->AddSettings<NLayoutSettings>();
    settings->TopOffset.SetAbsolute(10);
    const Ref<SafeAreaAdjusterAddon> adjuster = group->GetSceneObject().AddComponent<SafeAreaAdjusterAddon>();
    EXPECT_EQ(settings->BottomOffset.Value(), 60);
    EXPECT_EQ(settings->TopOffset.Value(), 10);
    adjuster->Adjust(Type::LayoutOffset, *group, Side::Top);
    EXPECT_EQ(settings->TopOffset.Value(), 120);
    adjuster->Adjust(Type::ContentPadding, *group, Side::Top);
    EXPECT_EQ(group->ContentPaddingTop(), 110);
    adjuster->Adjust(Type::Expand, *group, Side::Bottom);
    EXPECT_EQ(group->Height(), 260);

    // A list's first item, too.
    const Ref<NScrollableList> list = Add<NScrollableList>(root, "List");
    for (const Side side : {Side::Left, Side::Top})
        SafeAreaAdjusterAddon::SetContentPadding(*list, side, 30);
    EXPECT_FLOAT_EQ(list->LeadingContentOffset(), 30);
    EXPECT_EQ(list->TailingContentOffset(), 0);
}

} // namespace
