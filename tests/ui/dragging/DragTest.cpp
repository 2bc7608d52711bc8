/*
 * Picks up a card by holding it, carries a copy across the screen and lets it go over a slot, over
 * nothing, or while the card itself disappears. A finger that rests before it moves starts a drag;
 * one that moves at once does not. While the copy travels the card is hidden, and it must come
 * back when the drag ends. The fixture counts drops on the slot and ended drags on the card
 * separately, because a drag can end without a drop.
 */
#include "../controls/ControlTest.h"

#include "ui/dragging/DropTargetAddon.h"
#include "ui/input/MouseEvents.h"
#include "ui/lists/NScrollableList.h"
#include "ui/render/images/UISprite.h"

#include <numeric>

class Dragging : public ControlTest {
protected:
    Dragging() {
        card = Add<NGroup>(page, "Card", 100, 100, 100, 100);
        card->SetClickable(true);
        addon = card->GetSceneObject().AddComponent<DraggableAddon>();
        slot = Add<NGroup>(page, "Slot", 500, 900, 200, 200);
        slot->SetClickable(true);
        slot->GetSceneObject().AddComponent<DropTargetAddon>();
        dropped = Count(slot, DropTargetAddon::DroppedOn);
        ended = Count(card, DraggableAddon::DragEnded);
        Step(2);
    }
    using EventArgs = NComponent::EventArgs;
    // Counts all components in the scene, not just copies, so only a comparison of before and
    // after says anything.
    static int Copies() { return int(FindAll<NComponent>().size()); }

    Ref<NGroup> card;
    Ref<NGroup> slot;
    Ref<DraggableAddon> addon;
    std::shared_ptr<int> dropped;
    std::shared_ptr<int> ended;
};

TEST_F(Dragging, HeldThingsComeAlongAndAreDropped) {
    addon->SetPivotForDragging(DraggableAddon::DraggingPivot::Center);
    // Positions in a script are shares of the screen with y counted upwards, while the interface
    // counts y downwards in units. On 800 by 1422 units the last move ends at 400, 711, where the
    // centred pivot puts the middle of the copy.
    Play("0 press Card; 0.5 move 0.2 0.85; 0.6 move 0.5 0.5");
    ASSERT_TRUE(addon->DragHasStarted());
    EXPECT_FALSE(card->Visible());
    const Rect copy = addon->DraggedObject()->ScreenRectangle();
    EXPECT_NEAR(copy.Center().x, 400, 2);
    EXPECT_NEAR(copy.Center().y, 711, 2);
    EXPECT_NEAR(copy.width, 100, 0.5f);

    Play("0 move Slot; 0.2 release");
    EXPECT_EQ(*dropped, 1);
    EXPECT_EQ(*ended, 1);
    EXPECT_FALSE(addon->DraggedObject());
    EXPECT_TRUE(card->VisibleAndEnabled());
    EXPECT_EQ(card->CurrentUIState(), NComponent::UIState::Normal);
    EXPECT_EQ(slot->CurrentUIState(), NComponent::UIState::Normal);

    // Let go over an empty place, the drag ends but nothing is dropped: ended rises to 2 and
    // dropped stays at 1.
    Play("0 press Card; 0.5 move 0.2 0.85; 0.6 move 0.5 0.5; 0.7 release");
    EXPECT_EQ(*dropped, 1);
    EXPECT_EQ(*ended, 2);
}

TEST_F(Dragging, FingersThatMoveOnScrollInstead) {
    const auto drags = Count(page, MouseEvents::OnDrag);
    Play("0 swipe Card to 0.5 0.3 in 0.2");
    EXPECT_EQ(*ended, 0);
    EXPECT_GT(*drags, 0);
}

