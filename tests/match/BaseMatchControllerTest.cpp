#include "MatchTest.h"

#include "analytics/tracking/TXAnalytics.h"
#include "match/controllers/BaseMatchController.h"
#include "platform/scene/FrameLoop.h"
#include "records/match/MatchSettings.h"
#include "squad/cards/Player.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class BareController final : public BaseMatchController {
    REFLECTED(BareController);

public:
    using BaseMatchController::TrackShotParamsObject;

    void TickUpdate() override {}
    void Obliterate() override {}
};

DESCRIBE(BareController) { type.Base<BaseMatchController>(); }

// A match that stands still after its seventh shot.
class SeventhShot final : public IMatchModel {
public:
    bool HasMatchStarted() const override { return true; }
    const ::MatchSettings& MatchSettings() const override { return settings; }
    const Ptr<BallInfo>& MyBall() const override { return ball; }
    float GoalkeeperStrength() const override { return 0; }
    std::string MatchModeString() const override { return "single"; }
    MatchMode GetMatchMode() const override { return MatchMode::Single; }
    bool ShouldGoalkeeperBeActive() const override { return false; }
    bool ShouldWallBeActive() const override { return true; }
    bool ShouldCircleTargetBeActive() const override { return true; }
    bool GoalkeeperTouchedTheBall() const override { return false; }
    void SetGoalkeeperTouchedTheBall(bool) override {}
    float DelayForNextScenario() const override { return 1; }
    int ShotScoreBase() const override { return 20; }
    int Score() const override { return 135; }
    int ShotNumber() const override { return 7; }
    int ComboLength() const override { return 2; }
    std::string ShotId() const override { return "shot"; }
    std::string MatchId() const override { return "match"; }
    int ArenaId() const override { return 3; }
    ZoneType CurrentZone() const override { return ZoneType::Left45; }
    Ptr<Player> CurrentShooter() const override { return Player::TutorialShooter(); }
    Ptr<Player> CurrentGoalkeeper() const override { return nullptr; }
    MatchStatus GetMatchStatus() const override { return MatchStatus::Playing; }
    void SetMatchStatus(MatchStatus) override {}
    const std::vector<TargetDefinition>& TargetDefinitions() const override { return targets; }
    const std::vector<SpecialTargetInfo>& SpecialTargets() const override { return specialTargets; }
    ScenarioOutcomes ScenarioOutcome() const override { return ScenarioOutcomes::Goal; }
    void SetScenarioOutcome(ScenarioOutcomes) override {}
    void StartScenario() override {}

private:
    ::MatchSettings settings;
    Ptr<BallInfo> ball;
    std::vector<TargetDefinition> targets;
    std::vector<SpecialTargetInfo> specialTargets;
};

struct Notebook final : Kavrin::Analytics::ITrackerImpl {
    void Track(int eventId, const std::vector<Kavrin::Analytics::EventParam>& parameters) override {
        std::string line = std::to_string(eventId);
        for (const auto& parameter : parameters)
            line += " " + parameter.Key() + "=" + parameter.Value();
        lines.push_back(line);
    }
    void Track(int, std::span<const std::uint8_t>) override {}

    std::vector<std::string> lines;
};

class BaseMatchControllerTest : public MatchTest {
protected:
    BaseMatchControllerTest() {
        controller = SceneObject::Create("Match")->AddComponent<BareController>();
        TXAnalytics::SetTrackerImpl(notebook);
        Step();
    }

    static Ref<TargetRenderer> AddTarget(TargetPosition type, const TargetRenderer::TransformInformation& shape) {
        const Ref<TargetRenderer> target = SceneObject::Create("Target")->AddComponent<TargetRenderer>();
        target->SetTargetType(type);
        target->TickStart(std::nullopt, shape);
        return target;
    }

    Ref<BareController> controller;
    std::shared_ptr<Notebook> notebook = std::make_shared<Notebook>();
};

} // namespace

TEST_F(BaseMatchControllerTest, AGoalIsOfTheKindOfTheFirstTargetHit) {
    using Shape = TargetRenderer::CollisionShape;
    const Ref<TargetRenderer> corner =
        AddTarget(TargetPosition::CornerLeft, {{-3, 2, 0}, 1, 0.5f, Shape::Rectangle});
    const Ref<TargetRenderer> circle =
        AddTarget(TargetPosition::CircleTargetWithoutPoints, {{-2.75f, 2, 0}, 1, 1, Shape::Circle});
    const std::vector<Ref<TargetRenderer>> targets{corner, circle};
    const auto hitAt = [&](float x, float y) { return controller->GetTargetsHit(targets, {x, y, -0.11f}); };

    EXPECT_THAT(hitAt(-2.75f, 2), ElementsAre(corner, circle));
    EXPECT_EQ(controller->CheckGoalType(hitAt(-2.75f, 2)), GoalType::LeftCorner);
    EXPECT_THAT(hitAt(-2.3f, 2), ElementsAre(circle));
    EXPECT_EQ(controller->CheckGoalType({circle}), GoalType::CircleTarget);
    // The edge doesn't count.
    EXPECT_THAT(hitAt(-3.5f, 2), IsEmpty());
    EXPECT_EQ(controller->CheckGoalType({}), GoalType::Regular);
    EXPECT_TRUE(corner->IsHit && circle->IsHit);

    corner->GetSceneObject().SetActive(false);
    EXPECT_THAT(hitAt(-2.75f, 2), ElementsAre(circle));
}

TEST_F(BaseMatchControllerTest, TellsOfEachShot) {
    controller->TrackShotParamsObject = {.flick_dx = 0.25, .swipes_count = 3};
    controller->SetTrackShotParamsAfterGoal({-3, 2, -0.11f}, GoalType::LeftCorner, false, 1.5);
    controller->TrackShot(SeventhShot(), false);
    controller->TrackShot(SeventhShot(), true);

    const std::string shot =
        " goal_x=-3 goal_y=2 flick_dx=0.25 flick_dy=0 wall=True goal=True crossbar=False mode=single flick_time=0"
        " left_post=True right_post=False goalkeeper=False extra_life_offered=False extra_life_earned=False"
        " swipe_intensity=1.5 session_id= platform_id=1 score=135 swipes_count=3 target_streak_length=2 level=7"
        " target_hit=LeftCorner shot_id=shot";
    EXPECT_THAT(notebook->lines,
                ElementsAre("6000" + shot + " shooterId=0 shooterLevel=0 goalkeeperId=-1 arenaId=3 matchId=match",
                            "6001" + shot + " tutorial_step=0"));
}

TEST_F(BaseMatchControllerTest, TellsHowLongTheMatchTook) {
    controller->StartStopwatch();
    Step(63);
    FrameLoop::SetPaused(true);
    FrameLoop::SetPaused(false);
    controller->StopStopwatch(MatchMode::PvP);
    controller->StopStopwatch(MatchMode::PvP);
    EXPECT_THAT(notebook->lines, ElementsAre("5 name=PvP time=1000.00 wasInBackground=True"));
}
