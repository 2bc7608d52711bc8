#include "events/tutorial/TutorialMatchController.h"

#include "analytics/tracking/TXAnalytics.h"
#include "engine/audio/AudioClipBank.h"
#include "events/tutorial/TutorialController.h"
#include "events/tutorial/TutorialMatchModel.h"
#include "events/tutorial/TutorialMatchUI.h"
#include "events/tutorial/TutorialTargetController.h"
#include "home/settings/SettingsModel.h"
#include "match/controllers/MatchControllerManager.h"
#include "match/effects/MatchEffects.h"
#include "match/hud/MatchUI.h"
#include "match/level/LevelControllerHelper.h"
#include "online/scenes/SceneManagerTX.h"
#include "platform/scene/Time.h"
#include "squad/cards/Player.h"

using Kavrin::Audio::AudioClipBank;
using Kavrin::Torvane::SceneManagerTX;
using Reason = TutorialMatchModel::Reason;

DESCRIBE(TutorialMatchController) {
    type.Base<BaseMatchController>()
        .PrivateField("tutorialController", &TutorialMatchController::tutorialController)
        .PrivateField("tutorialTargetController", &TutorialMatchController::tutorialTargetController)
        .PrivateField("effects", &TutorialMatchController::effects);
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
    ui = scene.UI()->TutorialUI();
    actors = MatchActors(scene);
    ui->Initialize();
    SafeSubscribe(MatchModelEvents::FinishMatch, Bind<&TutorialMatchController::OnMatchFinishedReceived>(this));
    actors.ball->TickStart(matchModel->MyBall()->typeId, 0);
    actors.camera->TickStart();
    actors.fans->TickStart();
    tutorialController->TickStart(ui);
    effects->SetTargets(tutorialTargetController->Targets());

    actors.input->OnInputReadyForKick += Bind<&TutorialMatchController::CalculateKickParameters>(this);
    actors.input->OnInputReadyForCurve += Bind<&TutorialMatchController::CalculateCurveParameters>(this);
    actors.ball->OnGoalScored += Bind<&TutorialMatchController::OnGoalScored>(this);
    actors.ball->OnBallShot += Bind<&TutorialMatchController::OnBallShot>(this);
    actors.ball->OnOutOfBounds += Bind<&TutorialMatchController::OnBallOutOfBounds>(this);
    actors.ball->OnWallHit += Bind<&TutorialMatchController::OnBallHitWall>(this);
    actors.ball->OnCurveTargetHit += Bind<&TutorialMatchController::OnBallHitTutorialCurveTarget>(this);
    tutorialController->OnTutorialStageSuccessDecided += Bind<&TutorialMatchController::OnTutorialStageSuccessDecided>(this);
    actors.goalkeeper->GetSceneObject().SetActive(false);
    StartStopwatch();

    StartNextScenario();
    matchModel->SetMatchStatus(MatchStatus::Playing);
    PlayCrowdLoop();
}

// The actors go together with this. Whoever leaves while the time stands still mustn't take that along.
void TutorialMatchController::Obliterate() {
    Time::SetScale(1);
    UnsubscribeAll();
    StopAllRoutines();
}

// Without goalkeeper and the other modes' targets.
void TutorialMatchController::TickUpdate() {
    actors.input->TickUpdate(actors.ball->IsBallInAir(), matchModel->GetMatchStatus() == MatchStatus::Playing);
    actors.level->TickUpdate();
    actors.ball->TickUpdate(matchModel->ScenarioOutcome(), matchModel->MyBall()->typeId);
    actors.camera->TickUpdate(actors.ball->GetTransform().Position());
    actors.fans->TickUpdate();
}

// --- From shot to shot ---

void TutorialMatchController::StartNextScenario() {
    TXAnalytics::TrackShotParamsObject = {};
    Time::SetScale(1);
    matchModel->StartScenario();
    actors.ball->Reset();
    const Vector3 spot = matchModel->ChooseBallPosition();
    const Wall& wall = matchModel->Level().wall;
    actors.level->OnScenarioStarted(
        LevelControllerHelper::GenerateWallPlayers(spot, matchModel->ShotNumber(), wall.shootNumberWhenMinIsShown,
                                                   wall.shootNumberWhenMaxIsReached, wall.minCoverage, wall.maxCovarage,
                                                   wall.heightOffset),
        spot, *matchModel->MyBall(), matchModel->ShouldWallBeActive());
    actors.ball->OnScenarioStarted(spot);
    actors.camera->OnScenarioStarted(spot);
    actors.fans->OnScenarioStarted();

    const TutorialMatchModel::Stage stage = matchModel->ShotTutorialStage();
    tutorialTargetController->OnScenarioStarted(matchModel->ShouldCircleTargetBeActive(), matchModel->ShouldHaveBigTarget(),
                                                matchModel->ShouldHaveCurveTargets(), stage);
    tutorialController->OnScenarioStarted(matchModel->IsGoalToHitCircleTarget(), matchModel->ShouldHaveCurveTargets(), stage);
    // The ball flies less far aside than the finger points: the hand points at the circle's outer edge.
    Vector3 circle = tutorialTargetController->CircleTarget()->GetTransform().Position();
    if (circle.x != 0)
        circle.x += std::copysign(1.0f, circle.x);
    ui->OnScenarioStarted(actors.ball->GetTransform().Position(), matchModel->IsGoalToHitCircleTarget(),
                          matchModel->ShouldHaveBigTarget(), matchModel->ShouldHaveCurveTargets(), stage, matchModel->HandType(),
                          matchModel->HintTextLocalizationKey(), matchModel->LastShotSuccessful,
                          matchModel->LastShotFailedReason, circle,
                          tutorialTargetController->CurveTutorialTarget()->GetTransform().Position());
    matchModel->LastShotSuccessful = false;
    matchModel->LastShotFailedReason = Reason::NotKnown;
    PlaySound(&AudioClipBank::Whistle);
}

