#include "events/tutorial/TutorialMatchController.h"

#include "events/tutorial/TutorialController.h"
#include "events/tutorial/TutorialMatchModel.h"
#include "events/tutorial/TutorialMatchUI.h"
#include "events/tutorial/TutorialTargetController.h"
#include "match/controllers/MatchControllerManager.h"
#include "match/effects/MatchEffects.h"
#include "match/hud/MatchUI.h"
#include "match/level/LevelControllerHelper.h"
#include "menu/scenes/SceneManagerTX.h"
#include "platform/scene/Time.h"

using Kavrin::Torvane::SceneManagerTX;
using Reason = TutorialMatchModel::Reason;

DESCRIBE(TutorialMatchController) {
    type.Base<ShotController>()
        PRIVATE_FIELDS(TutorialMatchController, tutorialController, tutorialTargetController, effects);
}

void TutorialMatchController::Register() {
    MatchControllerManager::SetInitializer(MatchMode::Tutorial, [](MatchControllerManager& scene) -> Ref<BaseMatchController> {
        const auto controller = scene.GetComponent<TutorialMatchController>();
        // Tools and tests open the scene without a match.
        if (!controller || !scene.UI() || !TutorialMatchModel::Instance().MyBall())
            return nullptr;
        controller->Initialize(scene);
        return controller;
    });
}

void TutorialMatchController::Initialize(MatchControllerManager& scene) {
    matchModel = &TutorialMatchModel::Instance();
    ui = scene.UI()->GetTutorialMatchUI();
    ui->Initialize();
    SafeSubscribe(MatchModelEvents::FinishMatch, Bind<&TutorialMatchController::OnMatchFinishedReceived>(this));
    scene.Goalkeeper()->GetSceneObject().SetActive(false);
    MatchActors matchActors(scene);
    matchActors.goalkeeper = nullptr;
    matchActors.targets = nullptr; // it has its own
    Begin(matchActors, *matchModel, {}, false);
    tutorialController->TickStart(ui);
    effects->SetTargets(tutorialTargetController->Targets());
    actors.ball->OnCurveTargetHit += Bind<&TutorialMatchController::OnBallHitTutorialCurveTarget>(this);
    tutorialController->OnTutorialStageSuccessDecided += Bind<&TutorialMatchController::OnTutorialStageSuccessDecided>(this);
    StartStopwatch();

    StartNextScenario();
    matchModel->SetMatchStatus(MatchStatus::Playing);
    PlayCrowdLoop();
}

std::vector<Ref<TargetRenderer>> TutorialMatchController::Targets() const { return tutorialTargetController->Targets(); }

// --- From shot to shot ---

// Who misses again is told why, not the same words once more, and sees the swipe again.
TutorialMatchController::Help TutorialMatchController::ChooseHelp() const {
    const Help lesson{matchModel->HandType(), matchModel->HintTextLocalizationKey()};
    if (matchModel->FailedTries() < (lesson.hint ? 1 : 2))
        return lesson;
    const bool isLow = matchModel->ShotTutorialStage() == TutorialMatchModel::Stage::BigTargetOnBottom;
    const auto hand = isLow ? TutorialMatchModel::Hand::Slow
                      : matchModel->ShouldHaveBigTarget() ? TutorialMatchModel::Hand::Fast : lesson.hand;
    switch (matchModel->LastShotFailedReason) {
    case Reason::BallOverTheGoal:
    case Reason::BallTooLeft:
    case Reason::BallTooRight: return {hand, std::nullopt}; // the display has words for it
    case Reason::MissedTargetOnGoal:
        if (matchModel->ShouldHaveBigTarget())
            return {hand, isLow ? "Tutorial_Hint_Text_Too_High" : "Tutorial_Hint_Text_Big_Target_Top"};
        break;
    case Reason::NotKnown: break;
    }
    return {hand, lesson.hint};
}

