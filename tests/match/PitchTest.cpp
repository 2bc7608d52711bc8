#include "MatchTest.h"

#include "match/pitch/PitchDemonstration.h"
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
