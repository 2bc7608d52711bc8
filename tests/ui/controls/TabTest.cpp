/*
 * Drives two kinds of paged navigation by simulated touches and direct calls. One controller shows
 * a single tab's content at a time and reports each change with the old and new index; the other
 * slides one wide group in which the pages lie side by side. Each test takes its controller from a
 * placed view, gives it content, makes the set-up call and lets frames pass before it checks what
 * is shown.
 */
#include "ControlTest.h"

#include "ui/controls/NLabel.h"
#include "ui/navigation/BaseTabController.h"
#include "ui/navigation/WindowNavigationController.h"

class Tabs : public ControlTest {};

TEST_F(Tabs, ShowOneContentAndTellEachChange) {
    const Ref<NGroup> view = Place<NGroup>("ui/tabs", 20, 100);
    const Ref<BaseTabController> controller = view->GetComponent<BaseTabController>();
    // An empty list is refused with an exception, and the controller must still take a proper list
    // afterwards.
    EXPECT_ANY_THROW(controller->SetTabs({}));
    std::vector<Ref<BaseTab>> tabs;
    for (const char* title : {"leaderboard_weekly", "leaderboard_global", "leaderboard_friends"}) {
        tabs.push_back(Add<BaseTab>(page, title));
        tabs.back()->SetTitle(title);
    }
    std::string told;
    controller->BehaviourProxyEventDispatcher::Subscribe(
        BaseTabController::TabChanged, Bind(this, [&told](NComponent::EventArgs& args) {
            const auto& change = dynamic_cast<BaseTabController::TabChangedEventArgs&>(args);
            told += std::to_string(change.OldTabIndex) + ">" + std::to_string(change.NewTabIndex) + " ";
        }));
    controller->SetTabs(tabs);
    Step(2);
    EXPECT_TRUE(tabs[0]->Visible());
    // SetTabs shows the first tab by itself, but the listener, though subscribed before, is told
    // nothing of that.
    EXPECT_EQ(told, "");

    const Ref<NRenderer> second = controller->ButtonList()->GetRendererForIndex(1);
    EXPECT_FALSE(second->MainLabel()->Label()->Text().empty());
    second->SetName("Second");
    Play("0 tap Second");
    // The exchange empties the record, so the next check sees only what follows.
    EXPECT_EQ(std::exchange(told, {}), "0>1 ");
    EXPECT_FALSE(tabs[0]->Visible());
    EXPECT_TRUE(tabs[1]->Visible());
    controller->ChangeCurrentlyShowingTab(tabs[2]);
    EXPECT_EQ(told, "1>2 ");
    EXPECT_EQ(controller->CurrentTabIndex, 2);
    EXPECT_FALSE(tabs[1]->Visible());
}

class Pages : public ControlTest {};

TEST_F(Pages, TurnByAFlickAndSpringBackFromAHalfheartedDrag) {
    const Ref<NGroup> view = Place<NGroup>("ui/pages", 20, 300);
    const Ref<SlidingNavigationController> controller = view->GetComponent<SlidingNavigationController>();
    const Ref<NGroup> content = controller->DraggableContentHolder()->ContentGroup();
    for (int i = 0; i < 3; ++i) {
        const Ref<NGroup> one = Add<NGroup>(content, "Page" + std::to_string(i), 0, 0, view->Width(), 400);
        // Page i starts at i widths, so it is in view when the content stands at minus i widths.
        one->MoveTo(float(i) * view->Width(), 0);
    }
    content->NBaseComponent::Resize(3 * view->Width(), 400);
    controller->SetupNavigation(nullptr);
    Step(3);
    EXPECT_EQ(controller->CurrentTab(), 0);
    // This goes 0.2 of the screen in 0.15 s, about 1.3 screens a second, and turns the page. The
    // later drag of 0.08 in 0.8 s makes only 0.1 a second and falls back.
    Play("0 swipe 0.7 0.6 to 0.5 0.6 in 0.15", 0.8);
    EXPECT_EQ(controller->CurrentTab(), 1);
    EXPECT_NEAR(content->X(), -view->Width(), 1);
    Play("0 swipe 0.6 0.6 to 0.52 0.6 in 0.8", 0.8);
    EXPECT_EQ(controller->CurrentTab(), 1);
    EXPECT_NEAR(content->X(), -view->Width(), 1);
    controller->SetCurrentTab(2);
    Play("0 swipe 0.7 0.6 to 0.5 0.6 in 0.15", 0.8); // there is no further one
    EXPECT_EQ(controller->CurrentTab(), 2);
    EXPECT_NEAR(content->X(), -2 * view->Width(), 1);
}
