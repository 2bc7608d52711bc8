#include "Journey.h"

#include "match/solo/SingleplayerMatchModel.h"
#include "online/models/ResourcesModel.h"
#include "platform/render/Camera.h"
#include "platform/scene/FrameLoop.h"

namespace {

// From the menu into a solo match and back.
class DISABLED_SoloMatch : public Journey {
protected:
    DISABLED_SoloMatch() { FrameLoop::Remove(FrameStage::Drawing, Bind<&Camera::RenderFrame>()); }

    // Only what is looked at is drawn.
    void Look(const std::string& name) {
        FrameLoop::Add(FrameStage::Drawing, Bind<&Camera::RenderFrame>());
        Journey::Look(name);
        FrameLoop::Remove(FrameStage::Drawing, Bind<&Camera::RenderFrame>());
    }
};

TEST(Journeys, ASoloMatchBringsCoins) {
    JourneySteps steps;
    steps.Run("DISABLED_SoloMatch.PlayedToItsEnd");
}

TEST_F(DISABLED_SoloMatch, PlayedToItsEnd) {
    WaitFor("TabBar");
    Look("solo_menu");
    const std::int64_t coinsBefore = ResourcesModel::Instance().CoinsAmount();
    Tap("Golden/Button");
    Look("solo_choice");
    Tap("Solo");
    const SingleplayerMatchModel& match = SingleplayerMatchModel::Instance();
    WaitFor("Header/Pause");
    Look("solo_intro");
    ASSERT_TRUE(host.StepUntil([&] { return match.GetMatchStatus() == MatchStatus::Playing; }, 20));
    Look("solo_rest");

    Tap("Header/Pause");
    Look("solo_pause");
    Tap("Resume/Button");
    EXPECT_EQ(match.GetMatchStatus(), MatchStatus::Playing);

    int goals = 0;
    for (int shot = 0; shot < 30 && !match.LostAllLives(); ++shot) {
        const int number = match.ShotNumber();
        Do(shot < 6 ? "0 swipe 0.5 0.3 to 0.55 0.53 in 0.2" : "0 swipe 0.5 0.3 to 0.9 0.5 in 0.1");
        Look("solo_shot" + std::to_string(shot));
        host.StepUntil([&] { return match.ShotNumber() != number || match.LostAllLives(); }, 6);
        goals = match.TotalGoals();
    }
    EXPECT_GT(goals, 0);
    ASSERT_TRUE(match.LostAllLives());
    Rest();
    Look("solo_extra_life");
    WaitFor("Claim/Button", 15);
    Look("solo_end");
    const std::int64_t earned = match.CurrentCoins();
    Tap("Claim/Button");
    Look("solo_coins");
    WaitFor("TabBar");
    Rest(1);
    Look("solo_menu_after");
    EXPECT_EQ(ResourcesModel::Instance().CoinsAmount(), coinsBefore + earned);
}

} // namespace
