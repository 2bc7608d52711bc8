#include "EventWorld.h"
#include "Journey.h"

#include "events/freekick/FreeKickMatchModel.h"
#include "events/tutorial/TutorialMatchModel.h"
#include "events/tutorial/TutorialMatchUI.h"
#include "events/tutorial/TutorialTargetController.h"
#include "match/ball/BallController.h"
#include "login/user/UserModelTX.h"
#include "platform/input/TouchScript.h"
#include "platform/render/Camera.h"
#include "platform/render/Screen.h"
#include "platform/scene/FrameLoop.h"
#include "platform/scene/Time.h"
#include "server/subjects/Squad.h"
#include "settings/game/SimulationSettings.h"
#include "squad/cards/SquadModel.h"

namespace {

using Stage = TutorialMatchModel::Stage;

// The first minutes of a new player.
class TutorialJourney : public Journey {
protected:
    TutorialJourney() : Journey(false) {}

    const TutorialMatchModel& match = TutorialMatchModel::Instance();
    std::optional<float> spare; // metres

    // As the hand shows it, to its end.
    void SwipeAsShown() { Do(ShownSwipe(FindAll<TutorialMatchUI>().front()->FlickDuration())); }
    static std::string ShownSwipe(float seconds) {
        const auto display = FindAll<TutorialMatchUI>().front();
        const Vector3& from = display->HandStartPosition();
        const Vector3& to = display->HandEndPosition();
        std::ostringstream touches;
        touches << "0 swipe " << from.x << " " << from.y << " to " << to.x << " " << to.y << " in " << seconds;
        return touches.str();
    }
    void PassAllLessons(const std::set<int>& atSecondTry = {}) {
        WaitFor("Hint/Words");
        for (int lesson = 0; lesson < 8; ++lesson) {
            ASSERT_EQ(match.ShotTutorialStageNumber(), lesson) << "the lesson before was missed";
            Rest(1.2);
            if (atSecondTry.contains(lesson)) {
                Do("0 swipe 0.5 0.3 to 0.9 0.5 in 0.1");
                WaitForNextShot();
                ASSERT_EQ(match.ShotTutorialStageNumber(), lesson);
                Rest(1.2);
                Look("tutorial_" + std::to_string(lesson) + "_again");
            }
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
        const float height = SimulationSettings::I()->BigTargetToHitHeight;
        switch (match.ShotTutorialStage()) {
        case Stage::BigTargetOnBottom: spare = height - place.y; break;
        case Stage::BigTargetOnTop: spare = std::min(place.y - (2.44f - height), 2.44f - place.y); break;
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
    // The first shot after them is as in the first lesson, and ends the one after them.
    static void SkipLessons(int lessons) {
        TutorialMatchModel& model = TutorialMatchModel::Instance();
        for (int lesson = 0; lesson < lessons; ++lesson) {
            model.LastShotSuccessful = true;
            model.StartScenario();
        }
    }
    void WaitForNextShot() {
        const int number = match.ShotNumber();
        host->StepUntil([&] { return match.ShotNumber() != number || match.IsMatchFinished(); }, 8);
    }
};

// From the first picture to the cup.
class FirstMinutes : public TutorialJourney {
protected:
    FirstMinutes() {
        world.MakeCupEasy();
        OpenServer({.world = world.folder, .tutorialFinished = false});
    }

    // Of all that can be touched only the pack answers.
    void TapEverythingElse() {
        std::vector<std::string> others;
        for (const Ref<NComponent>& component : FindAll<NComponent>())
            if (component->Clickable() && component->IsGloballyVisibleAndNotTransparent())
                if (const std::string path = PathOf(*component); path.find("Sides/Free") == path.npos && path.find("ClickBlocker") == path.npos)
                    others.push_back(path);
        EXPECT_GT(others.size(), 10u);
        for (const std::string& other : others) {
            Press(other.substr(1));
            Rest(0.1);
            EXPECT_TRUE(IsShown("Page/Coach")) << other;
            EXPECT_TRUE(IsShown("Play/Button")) << other;
            EXPECT_FALSE(IsShown("Card/Close")) << other;
        }
        EXPECT_FALSE(TutorialModel::Instance().MetaTutorialExplanationFinished());
    }
    // Taps on, and on "Upgrade" where it is offered.
    void OpenFirstPack() {
        Tap("Sides/Free");
        WaitFor("PackOpeningPopup");
        Look("tutorial_opening");
        for (int taps = 0; taps < 60 && IsShown("PackOpeningPopup"); ++taps) {
            if (HighestLevel() == 1 && IsShown("Upgrade/Button")) {
                Tap("Upgrade/Button");
                Rest(2);
                Look("tutorial_upgrade");
            }
            Do("0 tap 0.5 0.1");
        }
        Rest(1);
    }
    static int HighestLevel() {
        int level = 0;
        for (const auto& [id, player] : SquadModel::Instance().PlayerById())
            level = std::max(level, player->Level());
        return level;
    }
    // Card by card.
    void CompareWithServer() {
        server->WithGame([](GameServer& game) {
            game.Transact([&] {
                for (const Ptr<PlayerMessage>& card : SquadOf(*game.Find(UserModelTX::Instance().UserId())).players) {
                    const Player theirs(card);
                    const Ptr<Player>& ours = SquadModel::Instance().GetPlayer(theirs.Id());
                    EXPECT_EQ(ours->Level(), theirs.Level());
                    EXPECT_EQ(ours->CollectedCards(), theirs.CollectedCards());
                }
            });
        });
    }

    const EventWorld world;
};

TEST_F(FirstMinutes, LeadFromTheFirstPictureToTheCup) {
    Start();
    PassAllLessons({1, 3, 5});
    WaitFor("ChangeNamePopup/Card");
    Look("tutorial_name");
    EXPECT_TRUE(TutorialModel::Instance().ShotTutorialExplanationFinished());
    Tap("Content/Field");
    Type("Vikram");
    Tap("Save/Button");
    WaitFor("Page/Coach");
    Look("tutorial_pack");
    TapEverythingElse();
    Key("Escape");
    WaitFor("Buttons/Cancel");
    Look("tutorial_leave");
    Tap("Buttons/Cancel");
    WaitUntilGone("Buttons/Cancel");

    OpenFirstPack();
    EXPECT_TRUE(TutorialModel::Instance().MetaTutorialExplanationFinished());
    Look("tutorial_end");
    EXPECT_FALSE(IsShown("Page/Coach"));
    EXPECT_EQ(HighestLevel(), 2);
    CompareWithServer();
    Tap("Money/Settings");
    WaitFor("Card/Close");
    Tap("Card/Close");
    WaitUntilGone("Card/Close");
    Tap("Tabs/ItemRenderer004");
    EXPECT_FALSE(IsShown("Play/Button"));
    Tap("Tabs/ItemRenderer002");

    // The cup: a free shot through the green circle.
    Tap("Home/Main/Events");
    WaitFor("EventInfoPopup/Card");
    Tap("Cup/Play/Button");
    WaitFor("Stages/List");
    Tap("ItemRenderer000/Card/Enter/Button");
    WaitFor("FreeKickChooseShotsPopup/Card");
    Tap("Offers/ItemRenderer000/Buy");
    WaitFor("FreeKickMatchUI/Header", 20);
    const FreeKickMatchModel& cup = FreeKickMatchModel::Instance();
    ASSERT_TRUE(host->StepUntil([&] { return cup.GetMatchStatus() == MatchStatus::Playing; }, 20));
    Do("0.5 swipe 0.5 0.3 to 0.5 0.53 in 0.2");
    WaitFor("FreeKickMatchFinishedPopup/Page/Claim", 10);
    ASSERT_EQ(cup.WonRewards().size(), 1u);
    EXPECT_EQ(cup.WonRewards()[0].typeId, PackType::Emerald);
    Tap("FreeKickMatchFinishedPopup/Page/Claim");
    WaitFor("PackOpeningPopup");
    OpenPack();
    CompareWithServer();
    WaitFor("FreeKickChooseShotsPopup/Card");
    Tap("FreeKickChooseShotsPopup/Card/Close");
    WaitFor("Stages/List");
    Look("tutorial_stages_again");
}

// While time stands still in the last lesson.
class TimeStandsStill : public TutorialJourney {
protected:
    void Freeze() {
        Start();
        WaitFor("Hint/Words");
        SkipLessons(6);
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

TEST_F(TimeStandsStill, AQuickSwipeCountsWhereFramesAreSlow) {
    Freeze();
    TouchScript swipe(ShownSwipe(0.06f));
    for (const double moment : {0.0, 0.03, 0.06})
        swipe.Feed(moment);
    host->Step(3, 1 / 13.0);
    EXPECT_EQ(Time::Scale(), 1);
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
    SkipLessons(7);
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
    Tap("Sides/Free");
    WaitFor("PackOpeningPopup");
    Kill();
}
TEST_F(DISABLED_KilledInTutorial, ThenItIsOver) {
    Start();
    WaitForMenu();
    Rest(3);
    Look("killed_while_opening");
    EXPECT_FALSE(IsShown("Page/Coach"));
    EXPECT_FALSE(IsShown("ChangeNamePopup/Card"));
    Kill();
}

// He goes on, and the next login brings the lessons back.
TEST_F(TutorialJourney, TheServerDoesntWantToHearOfIt) {
    areErrorsExpected = true;
    Answer("tutorial_explanation_finished", BadAnswers[0]);
    Start();
    WaitFor("Hint/Words");
    SkipLessons(7);
    SwipeAsShown();
    WaitFor("ChangeNamePopup/Card");
    Answer("tutorial_explanation_finished", BadAnswers[1]);
    Tap("Card/Close");
    WaitFor("Page/Coach");
    Tap("Sides/Free");
    WaitFor("PackOpeningPopup");
    OpenPack();
    Tap("Play/Button");
    WaitFor("Ways/Solo");
}

TEST_F(TutorialJourney, WhoMissesIsToldWhy) {
    Start();
    WaitFor("Hint/Words");
    Rest(1.2);
    SwipeAsShown();
    WaitForNextShot();
    const std::string lesson = WordsOf("Hint/Words");
    Rest(1);
    Do("0 swipe 0.5 0.3 to 0.5 0.6 in 0.07");
    WaitForNextShot();
    ASSERT_EQ(match.ShotTutorialStage(), Stage::BigTargetOnBottom);
    EXPECT_NE(WordsOf("Hint/Words"), lesson);
    EXPECT_EQ(WordsOf("Hint/Words"), "Too high! Swipe a little slower.");
}

TEST_F(TutorialJourney, ASwipeAtTheCirclesInnerEdgeHitsItAtTheSecondTryAtLatest) {
    Start();
    WaitFor("Hint/Words");
    SkipLessons(4);
    SwipeAsShown();
    WaitForNextShot();
    ASSERT_EQ(match.ShotTutorialStage(), Stage::CircleTargetOnLeft);
    for (int shot = 0; shot < 2 && match.ShotTutorialStage() == Stage::CircleTargetOnLeft; ++shot) {
        Rest(1.2);
        const Vector3 circle = FindAll<TutorialTargetController>().front()->CircleTarget()->GetTransform().Position();
        const Vector3& ball = FindAll<TutorialMatchUI>().front()->HandStartPosition();
        const auto endTowards = [&ball](const Vector3& place) {
            const Vector3 point = Camera::Main()->WorldToScreenPoint(place);
            return ball + 0.3f * Normalized(Vector3{point.x / float(Screen::Width()), point.y / float(Screen::Height()), 0} - ball);
        };
        const Vector3 end = endTowards(circle + Vector3::Right);
        const Vector3& hand = FindAll<TutorialMatchUI>().front()->HandEndPosition();
        EXPECT_LT(hand.x, end.x) << "beside the circle";
        EXPECT_GT(hand.x, endTowards(circle - Vector3::Right).x) << "beside the circle";
        std::ostringstream touches;
        touches << "0 swipe " << ball.x << " " << ball.y << " to " << end.x << " " << end.y << " in 0.3";
        Do(touches.str());
        WaitForNextShot();
    }
    EXPECT_EQ(match.ShotTutorialStage(), Stage::CircleTargetOnRight);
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
    Key("Escape");
    WaitFor("Buttons/Confirm");
    Tap("Buttons/Confirm");
    EXPECT_TRUE(FrameLoop::IsQuitRequested());
}

INSTANTIATE_TEST_SUITE_P(, TutorialOnDevices,
                         testing::Values(std::pair("phone", "ja_JP"), std::pair("notch", "de_DE"), std::pair("long", "ja_JP"),
                                         std::pair("tablet", "de_DE")),
                         [](const auto& info) { return std::string(info.param.first) + "_" + info.param.second; });

} // namespace
