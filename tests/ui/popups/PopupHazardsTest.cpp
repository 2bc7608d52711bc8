#include "../controls/ControlTest.h"

#include "platform/scene/SceneManager.h"
#include "ui/addons/AlphaStateAddon.h"
#include "ui/controls/NLabel.h"
#include "ui/input/MouseEvents.h"
#include "ui/navigation/BackButtonNavigation.h"
#include "ui/popups/AlertPopup.h"
#include "ui/popups/BackgroundDisabler.h"
#include "ui/popups/PopupGroup.h"
#include "ui/popups/PopupManager.h"
#include "ui/render/core/UIPanel.h"

namespace {

struct BrokenPopup final : Popup {
    void OnPopupDepthsAssigned() override { throw Exception("It can't open."); }

    REFLECTED(BrokenPopup);
};
DESCRIBE(BrokenPopup) { type.Base<Popup>(); }

struct ClingingPopup final : Popup {
    void Unsubscribe() override { throw Exception("It can't leave."); }

    REFLECTED(ClingingPopup);
};
DESCRIBE(ClingingPopup) { type.Base<Popup>(); }

} // namespace

// What players and answers do to popups at the worst moment. Afterwards the page below is itself again.
class PopupHazards : public ControlTest {
protected:
    PopupHazards() {
        OpenPage();
        BackButtonNavigation::Instance().SetIsHandlingBackButtonClickAllowedByAnyRegisteredComponent(true);
        Step(2);
    }

    void OpenPage() {
        if (!page)
            page = Add<NGroup>(MakeRoot(), "Page", 0, 0, 800, 1422);
        button = Place<NGroup>("ui/button", 300, 1200);
        button->SetName("Below");
        taps = Count(button, MouseEvents::OnClick);
    }

    // Its keys are found by its name: "Ask/Card/Content/Buttons/Confirm".
    Ref<AlertPopup> Ask(const std::string& name = "Ask", std::function<void(PopupButtonType)> answer = nullptr,
                        AlertPopupInfo info = AlertPopupInfo::YesNoPopup) {
        info.Title = name;
        const Ref<AlertPopup> alert = AlertPopup::Show(info, Bind(this, [this, name, answer](PopupButtonType type) {
                                                           answers += name + std::to_string(int(type)) + " ";
                                                           if (answer)
                                                               answer(type);
                                                       }));
        alert->GetSceneObject().SetName(name);
        return alert;
    }
    static std::string Key(const std::string& alert, const std::string& key) { return "/PopupHolder/" + alert + "/Card/Content/Buttons/" + key; }

    // Nothing dark, frozen or grey, and the next tap works.
    void ExpectPageIsBack() {
        Step(40);
        EXPECT_FALSE(PopupManager::Instance().PopupsAreActive());
        EXPECT_FALSE(PopupManager::Instance().PopupHolder()->Background()->Visible());
        EXPECT_EQ(PopupManager::Instance().PopupHolder()->GetTransform().Children().size(), 1u) << "only the ground is left";
        EXPECT_EQ(button->CurrentUIState(), NComponent::UIState::Normal);
        const int before = *taps;
        Play("0 tap Below");
        EXPECT_EQ(*taps, before + 1);
    }
    std::string Answers() { return std::exchange(answers, {}); }

    Ref<NGroup> button;
    std::shared_ptr<int> taps;
    std::string answers; // "Ask1 ": the alert's name and the key
};

TEST_F(PopupHazards, OpenedWhileAnotherCloses) {
    const Ref<AlertPopup> first = Ask("First");
    Step(30);
    first->Dispose(true);
    Step(2);
    ASSERT_TRUE(first) << "still on its way out";
    Ask("Second");
    Step(30);
    EXPECT_FALSE(first);
    Play("0 tap " + Key("Second", "Confirm"));
    EXPECT_EQ(Answers(), "Second1 ");
    ExpectPageIsBack();
}