void TutorialMatchController::SetUpShot() {
    const Vector3 spot = matchModel->ChooseBallPosition();
    const Wall& wall = matchModel->Level().wall;
    actors.StartScenario(LevelControllerHelper::GenerateWallPlayers(spot, matchModel->ShotNumber(), wall.shootNumberWhenMinIsShown,
                                                                    wall.shootNumberWhenMaxIsReached, wall.minCoverage,
                                                                    wall.maxCovarage, wall.heightOffset),
                         spot, *matchModel->MyBall(), matchModel->ShouldWallBeActive(), false, matchModel->ShotNumber(), {});

    const TutorialMatchModel::Stage stage = matchModel->ShotTutorialStage();
    tutorialTargetController->OnScenarioStarted(matchModel->ShouldCircleTargetBeActive(), matchModel->ShouldHaveBigTarget(),
                                                matchModel->ShouldHaveCurveTargets(), stage);
    tutorialController->OnScenarioStarted(matchModel->IsGoalToHitCircleTarget(), matchModel->ShouldHaveCurveTargets(), stage);
    // The ball flies less far aside than the finger points: the hand points at the circle's outer half.
    Vector3 circle = tutorialTargetController->CircleTarget()->GetTransform().Position();
    if (circle.x != 0)
        circle.x += std::copysign(0.5f, circle.x);
    const Help help = ChooseHelp();
    ui->OnScenarioStarted(actors.ball->GetTransform().Position(), matchModel->IsGoalToHitCircleTarget(),
                          matchModel->ShouldHaveBigTarget(), matchModel->ShouldHaveCurveTargets(), stage, help.hand,
                          help.hint, matchModel->LastShotSuccessful,
                          matchModel->LastShotFailedReason, circle,
                          tutorialTargetController->CurveTutorialTarget()->GetTransform().Position());
    matchModel->LastShotSuccessful = false;
    matchModel->LastShotFailedReason = Reason::NotKnown;
}

void TutorialMatchController::ShotFinished(ScenarioOutcomes) {
    TrackShot(*matchModel, matchModel->IsShotTutorialActive());
    if (!matchModel->IsMatchFinished())
        StartNextScenario();
}

// --- The shot ---

void TutorialMatchController::ShotBegan(float) {
    tutorialController->OnBallShot(*matchModel);
    ui->HideHandAndHintText();
}

bool TutorialMatchController::GoalScored(GoalType type, const std::vector<Ref<TargetRenderer>>&) {
    tutorialController->OnGoalScored(type);
    tutorialTargetController->OnGoalScored();
    const bool isCheered = !matchModel->IsShotTutorialActive() || matchModel->LastShotSuccessful;
    if (!isCheered)
        effects->DontCelebrate();
    return isCheered;
}

void TutorialMatchController::OnTutorialStageSuccessDecided(bool isSuccessful) {
    matchModel->LastShotSuccessful = isSuccessful;
    ui->AnimateSuccessFailText(isSuccessful);
    if (!isSuccessful)
        matchModel->LastShotFailedReason = Reason::MissedTargetOnGoal;
}

void TutorialMatchController::BallLost(const Vector3& place) {
    matchModel->LastShotSuccessful = false;
    matchModel->LastShotFailedReason = place.y > 2.44f  ? Reason::BallOverTheGoal
                                       : place.x < -3.7f ? Reason::BallTooLeft
                                       : place.x > 3.7f  ? Reason::BallTooRight
                                                         : Reason::NotKnown;
    ui->AnimateSuccessFailText(false);
}

void TutorialMatchController::OnBallHitTutorialCurveTarget() {
    ui->ShowHandAndHintForCurveStep(matchModel->HandType(), matchModel->ShotTutorialStage());
    tutorialController->OnTutorialCurveTargetHit(actors.ball);
    tutorialTargetController->OnTutorialCurveTargetHit();
}

void TutorialMatchController::OnMatchFinishedReceived(MatchModelEvents::Info, std::int64_t, Ptr<MatchPackInfo>, int) {
    Time::SetScale(1);
    StopStopwatch(MatchMode::Tutorial);
    SceneManagerTX::OpenMainScene();
}
