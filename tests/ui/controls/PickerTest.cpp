/*
 * Checks pickers, drop-down menus, a long text area and scroll bars by comparing what they report
 * with where their rows and handles lie. Rows are reached by index through the renderers of a
 * list. A test that wants to tap a row names its renderer first, as the touch script finds its
 * targets by name. Open drop-downs and alerts are reached through PopupManager.
 */
#include "ControlTest.h"

#include "ui/controls/NLabel.h"
#include "ui/controls/NLongTextArea.h"
#include "ui/controls/pickers/NDropDownMenu.h"
#include "ui/controls/pickers/NTimePicker.h"
#include "ui/popups/AlertPopup.h"
#include "ui/popups/PopupManager.h"
#include "ui/scrolling/NDraggableContentHolder.h"
#include "ui/scrolling/ScrollViewAddon.h"

class Pickers : public ControlTest {};

TEST_F(Pickers, ShowTheChosenValueInTheMiddle) {
    const Ref<NListPicker> picker = Place<NListPicker>("ui/picker", 100, 100);
    picker->SetDataProvider(std::vector<int>{10, 20, 30, 40, 50});
    Step();
    EXPECT_EQ(picker->SelectedItem().As<int>(), 10);
    const auto changes = Count(picker, NListPicker::SelectionChangedEvent);
    picker->SetSelectedItem(Value::Of(40));
    EXPECT_EQ(picker->SelectedIndex(), 3);
    EXPECT_EQ(*changes, 1);
    const Ref<NRenderer> row = picker->PickerList()->GetRendererForIndex(4); // a filler comes first
    ASSERT_TRUE(row);
    EXPECT_NEAR(row->ScreenRectangle().Center().y, picker->ScreenRectangle().Center().y, 1);

    // By a finger, which drags it down by one row, and what it comes to rest on.
    Play("0 swipe 0.25 0.84 to 0.25 0.76 in 0.6", 1.5);
    // The finger goes down by 0.08 * 1422 = 114, so an earlier item comes to the middle. Which one
    // is left open; the filler adds 1 to its row.
    EXPECT_LT(picker->SelectedIndex(), 3);
    const Ref<NRenderer> chosen = picker->PickerList()->GetRendererForIndex(picker->SelectedIndex() + 1);
    EXPECT_NEAR(chosen->ScreenRectangle().Center().y, picker->ScreenRectangle().Center().y, 1.5f);
}

TEST_F(Pickers, OfferMinutesOfPartialHours) {
    constexpr std::int64_t Minute = 60'000;
    const Ref<NTimePicker> picker = Place<NTimePicker>("ui/time_picker", 100, 100);
    // The first number is a full hour in milliseconds, so the slots lie at :50 and :55, at :20 in
    // the next hour and at :20 in the one after.
    const std::int64_t start = 1'700'049'600'000 + 50 * Minute; // ten minutes before a full hour
    picker->SetAvailableTimeslots({start, start + 5 * Minute, start + 30 * Minute, start + 90 * Minute});
    EXPECT_EQ(picker->SelectedTimeslot(), start);
    picker->SetSelectedTimeslot(start + 30 * Minute);
    EXPECT_EQ(picker->SelectedTimeslot(), start + 30 * Minute);
    EXPECT_TRUE(picker->IsAvailable(picker->SelectedTimeslot()));
    // A time without a slot can be selected, but is reported as not available.
    picker->SetSelectedTimeslot(start + 31 * Minute);
    EXPECT_FALSE(picker->IsAvailable(picker->SelectedTimeslot()));
    picker->SetAvailableTimeslots({});
    Step();
}

TEST_F(Pickers, DropDownsOpenWhereThereIsRoom) {
    // Hides the fixture's Place inside this test, which is why the call below is qualified.
    struct Place {
        float y;
        int rows;
        const char* where;
    };
    for (const auto& [y, rows, where] : {Place{100, 3, "below"}, Place{1250, 3, "above"}, Place{600, 40, "all over"}}) {
        SCOPED_TRACE(where);
        const Ref<NDropDownMenu> menu = ControlTest::Place<NDropDownMenu>("ui/drop_down", 100, y);
        menu->SetDataProvider(std::vector<std::string>(std::size_t(rows), "caption_settings_sound"));
        const auto selections = Count(menu, NDropDownMenu::SelectionChanged);
        Play("0 tap Header", 0.5);
        ASSERT_TRUE(menu->DroppedDown());
        const Ref<NPopupForDropDown> popup = PopupManager::Instance().TopPopup().As<NPopupForDropDown>();
        ASSERT_TRUE(popup);
        const Rect list = popup->ScrollableList()->ScreenRectangle();
        const Rect header = menu->ScreenRectangle();
        if (rows < 40) {
            // Below, the list's top meets the header's bottom; above, its bottom meets the
            // header's top. A header at 1250 has at most 172 left beneath it.
            EXPECT_NEAR(y < 700 ? list.y : list.YMax(), y < 700 ? header.YMax() : header.y, 2);
            EXPECT_NEAR(list.x, header.x, 1);
        } else {
            // With 40 rows the list need not touch the header, only stay on the 1422 high page,
            // give or take 1.
            EXPECT_GE(list.y, -1);
            EXPECT_LE(list.YMax(), 1423);
        }
        const Ref<NRenderer> second = popup->ScrollableList()->GetRendererForIndex(1);
        second->SetName("Second");
        Play("0 tap Second", 0.3);
        EXPECT_FALSE(menu->DroppedDown());
        EXPECT_EQ(menu->CurrentlySelectedDataIndex(), 1);
        EXPECT_EQ(*selections, 1);

        // What closes it otherwise tells the menu, so that it opens again.
        for (int i = 0; i < 2; ++i) {
            Play("0 tap Header", 0.5);
            EXPECT_TRUE(menu->DroppedDown());
            PopupManager::Instance().CloseTopPopup();
            Step(2);
            EXPECT_FALSE(menu->DroppedDown());
        }
        // Gone before the next round, so that Header can only mean the new menu.
        Destroy(&menu->GetSceneObject());
        Step();
    }
}