TEST_F(Dragging, NoCopyStaysBehindWhenItsSourceGoes) {
    // Destroying the card must stay last, as the rounds before it need the card again.
    const std::function<void()> ways[] = {[&] { addon->CancelDrag(); }, [&] { card->GetSceneObject().SetActive(false); },
                                          [&] { Destroy(&card->GetSceneObject()); }};
    Play("0 press Card; 0.5 move 0.2 0.85; 0.6 release"); // makes the layer for copies
    for (const auto& leave : ways) {
        const int before = Copies();
        Play("0 press Card; 0.5 move 0.2 0.85; 0.6 move 0.5 0.5");
        EXPECT_TRUE(addon->DragHasStarted());
        leave();
        Play("0 release");
        // Not an equality, because the last way removes the card's own component too and the count
        // may fall.
        EXPECT_LE(Copies(), before);
        if (card) {
            card->GetSceneObject().SetActive(true);
            EXPECT_TRUE(card->VisibleAndEnabled());
        }
    }
    EXPECT_EQ(*dropped, 0);
}

TEST_F(Dragging, CopiesFlyBackWhenTheyAreAnimated) {
    addon->SetUseAnimations(true);
    Play("0 press Card; 0.5 move 0.2 0.85; 0.6 move 0.5 0.5", 0.3);
    const Ref<NComponent> copy = addon->DraggedObject();
    ASSERT_TRUE(copy);
    // No pivot is set here, and it is the copy's left edge that lies at the finger, x = 400.
    EXPECT_NEAR(copy->ScreenRectangle().x, 400, 2);
    Play("0 release", 0.2);
    EXPECT_TRUE(copy);
    EXPECT_FALSE(card->Visible());
    // Shortly after the release the copy is on its way from 400 back to the card at 100, and the
    // card stays hidden until it arrives.
    EXPECT_LT(copy->ScreenRectangle().x, 390);
    Step(30);
    EXPECT_FALSE(copy);
    EXPECT_TRUE(card->VisibleAndEnabled());

    // Who takes it again doesn't wait.
    Play("0 press Card; 0.5 move 0.2 0.85; 0.6 move 0.5 0.5; 0.7 release; 0.8 press 0.2 0.88; 0.82 release");
    // The press at 0.8 s falls into the flight that began at 0.7 s. It lies at x 160 and about 171
    // from the top, inside the card's 100 to 200, and ends the flight at once.
    EXPECT_TRUE(card->VisibleAndEnabled());
    EXPECT_FALSE(addon->DraggedObject());
}

// A row that is picked up scrolls its list at the end, and is still the one that was taken.
TEST_F(Dragging, ListsScrollAlong) {
    const Ref<NScrollableList> list = Place<NScrollableList>("ui/list", 20, 300);
    list->SetRendererTemplate(AssetStore::Get().Load<NRenderer>("ui/gallery/drag_row"));
    list->SetDesiredRendererSize({700, 88});
    std::vector<int> rows(100);
    std::iota(rows.begin(), rows.end(), 0);
    list->SetDataProvider(rows);
    Step(2);
    const Ref<NRenderer> row = list->GetRendererForIndex(1);
    row->SetName("Taken");
    // Hides the fixture's counter of the same name; here it takes the data of the dropped row as
    // text.
    std::string dropped;
    slot->Subscribe(DropTargetAddon::DroppedOn, Bind(this, [&dropped](EventArgs& args) {
                        const auto& drop = dynamic_cast<DropTargetAddon::DroppedOnEventArgs&>(args);
                        dropped = drop.SourceComponent.As<NRenderer>()->Data().ToString();
                    }));
    // The list starts 300 from the top, and 590 further down is near its lower end. Turned to
    // count upwards, that is 1 - 890 / 1422, about 0.374.
    const float bottom = 1 - (300 + 590) / 1422.0f;
    Play("0 press Taken; 0.5 move 0.3 0.6; 0.6 move 0.3 " + std::to_string(bottom), 2);
    // More than 300 scrolled is over three rows of 88, so row 1 has left the view while it is
    // being carried. The drop must still deliver its data and not that of a row now in its place.
    EXPECT_LT(list->CurrentContentOffset(), -300);
    Play("0 move Slot; 0.2 release");
    EXPECT_EQ(dropped, "1");
    list->SetCurrentContentOffset(list->CurrentContentOffset() + 5);
    // Once the drag is over, a little scrolling is enough for the list to give up the renderer of
    // a row that is out of view.
    EXPECT_FALSE(list->GetRendererForIndex(1));
}
