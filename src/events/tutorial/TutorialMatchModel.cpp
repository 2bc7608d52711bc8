#include "events/tutorial/TutorialMatchModel.h"

#include "core/math/RandomUtil.h"
#include "match/level/TXRandom.h"
#include "platform/base/Guid.h"
#include "settings/game/SimulationSettings.h"
#include "squad/balls/BallsModel.h"
#include "squad/cards/Player.h"

#include <limits>

// Without the game's assets there are no settings, and no match.
TutorialMatchModel::TutorialMatchModel() {
    if (const Ref<SimulationSettings> settings = SimulationSettings::I())
        delayForNextScenario = settings->DelayAfterShotToFinishScenarioForTutorial;
}

LevelInfo TutorialMatchModel::GetLevelInfo() {
    return {.wall = {.minCoverage = 40, .maxCovarage = 40, .shootNumberWhenMinIsShown = 1, .shootNumberWhenMaxIsReached = 1},
            .goalkeeperProgression = {.shootNumberWhenItIsShown = std::numeric_limits<int>::max()}};
}

MatchSettings TutorialMatchModel::GetMatchSettings() {
    return {.minShootPower = 17,
            .maxShootPower = 30,
            .minCurvePower = 28,
            .maxCurvePower = 70,
            .delayAfterShotWorst = 2.3f,
            .delayAfterShotBest = 1.5f,
            .shotsRequiredToChangeZone = 5,
            .goalkeeperReactionTimeWorst = 0.3f,
            .goalkeeperReactionTimeBest = 0.45f,
            .goalkeeperStrengthWorst = 10,
            .goalkeeperStrengthBest = -10,
            .baseGoalPoints = 15,
            .evalTimeWorst = 0.9f,
            .evalTimeBest = 0.4f,
            .sidestepSpeedWorst = 0.5f,
            .sidestepSpeedBest = 2.5f,
            .maxShotsForStreak = 7,
            .bonusPointsPerStreak = 10,
            .goalkeeperSpinCorrection = 1};
}

void TutorialMatchModel::PlayTutorial(const Callback<void()>& onReady) {
    myBall = BallsModel::Instance().DefaultBall();
    if (!myBall)
        myBall = MakePtr<BallInfo>();
    level = GetLevelInfo();
    TXRandom::Initialize(Kavrin::Util::BaseLib::RandomUtil::GetRandomInt(0, std::numeric_limits<int>::max()));
    currentGoalkeeper = Player::SinglePlayerGoalKeeper();
    matchSettings = GetMatchSettings();
    LastShotFailedReason = Reason::NotKnown;
    shotTutorialStageNumber = failedTries = 0;
    scenarioOutcome = ScenarioOutcomes::NotDecided;
    ModeOfScene = MatchMode::Tutorial;
    matchId = NewGuid();
    currentShooter = Player::TutorialShooter();
    SetStageBasedOnSuccessfulShots();
    if (onReady)
        onReady();
}

void TutorialMatchModel::Clear() {
    GameModel::Clear();
    LastShotSuccessful = false;
    shotTutorialStageNumber = 0;
    shotTutorialStage = Stage::FreeShot;
    handType = Hand::Hidden;
    LastShotFailedReason = Reason::NotKnown;
}

void TutorialMatchModel::StartScenario() {
    if (LastShotSuccessful) {
        ++shotTutorialStageNumber;
        failedTries = 0;
    } else if (scenarioOutcome != ScenarioOutcomes::NotDecided) {
        ++failedTries;
    }
    scenarioOutcome = ScenarioOutcomes::NotDecided;
    ++shotNumber;
    shotId = NewGuid();
    SetStageBasedOnSuccessfulShots();
}

void TutorialMatchModel::SetStageBasedOnSuccessfulShots() {
    struct Lesson {
        Stage stage = Stage::FreeShot;
        Hand hand = Hand::Hidden;
        std::optional<std::string> hint;
    };
    static const auto& lessons = *new std::vector<Lesson>{
        {Stage::NoTarget, Hand::Average, "Tutorial_Hint_Text_No_Target"},
        {Stage::BigTargetOnBottom, Hand::Slow, "Tutorial_Hint_Text_Big_Target_Bottom"},
        {Stage::BigTargetOnBottom},
        {Stage::BigTargetOnTop, Hand::Fast, "Tutorial_Hint_Text_Big_Target_Top"},
        {Stage::BigTargetOnTop},
        {Stage::CircleTargetOnLeft, Hand::Average, "Tutorial_Hint_Text_Circle_Target_Left"},
        {Stage::CircleTargetOnRight, Hand::Average},
        {Stage::StopTimeForCurveWithWallRight, Hand::Average, "Tutorial_Hint_Text_Curve_With_Wall"},
        {Stage::Finish},
    };
    const auto number = std::size_t(shotTutorialStageNumber);
    const Lesson lesson = number < lessons.size() ? lessons[number] : Lesson();
    shotTutorialStage = lesson.stage;
    handType = lesson.hand;
    hintTextLocalizationKey = lesson.hint;
}

Vector3 TutorialMatchModel::ChooseBallPosition() const {
    switch (shotTutorialStage) {
    case Stage::StopTimeForCurveWithWallRight: return {-10, 0, -25};
    case Stage::StopTimeForCurveWithWallLeft: return {10, 0, -25};
    default: return {0, 0, -25};
    }
}

bool TutorialMatchModel::IsGoalToHitCircleTarget() const {
    return shotTutorialStage >= Stage::CircleTargetOnLeft && shotTutorialStage <= Stage::CircleTargetOnRight;
}

bool TutorialMatchModel::ShouldCircleTargetBeActive() const {
    return shotTutorialStage == Stage::FreeShot || IsGoalToHitCircleTarget();
}

bool TutorialMatchModel::ShouldHaveBigTarget() const {
    return shotTutorialStage == Stage::BigTargetOnBottom || shotTutorialStage == Stage::BigTargetOnTop;
}

bool TutorialMatchModel::ShouldHaveCurveTargets() const {
    return shotTutorialStage == Stage::StopTimeForCurveWithWallRight ||
           shotTutorialStage == Stage::StopTimeForCurveWithWallLeft;
}

const std::vector<TargetDefinition>& TutorialMatchModel::TargetDefinitions() const {
    static const auto& none = *new std::vector<TargetDefinition>;
    return none;
}

const std::vector<SpecialTargetInfo>& TutorialMatchModel::SpecialTargets() const {
    static const auto& none = *new std::vector<SpecialTargetInfo>;
    return none;
}
