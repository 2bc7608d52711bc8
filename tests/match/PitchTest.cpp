#include "MatchTest.h"

#include "match/pitch/PitchDemonstration.h"
#include "platform/input/TouchScript.h"
#include "platform/scene/SceneManager.h"

// Shots in the battle scene, dealt by the pitch.
class PitchTest : public MatchTest {
protected:
    PitchTest() {
        PitchController::TakeOver(MatchMode::Single, 1);
        SceneManager::Load("NewBattle");
    }
};

TEST_F(PitchTest, RecordedShotsEndAsTheyDid) {
    const std::vector<RecordedShot>& shots = RecordedShots::I()->shots;
    PitchDemonstration demonstration(shots);
    int count = 0;
    demonstration.OnShotFinished += Bind(&demonstration, [&count](const RecordedShot& recorded, const PitchController::Shot& shot) {
        ++count;
        const std::string ending = FormatInvariant("{0} {1} {2} {3}", shot.outcome, shot.hitPost, shot.hitWall, shot.hitGoalkeeper);
        EXPECT_EQ(ending, FormatInvariant("{0} {1} {2} {3}", recorded.outcome, recorded.hitsPost, recorded.hitsWall, recorded.hitsGoalkeeper))
            << recorded.name;
    });
    for (int frame = 0; frame < 60 * 100 && !demonstration.IsOver(); ++frame) {
        demonstration.Feed();
        Step();
    }
    EXPECT_EQ(count, 20);
}

TEST_F(PitchTest, ALateGoalIsCelebrated) {
    Step(2);
    const Ref<PitchController> pitch = SceneObject::Find("/Match")->GetComponent<PitchController>();
    const Ref<BallController> ball = FindAny<BallController>();
    while (!pitch->IsPlaying())
        Step();
    TouchScript script("0.1 swipe 0.5 0.3 to 0.2 0.5 in 0.2");
    int frame = 0;
    for (; !ball->IsBallInAir(); ++frame) {
        script.Feed(frame / 60.0);
        Step();
    }
    ball->GetTransform().SetPosition({3, 0.11f, -1});
    ball->GetComponent<RigidBody>()->SetVelocity({});
    Step(105);
    ball->GetComponent<RigidBody>()->SetVelocity({0, 0, 10});
    Step(55);
    EXPECT_EQ(pitch->CurrentShot().outcome, ScenarioOutcomes::Goal);
    Step(20);
    EXPECT_EQ(pitch->CurrentShot().outcome, ScenarioOutcomes::NotDecided);
}
