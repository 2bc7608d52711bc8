/*
 * Flings, drags and taps long scrolling content and checks that the right rows are shown, pressed
 * and kept in place while data, sizes, window and device change. AddList makes a list whose values
 * equal their indices, and AddPage a page with one part whose height ChangePart alters later. Both
 * have a content offset that is 0 at the start and falls as the content moves on. Scripts count
 * heights from the bottom, so a swipe from 0.35 to 0.6 goes up and leads further into the list.
 */
#include "../controls/ControlTest.h"

#include "tools/show/Devices.h"
#include "ui/input/MouseEvents.h"
#include "ui/layout/NAbsoluteLayout.h"
#include "ui/lists/NScrollableList.h"
#include "ui/popups/Popup.h"
#include "ui/popups/PopupGroup.h"
#include "ui/popups/PopupManager.h"
#include "ui/scrolling/NDraggableContentHolder.h"
#include "ui/scrolling/ScrollViewAddon.h"

#include <numeric>

// Long lists under a finger.
class Fingers : public ControlTest {
protected:
    // The first number may be negative, which lets a test put rows in front: Numbers(-1, 6) is -1
    // to 4.
    static std::vector<int> Numbers(int first, int count) {
        std::vector<int> items(std::size_t(count), 0);
        std::iota(items.begin(), items.end(), first);
        return items;
    }
    static Ref<NScrollableList> AddList(const Ref<NGroup>& parent, int rows) {
        const auto list = GuiUtil::InstantiateNComponent(parent, "ui/list").As<NScrollableList>();
        list->SetRendererTemplate(AssetStore::Get().Load<NRenderer>("ui/gallery/number_row"));
        list->SetDesiredRendererSize(Vector2(740, 88) * Dimension::ScaledPixelScale);
        // Value and index are the same here, so a row that shows old data after being reused gives
        // itself away.
        list->SetDataProvider(Numbers(0, rows));
        return list;
    }
    // A page with a part of this height.
    Ref<NDraggableContentHolder> AddPage(float height) {
        // The holder sits somewhere inside the template and is looked for there; taking the front
        // presumes that there is one.
        const Ref<NGroup> view = Place<NGroup>("ui/scroll", 20, 400);
        const auto holder = view->GetSceneObject().GetComponentsInChildren<NDraggableContentHolder>(true).front();
        // Kept in the member for ChangePart, so there is one adjustable page per test and AddPage
        // has to come first.
        part = Add(holder->ContentGroup(), "Part", 0, 0, 700, height);
        holder->ContentGroup()->ForceResize();
        Step(3);
        return holder;
    }
    void ChangePart(float height) {
        part->SetHeight(height);
        // The content group has to be laid out again, as its length decides how far the page can
        // scroll.
        part->Parent()->ForceResize();
    }

    Ref<NComponent> part;
};

