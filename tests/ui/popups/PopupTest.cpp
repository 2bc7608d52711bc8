/*
 * Opens popups beneath the PopupManager's holder and checks their depths, their events, the back
 * key, the analytics parameter and what they leave behind. The fixture builds a root and runs a
 * frame before anything opens, and Open gives each popup its own group and panel. The manager, the
 * back navigation and the event dispatcher are shared through static access, so popups are reached
 * through them as well as through the returned references. Closing takes frames, so the tests call
 * Step before they look for the end of a popup.
 */
#include "../InterfaceTest.h"

#include "analytics/tracking/CommonEventParamsTX.h"
#include "platform/input/TouchScript.h"
#include "ui/addons/PanelAddon.h"
#include "ui/input/InputEventManager.h"
#include "ui/navigation/BackButtonNavigation.h"
#include "ui/popups/Popup.h"
#include "ui/popups/PopupManager.h"

namespace {

class PopupTest : public InterfaceTest {
protected:
    PopupTest() {
        MakeRoot("Screen");
        Step();
        BackButtonNavigation::Instance().SetIsHandlingBackButtonClickAllowedByAnyRegisteredComponent(true);
    }

    // With one panel.
    Ref<Popup> Open(const std::string& name) {
        // The group hangs beneath the manager's holder, and its panel has to exist before Depth
        // can read it.
        const Ref<PopupGroup> group = Add<PopupGroup>(Ref<NGroup>(PopupManager::Instance().PopupHolder()), name);
        group->SetHasPanelAddon(true);
        const Ref<Popup> popup = group->GetSceneObject().AddComponent<Popup>();
        popup->DisplayPopup();
        return popup;
    }
    static int Depth(const Ref<Popup>& popup) { return popup->MyComponent()->GetPanelAddon()->Depth(); }
    static int HolderDepth() { return PopupManager::Instance().PopupHolder()->GetPanelAddon()->Depth(); }
    void PressBackKey() {
        // The key goes straight to the navigation, without passing through the platform's input.
        NEvent event;
        event.type = GuiEventType::KeyDown;
        BackButtonNavigation::Instance().OnBackButtonClicked(event);
    }
};

TEST_F(PopupTest, OnlyTheTopOneIsEnabledAndTheGroundLiesBeneathIt) {
    const Ref<Popup> first = Open("First");
    const Ref<Popup> second = Open("Second");
    const Ref<Popup> third = Open("Third");
    // Popups lie two apart, which leaves a depth for the holder's ground just beneath the top one:
    // 104 under 105.
    EXPECT_EQ((std::vector{Depth(first), Depth(second), Depth(third), HolderDepth()}), (std::vector{101, 103, 105, 104}));
    EXPECT_FALSE(first->MyComponent()->Enabled());
    EXPECT_TRUE(third->MyComponent()->Enabled());

    second->Dispose(false);
    EXPECT_EQ(HolderDepth(), 102) << "between the two that are left";
    const Ref<Popup> fourth = Open("Fourth");
    // A new popup goes two above the highest that is left, 105 + 2 = 107, and does not fill the
    // gap at 103.
    EXPECT_EQ((std::vector{HolderDepth(), Depth(fourth)}), (std::vector{106, 107}));
    fourth->Dispose(false);
    third->Dispose(false);
    EXPECT_TRUE(first->MyComponent()->Enabled());
    first->Dispose(true);
    // Checked before any Step: the ground goes with the last popup at once, while the popup itself
    // may take frames to vanish.
    EXPECT_FALSE(PopupManager::Instance().PopupHolder()->Background()->Visible());
    Step(30);
    // The reference turns false once its object is destroyed, although the test still holds it.
    EXPECT_FALSE(first);
    EXPECT_EQ(log.Count(LogLevel::Error), 0);
}

TEST_F(PopupTest, EachLeavesOnceAndTellsIt) {
    std::vector<std::string> told;
    const std::pair<Popup::EventType, const char*> events[] = {{Popup::PopupOpeningStarted, "opening"},
                                                               {Popup::PopupOpened, "opened"},
                                                               {Popup::PopupClosingStarted, "closing"},
                                                               {Popup::PopupClosingEnded, "closed"}};
    // The name is copied into the callback, which runs long after the loop.
    for (const auto& [type, name] : events)
        Popup::StaticEventDispatcher().Subscribe(type, Callback<void()>(Bind(this, [&told, name = name] { told.push_back(name); })));
    const Ref<Popup> popup = Open("Shop Popup");
    Step(30);
    EXPECT_TRUE(popup->PopupIsShown);
    // Three requests to leave, in two different ways, may tell of one closing only.
    popup->Close(true);
    popup->Close(true);
    popup->Dispose(false);
    Step(30);
    EXPECT_THAT(told, testing::ElementsAre("opening", "opened", "closing", "closed"));

    told.clear();
    // No frame passes between opening and disposing, so "opened" never comes, yet the closing is
    // still told as a pair.
    Open("Hasty")->Dispose(true);
    Step(30);
    EXPECT_THAT(told, testing::ElementsAre("opening", "closing", "closed")) << "never opened";
}

TEST_F(PopupTest, TheBackKeyClosesFromTheTop) {
    const Ref<Popup> lower = Open("Lower");
    const Ref<Popup> upper = Open("Upper");
    Step(30);
    // No Step lies between the two presses: the second has to reach the lower popup while the
    // upper one is still leaving.
    PressBackKey();
    PressBackKey();
    Step(30);
    EXPECT_FALSE(upper);
    EXPECT_FALSE(lower) << "twice in a frame";
}

TEST_F(PopupTest, EveryEventOfTheGameTellsWhatIsOpen) {
    const auto told = [] {
        std::vector<Kavrin::Analytics::EventParam> parameters;
        CommonEventParamsTX().AddMandatoryParams(parameters);
        // Looks at the last parameter only, so the popups have to be added after the others.
        return parameters.back().Key() == "popups" ? parameters.back().Value() : "none";
    };
    EXPECT_EQ(told(), "none");
    Open("Shop");
    EXPECT_EQ(told(), "Shop");
    const Ref<Popup> offer = Open("Offer");
    Open("Alert");
    // Destroyed behind the manager's back, without closing: the entry keeps its place in the
    // opening order and gets a substitute name.
    DestroyImmediate(&offer->MyComponent()->GetSceneObject());
    EXPECT_EQ(told(), "Shop,(destroyed),Alert");
}

TEST_F(PopupTest, TwentyRoundsLeaveNothing) {
    const auto round = [&] {
        const Ref<Popup> popup = Open("Round");
        Step(20);
        popup->Close(true);
        Step(20);
        return FindAll<NComponent>(true).size() + FindAll<PanelAddon>(true).size();
    };
    // The first round sets the measure instead of zero, since the root and whatever is made once
    // remain. Anything left by later rounds would add up.
    const std::size_t once = round();
    for (int i = 0; i < 19; ++i)
        round();
    EXPECT_EQ(round(), once);
}

} // namespace
