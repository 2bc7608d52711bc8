#include "Journey.h"

#include "events/tutorial/TutorialMatchModel.h"
#include "events/tutorial/TutorialMatchUI.h"
#include "platform/scene/Time.h"

namespace {

using Stage = TutorialMatchModel::Stage;

// The first minutes of a new player.
class TutorialJourney : public Journey {
protected:
    TutorialJourney() : Journey(false) {}

    const TutorialMatchModel& match = TutorialMatchModel::Instance();

    // As the hand shows it, to its end.
    void SwipeAsShown() {
        const auto display = FindAll<TutorialMatchUI>().front();
        const Vector3& from = display->HandStartPosition();
        const Vector3& to = display->HandEndPosition();
        std::ostringstream touches;
        touches << "0 swipe " << from.x << " " << from.y << " to " << to.x << " " << to.y << " in " << display->FlickDuration();
        Do(touches.str());
    }
    void WaitForNextShot() {
        const int number = match.ShotNumber();
        host->StepUntil([&] { return match.ShotNumber() != number || match.IsMatchFinished(); }, 8);
    }
};

TEST_F(TutorialJourney, EachLessonIsPassedAsTheHandShowsIt) {
    Start();
    WaitFor("Hint/Words");
    for (int lesson = 0; lesson < 8; ++lesson) {
        ASSERT_EQ(match.ShotTutorialStageNumber(), lesson) << "the lesson before was missed";
        Rest(1.2);
        const std::string name = "tutorial_" + std::to_string(lesson);
        Look(name);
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
        WaitForNextShot();
    }
    WaitFor("ChangeNamePopup/Card");
    Look("tutorial_name");
    EXPECT_TRUE(TutorialModel::Instance().ShotTutorialExplanationFinished());
    Tap("Card/Close");
    WaitFor("ClickBlocker/Coach");
    Look("tutorial_pack");
    // Only the pack can be touched.
    for (const char* const other : {"Play/Button", "Money/Settings", "Tabs/ItemRenderer004"}) {
        Tap(other);
        EXPECT_TRUE(IsShown("ClickBlocker/Coach")) << other;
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
    EXPECT_FALSE(IsShown("ClickBlocker/Coach"));
    Tap("Money/Settings");
    WaitFor("Card/Close");
    Tap("Card/Close");
    WaitUntilGone("Card/Close");
    Tap("Tabs/ItemRenderer004");
    Rest();
    EXPECT_FALSE(IsShown("Play/Button"));
}

} // namespace
