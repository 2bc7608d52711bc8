/*
 * Moves the focus through groups of fields by Tab, by tapping and by closing groups, and then
 * swipes in from the screen's edge over a button. Groups given to the focus manager lie on a
 * stack: the newest has the focus, and LoseFocus hands it back to the one below. Which field is
 * focused is read from the page's camera event manager, so the tests see what input would really
 * reach.
 */
#include "TouchTest.h"

#include "platform/input/InputFeed.h"
#include "settings/gui/GuiSettings.h"
#include "ui/input/CameraEventManager.h"
#include "ui/input/FocusManager.h"
#include "ui/input/InputEventManager.h"
#include "ui/input/NFocusGroup.h"
#include "ui/input/NFocusableObject.h"

namespace {

class Focus : public TouchTest {
protected:
    Ref<NFocusGroup> AddFields(const std::string& name, std::vector<Vector2> places) {
        const Ref<NGroup> form = Add<NGroup>(page, name, 0, 0, 800, 700);
        // The counter runs on over all calls, so names stay unique in a test: the first field of a
        // second form is B2.
        for (const Vector2& place : places)
            Add<NFocusableObject>(form, name + std::to_string(++count), place.x, place.y)->SetClickable(true);
        // The group is added last, when its fields are already there.
        return form->GetSceneObject().AddComponent<NFocusGroup>();
    }
    std::string Focused() {
        const Ref<NComponent> focused = page->GetCameraEventManager()->FocusedObject();
        return focused ? focused->Name() : "none";
    }
    void PressTab() {
        InputEventManager::KeyStrokeArgs args(&InputEventManager::Instance(), "\t");
        InputEventManager::Instance().Dispatch(InputEventManager::OnKeyStroke, args);
    }

    int count = 0;
    FocusManager& manager = FocusManager::Instance();
};

TEST_F(Focus, GoesFromTopToBottomAndFromLeftToRight) {
    // The order follows the places and not the creation: F3 and F2 share the upper row and go from
    // left to right, then comes F1. After the last one it starts again.
    const Ref<NFocusGroup> form = AddFields("F", {{300, 500}, {300, 100}, {100, 100}});
    manager.AddFocusGroup(form);
    EXPECT_EQ(Focused(), "F3");
    PressTab();
    EXPECT_EQ(Focused(), "F2");
    PressTab();
    EXPECT_EQ(Focused(), "F1");
    PressTab();
    EXPECT_EQ(Focused(), "F3");
    Play("0 tap F1");
    // The index counts in sorted order, where F1 is third. A tap has to update it, or the next Tab
    // would go on from the wrong field.
    EXPECT_EQ(form->SelectedIndex(), 2);
    PressTab();
    EXPECT_EQ(Focused(), "F3");
}

TEST_F(Focus, ComesBackWhenAFormCloses) {
    const Ref<NFocusGroup> below = AddFields("A", {{100, 100}});
    const Ref<NFocusGroup> above = AddFields("B", {{100, 100}});
    manager.AddFocusGroup(below);
    manager.AddFocusGroup(above);
    EXPECT_EQ(Focused(), "B2");
    manager.LoseFocus();
    EXPECT_EQ(Focused(), "A1");
    EXPECT_EQ(manager.CurrentFocusGroup(), below);
    manager.LoseFocus();
    // With the last group gone there is no current one, and the reference is empty.
    EXPECT_FALSE(manager.CurrentFocusGroup());
}

TEST_F(TouchTest, SwipesFromTheScreensEdgePressNothing) {
    GuiSettings::Instance().UseHorizontalSwipingFromScreenEdge = true;
    AddButton(page, "A", 0, 100, 200, 200);
    std::string swipes;
    page->GetCameraEventManager()->Subscribe(
        MouseEvents::OnScreenEdgeSwipe, Bind(this, [&](Kavrin::Events::EventArgs& args) {
            swipes += static_cast<Kavrin::Events::ScreenEdgeSwipeArgs&>(args).IsSwiping ? "swipe " : "end";
        }));
    // The feed counts y from below: 1422 - 1221 is 201 from the top, so the finger lands on the
    // button, 5 from the edge.
    InputFeed::PressFinger(0, {5, 1221});
    Step();
    for (const float x : {12.0f, 60.0f, 120.0f}) {
        InputFeed::MoveFinger(0, {x, 1221});
        Step();
    }
    InputFeed::LiftFinger(0);
    Step();
    // The button is told of the press and the lift, but no click follows.
    EXPECT_EQ(Told(), "A:press A:on A:focus A:off A:lift");
    // One report for each of the three moves, and the last when the finger lifts.
    EXPECT_EQ(swipes, "swipe swipe swipe end");
    ExpectThatAllIsWell();
}

} // namespace