Routine TutorialMatchController::FinishScenarioAfterDelay(float delay) {
    co_yield WaitForSeconds(delay);
    if (matchModel->ScenarioOutcome() == ScenarioOutcomes::NotDecided)
        matchModel->SetScenarioOutcome(matchModel->GoalkeeperTouchedTheBall() ? ScenarioOutcomes::SavedByGoalkeeper
                                                                              : ScenarioOutcomes::Missed);
    NotifyScenarioFinished(matchModel->ScenarioOutcome());
}

void TutorialMatchController::NotifyScenarioFinished(ScenarioOutcomes outcome) {
    actors.FinishScenario(outcome);
    TrackShot(*matchModel, matchModel->IsShotTutorialActive());
    if (!matchModel->IsMatchFinished())
        StartNextScenario();
}

// --- The shot ---

void TutorialMatchController::CalculateKickParameters(InputController::InputData& swipe) {
    actors.Kick(swipe, matchModel->MatchSettings(),
                matchModel->CurrentShooter()->GetStatNormalizedValue(StatType::ShootPower));
    TXAnalytics::TrackShotParams& shot = TXAnalytics::TrackShotParamsObject;
    shot.flick_dx = swipe.DeltaPosition.x;
    shot.flick_dy = swipe.DeltaPosition.y;
    shot.flick_time = swipe.DeltaTime;
}

void TutorialMatchController::CalculateCurveParameters(InputController::InputData& swipe) {
    actors.Curve(swipe, matchModel->MatchSettings(),
                 matchModel->CurrentShooter()->GetStatNormalizedValue(StatType::CurvePower));
}

void TutorialMatchController::OnBallShot() {
    actors.level->OnBallShot();
    actors.camera->OnBallShot(std::fabs(actors.ball->GetTransform().Position().z));
    tutorialController->OnBallShot(*matchModel);
    ui->HideHandAndHintText();
    finishScenarioRoutine = StartRoutine(FinishScenarioAfterDelay(matchModel->DelayForNextScenario()));
    PlaySound(&AudioClipBank::BallShot);
}

void TutorialMatchController::OnGoalScored(Vector3 crossing) {
    const GoalType goalType = CheckGoalType(GetTargetsHit(tutorialTargetController->Targets(), crossing));
    matchModel->SetScenarioOutcome(ScenarioOutcomes::Goal);
    tutorialController->OnGoalScored(goalType);
    const bool isCheered = !matchModel->IsShotTutorialActive() || matchModel->LastShotSuccessful;
    if (!isCheered)
        effects->DontCelebrate();
    actors.camera->OnGoalScored(goalType, SettingsModel::Instance().VibrationEnabled());
    actors.fans->OnGoalScored();
    tutorialTargetController->OnGoalScored();
    SetTrackShotParamsAfterGoal(crossing, goalType, false, Length(actors.ball->ConstantCurveForce()));
    if (isCheered)
        PlaySound(&AudioClipBank::GoalScoreCrowdCheer);
}

void TutorialMatchController::OnTutorialStageSuccessDecided(bool isSuccessful) {
    matchModel->LastShotSuccessful = isSuccessful;
    ui->AnimateSuccessFailText(isSuccessful);
    if (!isSuccessful)
        matchModel->LastShotFailedReason = Reason::MissedTargetOnGoal;
}

void TutorialMatchController::OnBallOutOfBounds(Vector3 place) {
    if (matchModel->ScenarioOutcome() != ScenarioOutcomes::NotDecided)
        return;
    matchModel->SetScenarioOutcome(ScenarioOutcomes::BallOutOfBounds);
    matchModel->LastShotSuccessful = false;
    matchModel->LastShotFailedReason = place.y > 2.44f  ? Reason::BallOverTheGoal
                                       : place.x < -3.7f ? Reason::BallTooLeft
                                       : place.x > 3.7f  ? Reason::BallTooRight
                                                         : Reason::NotKnown;
    ui->AnimateSuccessFailText(false);
}

void TutorialMatchController::OnBallHitWall() { actors.camera->BallHitTheWallHandler(); }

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