// It goes on from where it is: no flash, no jump, always about its middle.
TEST_F(PopupHazards, ClosedWhileItOpens) {
    for (const int frames : {1, 3, 8, 30}) {
        SCOPED_TRACE(frames);
        const Ref<AlertPopup> alert = Ask();
        Step(frames);
        const Ref<PopupGroup> group = alert->MyComponent();
        const auto size = [&] { return group->GetTransform().LocalScale().x; };
        float alpha = group->Alpha(), scale = size();
        alert->Dispose(true);
        for (int frame = 0; frame < 20 && group; ++frame) {
            EXPECT_LE(group->Alpha(), alpha);
            EXPECT_LE(size(), scale + 0.001f);
            EXPECT_NEAR(group->ScreenRectangle().Center().x, 400, 1);
            EXPECT_NEAR(group->ScreenRectangle().Center().y, 711, 1);
            alpha = group->Alpha();
            scale = size();
            Step();
        }
        ExpectPageIsBack();
    }
}

TEST_F(PopupHazards, ClosedBeforeItIsShown) {
    const auto popup = GuiUtil::InstantiatePopup<AlertPopup>("UITemplates/Popups/AlertPopup");
    popup->Close(true);
    popup->DisplayPopup();
    ExpectPageIsBack();
}

// Nothing in it can be pressed any more, which shows on nothing that could be before.
TEST_F(PopupHazards, KeepsItsLooksWhileItCloses) {
    const Ref<AlertPopup> alert = Ask();
    const Ref<NComponent> usable = alert->ConfirmButton(), off = alert->CancelButton();
    off->SetEnabled(false);
    for (const Ref<NComponent>& key : {usable, off})
        key->GetSceneObject().AddComponent<AlphaStateAddon>();
    Step(30);
    alert->Close(true);
    Step(3);
    ASSERT_TRUE(usable);
    EXPECT_FALSE(usable->GlobalIsEnabled());
    EXPECT_FLOAT_EQ(usable->Alpha(), 1);
    EXPECT_LT(off->Alpha(), 0.5f);
    ExpectPageIsBack();
}

TEST_F(PopupHazards, ClosedTwice) {
    for (const std::string& touches :
         {"0 press " + Key("Ask", "Confirm") + "; 0.02 press " + Key("Ask", "Cancel") + " finger 1; 0.1 release; 0.1 release finger 1",
          "0 press " + Key("Ask", "Confirm") + "; 0.1 release; 0.1 key Escape", // in one frame
          "0 tap " + Key("Ask", "Confirm") + "; 0.08 tap " + Key("Ask", "Cancel"),
          "0 tap " + Key("Ask", "Confirm") + "; 0.1 tap 0.5 0.95"}) {
        SCOPED_TRACE(touches);
        Ask();
        Step(30);
        Play(touches);
        const std::string given = Answers();
        EXPECT_TRUE(given == "Ask1 " || given == "Ask2 ") << given;
        if (PopupManager::Instance().PopupsAreActive()) // the key came after the finger, and asks whether to leave
            Play("0 key Escape");
        ExpectPageIsBack();
    }
}

TEST_F(PopupHazards, ClosedByCodeUnderAFinger) {
    const Ref<AlertPopup> alert = Ask();
    Step(30);
    Play("0 press " + Key("Ask", "Confirm"));
    alert->Dispose(true);
    Play("0.05 release");
    EXPECT_EQ(Answers(), "");
    ExpectPageIsBack();
}

TEST_F(PopupHazards, OpenedDuringAPress) {
    Play("0 press Below");
    Ask();
    Play("0.05 release", 0.5);
    EXPECT_EQ(*taps, 0);
    EXPECT_EQ(Answers(), "") << "the finger lay where the ground is now";
    Play("0 tap " + Key("Ask", "Cancel"));
    EXPECT_EQ(Answers(), "Ask2 ");
    ExpectPageIsBack();
}

