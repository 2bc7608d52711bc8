#include "ControlTest.h"

#include "ui/controls/NLabel.h"
#include "ui/navigation/BaseTabController.h"

class Tabs : public ControlTest {};

TEST_F(Tabs, ShowOneContentAndTellEachChange) {
    const Ref<NGroup> view = Place<NGroup>("ui/tabs", 20, 100);
    const Ref<BaseTabController> controller = view->GetComponent<BaseTabController>();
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
    EXPECT_EQ(told, "");

    const Ref<NRenderer> second = controller->ButtonList()->GetRendererForIndex(1);
    EXPECT_FALSE(second->MainLabel()->Label()->Text().empty());
    second->SetName("Second");
    Play("0 tap Second");
    EXPECT_EQ(std::exchange(told, {}), "0>1 ");
    EXPECT_FALSE(tabs[0]->Visible());
    EXPECT_TRUE(tabs[1]->Visible());
    controller->ChangeCurrentlyShowingTab(tabs[2]);
    EXPECT_EQ(told, "1>2 ");
    EXPECT_EQ(controller->CurrentTabIndex, 2);
    EXPECT_FALSE(tabs[1]->Visible());
}