TEST_F(Pickers, AChoiceMayOpenAPopup) {
    const Ref<NDropDownMenu> menu = Place<NDropDownMenu>("ui/drop_down", 100, 100);
    menu->SetDataProvider(std::vector<std::string>(3, "caption_settings_sound"));
    std::string answers;
    // The alert opens while the choice is still being handled. Closing the drop-down must then
    // leave the alert on top and unanswered.
    menu->Subscribe(NDropDownMenu::SelectionChanged, Bind(this, [this, &answers] {
                        AlertPopup::Show("Sure?", Bind(this, [&answers](PopupButtonType) { answers += "!"; }));
                    }));
    Play("0 tap Header", 0.5);
    PopupManager::Instance().TopPopup().As<NPopupForDropDown>()->ScrollableList()->GetRendererForIndex(1)->SetName("Second");
    Play("0 tap Second", 0.5);
    EXPECT_EQ(answers, "") << "nobody has answered";
    EXPECT_TRUE(PopupManager::Instance().TopPopupAddon().As<AlertPopup>());
    EXPECT_FALSE(menu->DroppedDown());
}

TEST_F(Pickers, LongTextsAreWrappedOnce) {
    const Ref<NLongTextArea> area = Place<NLongTextArea>("ui/text_area", 20, 100);
    std::string text;
    for (int i = 0; i < 2000; ++i)
        text += "Line\n";
    area->SetText(text);
    // 2000 line breaks make 2001 lines, the last one empty. Fewer than 40 of them have a renderer.
    EXPECT_EQ(area->Count(), 2001);
    EXPECT_LT(area->Renderers().size(), 40u);
    area->SetText("A sentence that is a good deal longer than what fits into one line of this area, and so it takes two.");
    EXPECT_EQ(area->Count(), 2);
}

TEST_F(Pickers, ScrollBarsFollowTheContentAndLeadIt) {
    const Ref<NGroup> view = Add<NGroup>(page, "View", 0, 0, 500, 400);
    const Ref<NDraggableContentHolder> holder = Add<NDraggableContentHolder>(view, "Holder", 0, 0, 480, 400);
    holder->ContentGroup()->NBaseComponent::Resize(480, 1000);
    const Ref<NScrollBar> bar = Add<NScrollBar>(view, "Bar", 480, 0, 20, 400);
    const Ref<ScrollViewAddon> addon = view->GetSceneObject().AddComponent<ScrollViewAddon>();
    Step();
    // The content is 1000 high in a holder of 400, so 600 can scroll: -300 is position 0.5,
    // position 1 is -600, and the handle takes 400 / 1000 = 0.4.
    holder->SetContentOffset({0, -300, 0});
    EXPECT_NEAR(addon->RelativeVerticalPosition(), 0.5f, 0.001f);
    EXPECT_NEAR(bar->Position(), 0.5f, 0.001f);
    EXPECT_NEAR(bar->SliderSize(), 0.4f, 0.001f);
    bar->SetPosition(1);
    EXPECT_NEAR(holder->ContentOffset().y, -600, 0.1f);
    // Pulled 100 past its start, the content makes the handle shorter, 0.35 instead of 0.4.
    holder->SetContentOffset({0, 100, 0});
    EXPECT_NEAR(bar->SliderSize(), 0.35f, 0.001f);
    holder->SetContentOffset({0, 0, 0});
    // Content as high as the holder leaves nothing to scroll, so the bar is hidden.
    holder->ContentGroup()->SetHeight(400);
    holder->ContentChanged(false);
    EXPECT_FALSE(bar->Visible());

    Add<NScrollBar>(view, "Another");
    const Ref<ScrollViewAddon> second = view->GetSceneObject().AddComponent<ScrollViewAddon>();
    // With two bars in the view, asking for the vertical one throws.
    EXPECT_ANY_THROW(second->VerticalBar());
}