TEST_F(PopupHazards, OpenedByAnAnswer) {
    Ask("First", [this](PopupButtonType) { Ask("Second"); });
    Step(30);
    Play("0 tap " + Key("First", "Confirm"), 0.5);
    EXPECT_TRUE(PopupManager::Instance().TopPopup()->Enabled());
    Play("0 tap " + Key("Second", "Confirm"));
    EXPECT_EQ(Answers(), "First1 Second1 ");
    ExpectPageIsBack();
}

TEST_F(PopupHazards, ThreeOpenWhenTheSceneChanges) {
    for (const char* const name : {"First", "Second", "Third"})
        Ask(name);
    Step(5);
    SceneManager::Load("Gallery");
    Step(2);
    EXPECT_FALSE(button);
    EXPECT_EQ(Answers(), "");
    EXPECT_FALSE(PopupManager::Instance().PopupsAreActive());
    for (const Ref<NRoot>& other : FindAll<NRoot>()) // they would lie above the page
        Destroy(&other->GetSceneObject());
    Step();
    OpenPage();
    ExpectPageIsBack();
    Ask();
    Step(30);
    Play("0 key Escape");
    EXPECT_EQ(Answers(), "Ask2 ");
    ExpectPageIsBack();
}

TEST_F(PopupHazards, ALongMessageScrolls) {
    AlertPopupInfo info = AlertPopupInfo::OkPopup;
    for (int line = 0; line < 100; ++line)
        info.Message += "A line\n";
    const Ref<AlertPopup> alert = Ask("Ask", nullptr, info);
    Step(30);
    const Rect key = alert->ConfirmButton()->ScreenRectangle();
    EXPECT_LT(key.YMax(), 1422);
    const float top = alert->MessageLabel()->ScreenRectangle().y;
    Play("0 swipe 0.5 0.4 to 0.5 0.6 in 0.3", 1);
    EXPECT_LT(alert->MessageLabel()->ScreenRectangle().y, top - 200);
    EXPECT_NEAR(alert->ConfirmButton()->ScreenRectangle().y, key.y, 0.1f);
    Play("0 tap " + Key("Ask", "Confirm"));
    ExpectPageIsBack();
}

TEST_F(PopupHazards, WhatThrowsClosesAllTheSame) {
    const auto fails = [](PopupButtonType) { throw Exception("The answer fails."); };
    Ask("Ask", fails);
    Step(30);
    Play("0 tap " + Key("Ask", "Confirm"));
    EXPECT_EQ(Answers(), "Ask1 ");
    ExpectPageIsBack();

    Ask("Ask", fails);
    Step(30);
    Play("0 key Escape");
    EXPECT_EQ(Answers(), "Ask2 ");
    ExpectPageIsBack();

    const Ref<PopupGroup> group = Add<PopupGroup>(Ref<NGroup>(PopupManager::Instance().PopupHolder()), "Broken");
    EXPECT_ANY_THROW(group->GetSceneObject().AddComponent<BrokenPopup>()->DisplayPopup());
    ExpectPageIsBack();

    GuiUtil::InstantiatePopup<AlertPopup>("UITemplates/Popups/AlertPopup"); // whoever fills it fails
    ExpectPageIsBack();

    const Ref<PopupGroup> other = Add<PopupGroup>(Ref<NGroup>(PopupManager::Instance().PopupHolder()), "Clinging");
    other->GetSceneObject().AddComponent<ClingingPopup>()->DisplayPopup();
    Step(30);
    Play("0 key Escape");
    ExpectPageIsBack();
}

TEST_F(PopupHazards, TwentyRoundsLeaveAsMuchAsOne) {
    const auto count = [this] {
        Ask("First", [this](PopupButtonType) { Ask("Second"); });
        Step(20);
        Play("0 tap " + Key("First", "Confirm"), 0.4);
        Play("0 key Escape", 0.4);
        return std::array{FindAll<SceneObject>(true).size(), FindAll<UIPanel>(true).size()};
    };
    count();
    const auto once = count();
    for (int round = 0; round < 18; ++round)
        count();
    EXPECT_EQ(count(), once);
}
