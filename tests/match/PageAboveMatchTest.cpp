#include "MatchTest.h"

#include "match/pitch/PitchDemonstration.h"
#include "platform/input/TouchScript.h"
#include "platform/render/Camera.h"
#include "platform/scene/SceneManager.h"
#include "ui/components/GuiUtil.h"
#include "ui/components/NRoot.h"
#include "ui/input/CameraEventManager.h"

// A page of the interface that covers the whole match and takes every touch.
class PageAboveMatchTest : public MatchTest {
protected:
    PageAboveMatchTest() {
        PitchController::TakeOver(MatchMode::Single, 1);
        SceneManager::Load("NewBattle");
    }

    void OpenPage() {
        page = NRootCreator::CreateNRoot(Layers::Find("UI"), "Page");
        page->SetClickable(true);
        button = GuiUtil::InstantiateNComponent<NGroup>(page, std::string("Button"));
        button->MoveTo(100, 100);
        button->NBaseComponent::Resize(200, 100);
        button->SetClickable(true);
        button->Subscribe(MouseEvents::OnClick, Callback<void()>(Bind(this, [this] { ++clicks; })));
    }

    Ref<NRoot> page;
    Ref<NGroup> button;
    int clicks = 0;
};

TEST_F(PageAboveMatchTest, ShotsEndAsWithoutItAndItsButtonsWork) {
    const std::vector<RecordedShot>& shots = RecordedShots::I()->shots;
    PitchDemonstration demonstration(shots);
    int count = 0;
    demonstration.OnShotFinished += Bind(&demonstration, [&](const RecordedShot& recorded, const PitchController::Shot& shot) {
        ++count;
        EXPECT_EQ(shot.outcome, recorded.outcome) << recorded.name;
        EXPECT_EQ(shot.hitGoalkeeper, recorded.hitsGoalkeeper) << recorded.name;
    });
    for (int frame = 0; frame < 60 * 100 && !demonstration.IsOver(); ++frame) {
        if (frame == 1)
            OpenPage();
        demonstration.Feed();
        Step();
    }
    EXPECT_EQ(count, 20);
    EXPECT_EQ(clicks, 0);

    TouchScript script("0 tap /Page/Button");
    for (int frame = 0; frame < 10; ++frame) {
        script.Feed(frame / 60.0);
        Step();
    }
    EXPECT_EQ(clicks, 1);
    // Or the page would stand in the goal, two metres high.
    EXPECT_FALSE(Camera::Main()->CullingMask() >> page->Layer() & 1);
    for (const LogCollector::Line& line : log.Lines())
        EXPECT_LT(line.level, LogLevel::Error) << line.text;
}