TEST_F(Fingers, FlingTenThousandRows) {
    const Ref<NScrollableList> list = AddList(page, 10'000);
    list->MoveTo(20, 400);
    Step(3);
    std::vector<int> clicked;
    list->Subscribe(NBaseList::ItemRendererClicked, Bind(this, [&clicked](NComponent::EventArgs& args) {
                        clicked.push_back(dynamic_cast<NBaseList::ItemRendererEventArgs&>(args).Index);
                    }));
    // Rows are 98 apart, so 600 pixels need 7 of them, and one more when the view cuts a row at
    // both ends: 8 for ten thousand items.
    const auto most = std::size_t(std::ceil(600 / 98.0f)) + 1;
    // The beginning, the middle, and a start from which the fling runs into the end.
    for (const int start : {0, 5000, 9985}) {
        SCOPED_TRACE(start);
        list->FocusOnPosition(start, false);
        // Fed by hand and not through Play, because the checks below have to hold in each frame of
        // the movement.
        TouchScript fling("0 swipe 0.5 0.35 to 0.5 0.6 in 0.1");
        bool hasBeenInFullSwing = false;
        for (int frame = 0; frame < 200; ++frame) {
            fling.Feed(frame / 60.0);
            Step();
            ASSERT_LE(list->Renderers().size(), most);
            // Besides the rows in use the content group may keep up to three others.
            ASSERT_LE(list->MainPanel()->ContentGroup()->GetTransform().Children().size(), most + 3) << "those in reserve";
            for (const Ref<NRenderer>& row : list->Renderers()) {
                ASSERT_EQ(row->Data().As<int>(), row->Index());
                ASSERT_NEAR(row->Y(), list->RendererPrimaryPosition(row->Index()), 0.01f);
            }
            // One moving frame is enough; without it the checks would also pass on a list that
            // never scrolled.
            hasBeenInFullSwing = hasBeenInFullSwing || list->MainPanel()->IsMoving();
        }
        EXPECT_TRUE(hasBeenInFullSwing);
        EXPECT_FALSE(list->MainPanel()->IsMoving());
        EXPECT_GE(list->FirstVisibleRendererIndex(), std::min(start + 5, 9993));
        EXPECT_LE(list->FirstVisibleRendererIndex(), 9994);
    }
    // The last pass started at 9985, so it must have come to rest with the final row in full view.
    EXPECT_EQ(list->LastFullyVisibleRendererIndex(), 9999);

    // The tap that stops it presses nothing; one in its last moments means the row.
    const auto glideUntil = [&](float leftToGo) {
        // The first run finds out where the swipe comes to rest; the second repeats it and stops a
        // given distance before that. Both must start from the same row with the same touch, or
        // the measured end would not hold.
        list->FocusOnPosition(100, false);
        Play("0 swipe 0.5 0.35 to 0.5 0.5 in 0.1", 0.03);
        const float before = list->CurrentContentOffset();
        Step(200);
        const float end = list->CurrentContentOffset();
        EXPECT_LT(end, before - 100);
        // The same once more, now that it is known where it ends.
        list->FocusOnPosition(100, false);
        Play("0 swipe 0.5 0.35 to 0.5 0.5 in 0.1", 0.03);
        // The offset falls while the list glides, so the difference is the way still to go.
        for (int frame = 0; frame < 200 && list->CurrentContentOffset() - end > leftToGo; ++frame)
            Step();
        // If the list already rested, the tap would be a usual one and prove nothing.
        EXPECT_TRUE(list->MainPanel()->IsMoving());
        clicked.clear();
        Play("0 tap 0.5 0.5", 0.3);
        return clicked.size();
    };
    // 60 pixels before the end the tap just stops the list; at 5 it counts as a click on the row.
    EXPECT_EQ(glideUntil(60), 0u);
    EXPECT_EQ(glideUntil(5), 1u);
    clicked.clear();
    Play("0 tap 0.5 0.5", 0.3);
    EXPECT_EQ(clicked.size(), 1u) << "and the next one is a usual one";
}

// However it came to be away from there: nobody can drag back what fits.
TEST_F(Fingers, FindWhatHasBecomeShorterAtItsStart) {
    // A swipe each way, and a drag whose finger is still down when the content shrinks.
    const char* const touches[] = {"0 swipe 0.5 0.3 to 0.5 0.5 in 0.1", "0 swipe 0.5 0.5 to 0.5 0.3 in 0.1",
                                   "0 press 0.5 0.5; 0.1 move 0.5 0.35"};
    const Ref<NScrollableList> list = AddList(page, 100);
    list->MoveTo(20, 400);
    // Three rows fit into the view and have one valid offset, 0; twenty do not and can still be
    // scrolled.
    for (const char* const touch : touches)
        for (const int rows : {3, 20}) {
            SCOPED_TRACE(std::string(touch) + ", then " + std::to_string(rows) + " rows");
            list->SetDataProvider(Numbers(0, 100));
            list->FocusOnPosition(40, false);
            // Stops just after the touch, so the data changes in the middle of the movement.
            Play(touch, 0.02);
            list->SetDataProvider(Numbers(0, rows));
            Step(5);
            // Ends the drag that is still held, and gives the content two seconds to come back.
            Play("0 release", 2);
            EXPECT_LE(list->CurrentContentOffset(), 1);
            // The furthest valid offset is the view's length less the content's, or 0 when
            // everything fits. One pixel of tolerance goes either way.
            EXPECT_GE(list->CurrentContentOffset(), std::min(0.0f, list->PanelSize() - list->ContentGroupSize()) - 1);
        }
    // The list lies where the page comes next and would take its touches.
    Destroy(&list->GetSceneObject());

    const Ref<NDraggableContentHolder> holder = AddPage(4000);
    for (const char* const touch : touches) {
        SCOPED_TRACE(touch);
        ChangePart(4000);
        holder->SetContentOffset({0, -2500, 0});
        Play(touch, 0.02);
        // The offset of -2500 is now far beyond a part of 300, which fits and so has to return to
        // 0.
        ChangePart(300);
        Step(5);
        Play("0 release", 2);
        EXPECT_NEAR(holder->ContentOffset().y, 0, 1);
    }
}

// On the friends' page it would challenge somebody else.
TEST_F(Fingers, PressWhatLiesThereOrNothing) {
    const Ref<NScrollableList> list = AddList(page, 5);
    list->MoveTo(20, 400);
    std::vector<int> clicked;
    list->Subscribe(NBaseList::ItemRendererClicked, Bind(this, [&](NComponent::EventArgs& args) {
                        // Notes the value and not the index, since the same index means another
                        // item once rows are put in front.
                        clicked.push_back((*list->DataProvider())[std::size_t(dynamic_cast<NBaseList::ItemRendererEventArgs&>(args).Index)].As<int>());
                    }));
    const auto tapWhile = [&](std::vector<int> items) {
        // The finger stays down while the data is replaced, so press and release may meet
        // different items.
        Play("0 press 0.5 0.5");
        list->SetDataProvider(std::move(items));
        Play("0 release");
        return std::exchange(clicked, {});
    };
    // New data with the same values leaves the pressed item in its place, so the click counts.
    const std::vector<int> pressed = tapWhile(Numbers(0, 5));
    ASSERT_EQ(pressed.size(), 1u);
    // Each call goes on from the data of the one before. Here -1 comes in front and pushes the
    // pressed item away from the finger, so nothing may be clicked.
    EXPECT_EQ(tapWhile(Numbers(-1, 6)), std::vector<int>()) << "one has come above it";
    // The rows from -1 to 4 stay and 5 to 7 follow, so the press holds. The place now has the
    // value one lower than in the first run.
    EXPECT_EQ(tapWhile(Numbers(-1, 9)), std::vector<int>{pressed.front() - 1}) << "some have come below it";
}

TEST_F(Fingers, GoOnWhereTheyWereAfterAChangeOfTheWindow) {
    root->SetLayout<NAbsoluteLayout>();
    page->SetLayout<NAbsoluteLayout>();
    const Ref<NDraggableContentHolder> holder = AddPage(4000);
    const Ref<NScrollableList> list = AddList(page, 100);
    list->FocusOnPosition(40, false);
    holder->SetContentOffset({0, -1000, 0});
    // Half, the same and double the height in the same shape: the offset should be -500, -1000 and
    // -2000. Each size follows on the last, so errors would add up.
    for (const int height : {711, 1422, 2844}) {
        Screen::SetResolution(height * 800 / 1422, height, false);
        Step(3);
        EXPECT_NEAR(holder->ContentOffset().y, -1000 * float(height) / 1422, 1) << height;
        EXPECT_EQ(list->FirstFullyVisibleRendererIndex(), 40) << height;
    }
}

TEST_F(Fingers, ScrollSidewaysWithTheBarBelow) {
    const Ref<NScrollableList> list = AddList(page, 50);
    list->MoveTo(20, 400);
    list->SetListOrientation(NScrollableList::Orientation::Horizontal);
    Step(3);
    // Half the width, 400 pixels to the left, of which more than 300 must reach the content.
    Play("0 swipe 0.8 0.5 to 0.3 0.5 in 0.3");
    EXPECT_LT(list->CurrentContentOffset(), -300);
    const Ref<ScrollViewAddon> view = list->GetComponent<ScrollViewAddon>();
    ASSERT_TRUE(view->HorizontalBar());
    // There is one bar at a time, the one that runs along the list.
    EXPECT_FALSE(view->VerticalBar());
    EXPECT_GT(view->HorizontalBar()->Position(), 0);
    // Heights count from the top here, so the bar lies in the last 20 pixels of the list or below
    // it.
    EXPECT_GT(view->HorizontalBar()->ScreenRectangle().Center().y, list->ScreenRectangle().YMax() - 20);
    list->SetListOrientation(NScrollableList::Orientation::Vertical);
    EXPECT_TRUE(view->VerticalBar());
    EXPECT_GT(view->VerticalBar()->ScreenRectangle().height, 500);
}

// But for the way that it takes before a drag begins.
TEST_F(Fingers, KeepTheirRowOnEachDevice) {
    for (const Device& device : Device::All())
        for (const bool isInPopup : {false, true}) {
            SCOPED_TRACE(std::string(device.name) + (isInPopup ? ", in a popup" : ", in a page"));
            device.Use();
            Screen::SetResolution(device.width, device.height, false);
            Step(3);
            const Ref<SceneObject> screen = Clone(*AssetStore::Get().Load<SceneObject>("ui/screen"));
            // Looked up under the clone's own name, so that the page found is the one on this
            // screen.
            Ref<NGroup> parent = SceneObject::Find("/" + screen->Name() + "/Page")->GetComponent<NGroup>();
            if (isInPopup) {
                const Ref<PopupGroup> group = Add<PopupGroup>(Ref<NGroup>(PopupManager::Instance().PopupHolder()), "Window");
                group->SetHasPanelAddon(true);
                group->GetSceneObject().AddComponent<Popup>()->DisplayPopup();
                parent = group;
            }
            const Ref<NScrollableList> list = AddList(parent, 100);
            // The list has to be at rest before its place is measured.
            Step(30);
            const Rect view = list->ScreenRectangle();
            // The finger goes up by six tenths of the view, so it starts on the last row that is
            // fully visible.
            const int row = list->LastFullyVisibleRendererIndex();
            ASSERT_GE(row, 4);
            const float start = list->GetRendererForIndex(row)->ScreenRectangle().Center().y;
            // Rectangles count from the top and scripts from the bottom, as shares: the top edge,
            // 0, becomes 1.
            const auto share = [&](float y) { return std::to_string(1 - y / float(device.height)); };
            const std::string x = std::to_string(view.Center().x / float(device.width));
            Play("0 press " + x + " " + share(start));
            // How far the top of the row is from the finger at the press; the row has to keep this
            // distance all the way.
            const float within = list->GetRendererForIndex(row)->ScreenRectangle().y - start;
            // The way before a drag begins grows with the screen: 12 pixels at a height of 1422,
            // 24 at 2844, and one more for rounding.
            const float slop = 12 * float(device.height) / 1422 + 1;
            for (int step = 1; step <= 10; ++step) {
                const float finger = start - view.height * 0.06f * float(step);
                Play("0 move " + x + " " + share(finger), 0.05);
                EXPECT_NEAR(list->GetRendererForIndex(row)->ScreenRectangle().y - finger, within, slop) << step;
            }
            Play("0 release");
            // The popup does not belong to the cloned screen, so it has to be closed separately
            // before the next device.
            if (isInPopup)
                PopupManager::Instance().TopPopupAddon()->Dispose(false);
            Destroy(&*screen);
            Step(2);
        }
}
