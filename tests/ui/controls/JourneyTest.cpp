/*
 * Plays one long run of touches and keys over a page with a toggle, a stepper, a drop-down menu,
 * sliding pages, lists, a drop target and an alert. The parts build on each other: the state one
 * leaves, such as the toggle being on or the list's offset, is what a later one is checked
 * against. At the end the log must hold neither errors nor exceptions.
 */
#include "ControlTest.h"

#include "ui/controls/NIncrementer.h"
#include "ui/controls/ToggleButton.h"
#include "ui/controls/pickers/NDropDownMenu.h"
#include "ui/dragging/DropTargetAddon.h"
#include "ui/lists/NScrollableList.h"
#include "ui/navigation/BackButtonNavigation.h"
#include "ui/navigation/WindowNavigationController.h"
#include "ui/popups/AlertPopup.h"
#include "ui/popups/PopupManager.h"

#include <numeric>

// One finger through many controls of one page: none of them keeps it from the next.
TEST_F(ControlTest, AFingerGoesFromControlToControl) {
    const Ref<ToggleButton> toggle = Place<ToggleButton>("ui/toggle", 20, 20);
    const Ref<NStepper> stepper = Place<NStepper>("ui/stepper", 300, 20);
    const Ref<NDropDownMenu> menu = Place<NDropDownMenu>("ui/drop_down", 20, 140);
    menu->SetDataProvider(std::vector<std::string>{"caption_settings_sound", "caption_settings_language"});

    // Three pages, and a list on the second.
    const Ref<NGroup> view = Place<NGroup>("ui/pages", 20, 700);
    const Ref<SlidingNavigationController> pages = view->GetComponent<SlidingNavigationController>();
    const Ref<NGroup> content = pages->DraggableContentHolder()->ContentGroup();
    const auto list = GuiUtil::InstantiateNComponent(content, "ui/list").As<NScrollableList>();
    for (int i = 0; i < 2; ++i)
        Add<NGroup>(content, "More", 0, 0, 760, 400);
    // The qualified call runs NBaseComponent's own Resize, even if a derived class overrides it.
    list->NBaseComponent::Resize(760, 400);
    list->SetRendererTemplate(AssetStore::Get().Load<NRenderer>("ui/gallery/number_row"));
    list->SetDesiredRendererSize({740, 88});
    std::vector<int> rows(200);
    std::iota(rows.begin(), rows.end(), 0);
    list->SetDataProvider(rows);
    // Room for three pages of 760 side by side.
    content->NBaseComponent::Resize(3 * 760, 400);
    pages->SetupNavigation(nullptr);
    Step(3);
    const auto clicks = Count(list, NBaseList::ItemRendererClicked);

    // Lets the Escape at 1.2 s have its effect, which is to close the menu that the tap on Header
    // opened.
    BackButtonNavigation::Instance().SetIsHandlingBackButtonClickAllowedByAnyRegisteredComponent(true);
    Play("0 tap Track; 0.3 tap More; 0.6 tap Header; 1.2 key Escape", 0.3);
    EXPECT_TRUE(toggle->ButtonTurnOn());
    EXPECT_EQ(stepper->Value(), 1);
    EXPECT_FALSE(menu->DroppedDown());

    // Up and down belongs to the list, sideways to the pages.
    Play("0 swipe 0.5 0.4 to 0.5 0.47 in 0.2", 1);
    // Heights count from the bottom: 0.4 is 853 from the top, within the view at 700 to 1100. The
    // finger goes up by 0.07 * 1422 = 100, of which the content must follow more than 40.
    EXPECT_LT(list->CurrentContentOffset(), -40);
    EXPECT_EQ(pages->CurrentTab(), 0);
    const float offset = list->CurrentContentOffset();
    Play("0 swipe 0.7 0.4 to 0.4 0.4 in 0.15", 1);
    EXPECT_EQ(pages->CurrentTab(), 1);
    Play("0 swipe 0.4 0.4 to 0.7 0.4 in 0.15", 1);
    EXPECT_EQ(pages->CurrentTab(), 0);
    // The sideways swipes must not scroll the list, and none of the three swipes may count as a
    // click.
    EXPECT_NEAR(list->CurrentContentOffset(), offset, 1);
    EXPECT_EQ(*clicks, 0);

    Play("0 tap 0.5 0.4; 0.3 tap Track");
    EXPECT_EQ(*clicks, 1);
    EXPECT_FALSE(toggle->ButtonTurnOn());

    // A row is picked up, scrolls its list at the end, and is dropped beside it.
    const auto cards = GuiUtil::InstantiateNComponent(page, "ui/list").As<NScrollableList>();
    cards->MoveTo(20, 240);
    cards->NBaseComponent::Resize(500, 440);
    cards->SetRendererTemplate(AssetStore::Get().Load<NRenderer>("ui/gallery/drag_row"));
    cards->SetDesiredRendererSize({480, 88});
    cards->SetDataProvider(rows);
    const Ref<NGroup> slot = Add<NGroup>(page, "Slot", 560, 400, 200, 200);
    slot->SetClickable(true);
    slot->GetSceneObject().AddComponent<DropTargetAddon>();
    const auto drops = Count(slot, DropTargetAddon::DroppedOn);
    Step(3);
    // Named so that the script can find this row.
    cards->GetRendererForIndex(1)->SetName("Card");
    // Held still for half a second, the row is lifted. From 0.6 to 1.4 s the finger rests at 0.53,
    // which is 668 from the top and 12 short of the list's end at 680, so the list scrolls under
    // it.
    Play("0 press Card; 0.5 move 0.3 0.6; 0.6 move 0.3 0.53; 1.4 move 0.3 0.535; 1.5 move Slot; 1.7 release", 0.3);
    EXPECT_EQ(*drops, 1);
    EXPECT_LT(cards->CurrentContentOffset(), -100);

    // A question, and the back key: away from it, then home.
    int goneHome = 0;
    BackButtonNavigation::Instance().Register(page, Bind(this, [&goneHome](const Ref<NComponent>&) { ++goneHome; }));
    const Ref<AlertPopup> alert = AlertPopup::Show(AlertPopupInfo::YesNoPopup);
    Step(20);
    // Confirm takes the alert away first, so Escape then goes to the page's handler, once.
    Play("0 tap /PopupHolder/" + alert->Name() + "/Card/Content/Buttons/Confirm; 0.4 key Escape", 0.3);
    EXPECT_EQ(goneHome, 1);
    EXPECT_FALSE(PopupManager::Instance().PopupsAreActive());
    EXPECT_EQ(log.Count(LogLevel::Error) + log.Count(LogLevel::Exception), 0);
}
