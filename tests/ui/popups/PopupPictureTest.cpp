#include "../../Pictures.h"
#include "../InterfaceTest.h"

#include "engine/tools/NTools.h"
#include "platform/input/TouchScript.h"
#include "platform/render/Screen.h"
#include "platform/scene/SceneManager.h"
#include "ui/controls/SpinnerTX.h"
#include "ui/input/InputEventManager.h"
#include "ui/popups/AlertPopupUtil.h"
#include "ui/popups/PopupManager.h"
#include "ui/popups/Screenshot.h"
#include "ui/popups/SpinnerPopup.h"
#include "ui/popups/Toaster.h"

#include <SDL2/SDL.h>

using Kavrin::Util::EngineLib::NTools;

namespace {

class PopupPictureTest : public InterfaceTest {
protected:
    PopupPictureTest() : InterfaceTest(Screen::Options{.width = 400, .height = 711, .headless = true}) {
        SceneManager::Load("ReferenceHome");
        Step(3);
    }

    Ref<AlertPopup> Ask() {
        AlertPopupInfo info = AlertPopupInfo::YesNoPopup;
        info.Title = "Leave?";
        info.Message = "Your team will wait for you.";
        return AlertPopupUtil::Show(info, Bind(this, [this](PopupButtonType button) { answers.push_back(button); }));
    }
    static Ref<NComponent> HomeScreen() { return SceneObject::Find("/Home")->GetComponent<NComponent>(); }

    std::vector<PopupButtonType> answers;
};

TEST_F(PopupPictureTest, AlertsStandBeforeABlurredScreen) {
    const Ref<AlertPopup> alert = Ask();
    Step(10, 0.1);
    ExpectPicture(Screen::Capture(), "tests/ui/popups", "alert", 0.02f);
    EXPECT_FALSE(HomeScreen()->Visible()) << "its picture stands in for it";

    alert->PerformDefaultAction();
    EXPECT_TRUE(HomeScreen()->Visible());
    Step(10, 0.1);
    EXPECT_THAT(answers, testing::ElementsAre(PopupButtonType::Cancel));
    EXPECT_TRUE(Screenshot::AllScreenshots().empty());
    EXPECT_EQ(log.Count(LogLevel::Error), 0);
}

TEST_F(PopupPictureTest, ABackdropNeverStays) {
    Ask()->Dispose(false); // by code
    Step();
    EXPECT_TRUE(HomeScreen()->Visible());
    const Ref<AlertPopup> lower = Ask();
    const Ref<AlertPopup> upper = Ask();
    lower->Dispose(false); // the one below goes first
    upper->Dispose(true);
    Step(10, 0.1);
    EXPECT_TRUE(HomeScreen()->Visible());
    EXPECT_TRUE(Screenshot::AllScreenshots().empty());
    EXPECT_TRUE(answers.empty());

    const auto round = [this] {
        Ask()->PerformDefaultAction();
        Step(10, 0.1);
        return FindAll<SceneObject>(true).size();
    };
    const auto once = round();
    for (int i = 0; i < 3; ++i)
        EXPECT_EQ(round(), once);
}

TEST_F(PopupPictureTest, NoticesStayOutOfThePicture) {
    const Ref<PopupGroup> notice = GuiUtil::InstantiatePopup<AlertPopup>("UITemplates/Popups/AlertPopup")->MyComponent();
    *static_cast<bool*>(TypeOf<PopupGroup>().FindField("isNotice")->In(&*notice)) = true;
    notice->GetComponent<Popup>()->DisplayPopup();
    Step(20);
    const Ref<AlertPopup> alert = Ask();
    EXPECT_FALSE(HomeScreen()->Visible()) << "the screen is what is blurred";
    EXPECT_TRUE(notice->Visible());
    alert->Dispose(false);
    EXPECT_TRUE(HomeScreen()->Visible());
}

TEST_F(PopupPictureTest, AQuickAnswerLeavesAPopupAsItIs) {
    Ask();
    Step(10, 0.1);
    const Image before = Screen::Capture();
    SpinnerPopup::Show();
    Step(2);
    const Image meanwhile = Screen::Capture();
    EXPECT_EQ(meanwhile.At(before.width / 2, before.height / 2), before.At(before.width / 2, before.height / 2));
}

TEST_F(PopupPictureTest, NothingOpensWhileOneIsTheLast) {
    const Ref<AlertPopup> last = Ask();
    PopupManager::Instance().KeepOnTop(last->MyComponent());
    Step(10, 0.1);
    const Image before = Screen::Capture();
    Ask();
    Step();
    EXPECT_EQ(Difference(Screen::Capture(), before, 0), 0) << "not even for one picture";
    Step();
    TouchScript tap("0 tap \"" + NTools::GetSceneObjectFullPath(last->ConfirmButton()->GetSceneObject()) + "\"");
    for (int frame = 0; frame < 10; ++frame) {
        tap.Feed(frame / 60.0);
        Step();
        if (frame == 1)
            AlertPopup::Show("In the middle of a tap");
    }
    EXPECT_THAT(answers, testing::ElementsAre(PopupButtonType::Confirm)) << "the tap counts at once";
    Step(10, 0.1);
    Ask();
    EXPECT_TRUE(PopupManager::Instance().IsAnyPopupOpened());
}

TEST_F(PopupPictureTest, TheBackdropCoversAWindowOfAnotherShape) {
    Ask();
    Step(10, 0.1);
    constexpr int Width = 680, Height = 711;
    SDL_SetWindowSize(Screen::Window(), Width, Height);
    Step(3);
    const Image picture = Screen::Capture();
    ASSERT_EQ(picture.width, Width);
    EXPECT_GT(picture.At(2, Height / 2).g, 15);
    EXPECT_GT(picture.At(Width - 3, Height / 2).g, 15);
}

TEST_F(PopupPictureTest, SpinnersAndToasts) {
    SpinnerPopup::Show();
    SpinnerPopup::Show();
    Step(5, 0.1);
    PopupManager::Instance().CloseTopPopup();
    EXPECT_EQ(PopupManager::Instance().OpenedPopups().size(), 2u) << "players can't close them";
    SpinnerPopup::InitializeState();
    Step(5, 0.1);
    EXPECT_FALSE(PopupManager::Instance().IsAnyPopupOpened());

    const Ref<SpinnerZu> ball = Add<SpinnerZu>(HomeScreen().As<NGroup>(), "Ball", 100, 200, 150, 150);
    ball->Show();
    Step(5, 0.1);
    EXPECT_TRUE(ball->HasContent());
    ball->Hide();

    Toaster::Toast("Something went wrong. Please try again.");
    Toaster::Toast("Something went wrong. Please try again.");
    Step(10, 0.1);
    ExpectPicture(Screen::Capture(), "tests/ui/popups", "toast", 0.02f);
    Step(80, 0.1);
    EXPECT_EQ(log.Count(LogLevel::Error), 0);
}

} // namespace
