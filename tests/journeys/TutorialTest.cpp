#include "Journey.h"

#include "events/tutorial/TutorialMatchModel.h"
#include "events/tutorial/TutorialMatchUI.h"
#include "events/tutorial/TutorialTargetController.h"
#include "match/ball/BallController.h"
#include "platform/scene/FrameLoop.h"
#include "platform/scene/Time.h"

namespace {

using Stage = TutorialMatchModel::Stage;

// The first minutes of a new player.
class TutorialJourney : public Journey {
protected:
    TutorialJourney() : Journey(false) {}

    const TutorialMatchModel& match = TutorialMatchModel::Instance();
    std::optional<float> spare; // metres

    // As the hand shows it, to its end.
    void SwipeAsShown() {
        const auto display = FindAll<TutorialMatchUI>().front();
        const Vector3& from = display->HandStartPosition();
        const Vector3& to = display->HandEndPosition();
        std::ostringstream touches;
        touches << "0 swipe " << from.x << " " << from.y << " to " << to.x << " " << to.y << " in " << display->FlickDuration();
        Do(touches.str());
    }
    void PassAllLessons() {
        WaitFor("Hint/Words");
        for (int lesson = 0; lesson < 8; ++lesson) {
            ASSERT_EQ(match.ShotTutorialStageNumber(), lesson) << "the lesson before was missed";
            Rest(1.2);
            const std::string name = "tutorial_" + std::to_string(lesson);
            Look(name);
            spare.reset();
            const Ref<BallController> ball = FindAll<BallController>().front();
            ball->OnGoalScored += Bind(&*ball, [this](Vector3 place) { MeasureGoal(place); });
            ball->OnCurveTargetHit += Bind(&*ball, [this, &ball] { MeasureMark(*ball); });
            SwipeAsShown();
            if (match.ShouldHaveCurveTargets()) {
                ASSERT_TRUE(host->StepUntil([] { return Time::Scale() < 0.5f; }, 3));
                Rest(1.2);
                Look(name + "_frozen");
                SwipeAsShown();
                EXPECT_EQ(Time::Scale(), 1);
            }
            Rest(0.8);
            Look(name + "_result");
            EXPECT_GE(spare.value_or(-1), 0.25f) << "metres in lesson " << lesson;
            WaitForNextShot();
        }
    }
    // How far the ball may go aside without missing the lesson.
    void MeasureGoal(const Vector3& place) {
        if (spare)
            return;
        switch (match.ShotTutorialStage()) {
        case Stage::BigTargetOnBottom: spare = 1.2f - place.y; break;
        case Stage::BigTargetOnTop: spare = std::min(place.y - 1.24f, 2.44f - place.y); break;
        case Stage::CircleTargetOnLeft:
        case Stage::CircleTargetOnRight: {
            const Vector3 circle = FindAll<TutorialTargetController>().front()->CircleTarget()->GetTransform().Position();
            spare = 1 - std::max(std::fabs(place.x - circle.x), std::fabs(place.y - circle.y));
            break;
        }
        default: spare = std::min(3.66f - std::fabs(place.x), 2.44f - place.y);
        }
    }
    void MeasureMark(const BallController& ball) {
        const Transform& mark = FindAll<TutorialTargetController>().front()->CurveTutorialTarget()->GetTransform();
        const Vector3 way = Normalized(ball.Velocity());
        const Vector3 toMark = mark.Position() - ball.GetTransform().Position();
        spare = 1 - Length(toMark - way * Dot(toMark, way));
    }
    void WaitForNextShot() {
        const int number = match.ShotNumber();
        host->StepUntil([&] { return match.ShotNumber() != number || match.IsMatchFinished(); }, 8);
    }
};

TEST_F(TutorialJourney, TheFirstPackFollowsTheLessons) {
    Start();
    PassAllLessons();
    WaitFor("ChangeNamePopup/Card");
    Look("tutorial_name");
    EXPECT_TRUE(TutorialModel::Instance().ShotTutorialExplanationFinished());
    Tap("Card/Close");
    WaitFor("Page/Coach");
    Look("tutorial_pack");
    // Only the pack can be touched.
    for (const char* const other : {"Play/Button", "Money/Settings", "Tabs/ItemRenderer004"}) {
        Tap(other);
        EXPECT_TRUE(IsShown("Page/Coach")) << other;
        EXPECT_TRUE(IsShown("Play/Button")) << other;
        EXPECT_FALSE(IsShown("Card/Close")) << other;
    }
    EXPECT_FALSE(TutorialModel::Instance().MetaTutorialExplanationFinished());
    Tap("Packs/Free");
    EXPECT_TRUE(TutorialModel::Instance().MetaTutorialExplanationFinished());
    WaitFor("PackOpeningPopup");
    Look("tutorial_opening");
    // And then everything.
    for (int taps = 0; taps < 60 && IsShown("PackOpeningPopup"); ++taps) {
        Do("0 tap 0.5 0.1");
        Rest();
    }
    Rest(1);
    Look("tutorial_end");
    EXPECT_FALSE(IsShown("Page/Coach"));
    Tap("Money/Settings");
    WaitFor("Card/Close");
    Tap("Card/Close");
    WaitUntilGone("Card/Close");
    Tap("Tabs/ItemRenderer004");
    Rest();
    EXPECT_FALSE(IsShown("Play/Button"));
}

// While time stands still in the last lesson.
class TimeStandsStill : public TutorialJourney {
protected:
    void Freeze() {
        Start();
        WaitFor("Hint/Words");
        TutorialMatchModel& model = TutorialMatchModel::Instance();
        for (int lesson = 0; lesson < 6; ++lesson) {
            model.LastShotSuccessful = true;
            model.StartScenario();
        }
        SwipeAsShown();
        WaitForNextShot();
        ASSERT_TRUE(match.ShouldHaveCurveTargets());
        ShootAtMark();
    }
    void ShootAtMark() {
        Rest(1);
        SwipeAsShown();
        ASSERT_TRUE(host->StepUntil([] { return Time::Scale() < 0.5f; }, 3));
        Rest(1);
    }
    void Bend() {
        SwipeAsShown();
        EXPECT_EQ(Time::Scale(), 1);
        WaitFor("ChangeNamePopup/Card");
    }
};

TEST_F(TimeStandsStill, TheQuestionWhetherToLeaveOpensAndCloses) {
    Freeze();
    Key("Escape");
    WaitFor("Buttons/Cancel");
    Look("frozen_leave");
    Tap("Buttons/Cancel");
    WaitUntilGone("Buttons/Cancel");
    Bend();
}

TEST_F(TimeStandsStill, WhoeverLeavesLeaves) {
    Freeze();
    Key("Escape");
    WaitFor("Buttons/Confirm");
    Tap("Buttons/Confirm");
    EXPECT_TRUE(FrameLoop::IsQuitRequested());
}

TEST_F(TimeStandsStill, ALostConnectionStartsTheGameAtItsUsualSpeed) {
    areErrorsExpected = true;
    Freeze();
    server->WithGame([](GameServer& game) { game.CloseConnections(); });
    WaitFor("Card/Content/Message");
    Look("frozen_lost");
    Tap("Buttons/Confirm");
    ASSERT_TRUE(host->StepUntil([] { return Time::Scale() == 1; }, 10));
    WaitFor("Hint/Words");
    Look("frozen_again");
    EXPECT_EQ(Time::Scale(), 1);
    EXPECT_EQ(match.ShotTutorialStageNumber(), 0);
}

TEST_F(TimeStandsStill, AMinimisedWindowChangesNothing) {
    Freeze();
    FrameLoop::SetPaused(true);
    FrameLoop::SetPaused(false);
    Rest(1);
    Look("frozen_minimised");
    Bend();
}

// The game is killed, and started again.
class DISABLED_KilledInTutorial : public TutorialJourney {};

TEST(TutorialSteps, BeginAgainWhereTheyWereLeft) {
    JourneySteps steps({.game = {.tutorialFinished = false}});
    steps.Run("DISABLED_KilledInTutorial.InALesson");
    steps.Run("DISABLED_KilledInTutorial.BeforeTheName");
    steps.Run("DISABLED_KilledInTutorial.BeforeThePack");
    steps.Run("DISABLED_KilledInTutorial.WhileItOpens");
    steps.Run("DISABLED_KilledInTutorial.ThenItIsOver");
}
TEST_F(DISABLED_KilledInTutorial, InALesson) {
    Start();
    WaitFor("Hint/Words");
    Rest(1);
    SwipeAsShown();
    WaitForNextShot();
    EXPECT_EQ(match.ShotTutorialStageNumber(), 1);
    Kill();
}
TEST_F(DISABLED_KilledInTutorial, BeforeTheName) {
    Start();
    WaitFor("Hint/Words");
    EXPECT_EQ(match.ShotTutorialStageNumber(), 0);
    TutorialMatchModel& model = TutorialMatchModel::Instance();
    for (int lesson = 0; lesson < 7; ++lesson) {
        model.LastShotSuccessful = true;
        model.StartScenario();
    }
    SwipeAsShown();
    WaitFor("ChangeNamePopup/Card");
    Kill();
}
TEST_F(DISABLED_KilledInTutorial, BeforeThePack) {
    Start();
    WaitFor("ChangeNamePopup/Card");
    Tap("Card/Close");
    WaitFor("Page/Coach");
    Kill();
}
TEST_F(DISABLED_KilledInTutorial, WhileItOpens) {
    Start();
    WaitFor("ChangeNamePopup/Card");
    Key("Escape");
    WaitFor("Page/Coach");
    Tap("Packs/Free");
    WaitFor("PackOpeningPopup");
    Kill();
}
TEST_F(DISABLED_KilledInTutorial, ThenItIsOver) {
    Start();
    WaitFor("TabBar");
    Rest(3);
    Look("killed_while_opening");
    EXPECT_FALSE(IsShown("Page/Coach"));
    EXPECT_FALSE(IsShown("ChangeNamePopup/Card"));
    Kill();
}

class TutorialOnDevices : public TutorialJourney, public testing::WithParamInterface<std::pair<const char*, const char*>> {
protected:
    TutorialOnDevices() { std::tie(deviceName, language) = GetParam(); }
};

TEST_P(TutorialOnDevices, TheHandsSwipesPassWithRoomToSpare) {
    Start();
    PassAllLessons();
    WaitFor("ChangeNamePopup/Card");
    Look("tutorial_name");
    Tap("Card/Close");
    WaitFor("Page/Coach");
    Look("tutorial_pack");
}

INSTANTIATE_TEST_SUITE_P(, TutorialOnDevices,
                         testing::Values(std::pair("phone", "ja_JP"), std::pair("notch", "de_DE"), std::pair("long", "ja_JP"),
                                         std::pair("tablet", "de_DE")),
                         [](const auto& info) { return std::string(info.param.first) + "_" + info.param.second; });

} // namespace
