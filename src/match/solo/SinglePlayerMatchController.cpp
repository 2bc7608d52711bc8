#include "match/solo/SinglePlayerMatchController.h"

#include "analytics/tracking/TXAnalytics.h"
#include "engine/audio/AudioClipBank.h"
#include "home/settings/SettingsModel.h"
#include "match/controllers/MatchControllerManager.h"
#include "match/hud/MatchUI.h"
#include "match/level/LevelControllerHelper.h"
#include "match/rules/MatchModelUtil.h"
#include "match/solo/SinglePlayerExtraLifePopup.h"
#include "match/solo/SinglePlayerMatchUI.h"
#include "match/solo/SingleplayerMatchModel.h"
#include "online/scenes/SceneManagerTX.h"
#include "platform/scene/Time.h"
#include "squad/balls/BallsModel.h"
#include "squad/cards/Player.h"

using Kavrin::Audio::AudioClipBank;
using Kavrin::Torvane::SceneManagerTX;

DESCRIBE(SinglePlayerMatchController) { type.Base<BaseMatchController>(); }


void SinglePlayerMatchController::Register() {
    MatchControllerManager::SetInitializer(MatchMode::Single, [](MatchControllerManager& scene) -> Ref<BaseMatchController> {
        const auto controller = scene.GetComponent<SinglePlayerMatchController>();
        // Tools and tests open the scene without a match.
        if (!controller || !scene.UI() || !SingleplayerMatchModel::Instance().HasMatchStarted())
            return nullptr;
        controller->Initialize(scene);
        return controller;
    });
}

void SinglePlayerMatchController::Initialize(MatchControllerManager& scene) {
    matchModel = &SingleplayerMatchModel::Instance();
    ui = scene.UI()->SinglePlayerUI();
    actors = MatchActors(scene);

    actors.goalkeeper->TickStart(matchModel->CurrentGoalkeeper(), matchModel->MatchSettings());
    actors.ball->TickStart(matchModel->MyBall()->typeId, matchModel->GoalkeeperStrength());
    actors.camera->TickStart();
    const LevelInfo& level = matchModel->Level();
    actors.targets->TickStart(level.postTargets ? level.postTargets->value : std::vector<PostTarget>());
    actors.fans->TickStart();
    Subscribe();

    StartMatch();
    StartStopwatch();
    ui->Initialize(*matchModel);
    SafeSubscribe(Ref<IEventDispatcher>(ui), SinglePlayerMatchUI::PauseSinglePlayer,
                  Bind<&SinglePlayerMatchController::OnBtnPauseSinglePlayer>(this));
    SafeSubscribe(Ref<IEventDispatcher>(ui), SinglePlayerMatchUI::ResumeSinglePlayer,
                  Bind<&SinglePlayerMatchController::OnBtnResumeSinglePlayer>(this));
    SafeSubscribe(&Popup::StaticEventDispatcher(), SinglePlayerExtraLifePopup::ExitExtraLife,
                  Bind<&SinglePlayerMatchController::OnExitExtraLifeControl>(this));
}

void SinglePlayerMatchController::Subscribe() {
    SafeSubscribe(MatchModelEvents::OnMatchStatustReceived, Bind<&SinglePlayerMatchController::UpdateMatchUI>(this));
    SafeSubscribe(MatchModelEvents::FinishMatch, Bind<&SinglePlayerMatchController::OnMatchFinishedReceived>(this));
    SafeSubscribe(matchModel->ExtraLifeGained, Bind<&SinglePlayerMatchController::OnExtraLifeGained>(this));
    actors.input->OnInputReadyForKick += Bind<&SinglePlayerMatchController::CalculateKickParameters>(this);
    actors.input->OnInputReadyForCurve += Bind<&SinglePlayerMatchController::CalculateCurveParameters>(this);
    actors.ball->OnGoalScored += Bind<&SinglePlayerMatchController::OnGoalScored>(this);
    actors.ball->OnBallShot += Bind<&SinglePlayerMatchController::OnBallShot>(this);
    actors.ball->OnOutOfBounds += Bind<&SinglePlayerMatchController::OnBallOutOfBounds>(this);
    actors.ball->OnPostHit += Bind<&SinglePlayerMatchController::OnBallHitPost>(this);
    actors.ball->OnHitGoalkeeper += Bind<&SinglePlayerMatchController::OnBallHitGoalkeeper>(this);
    actors.ball->OnWallHit += Bind<&SinglePlayerMatchController::OnBallHitWall>(this);
    actors.camera->OnIntroFinished += Bind<&SinglePlayerMatchController::OnIntroFinished>(this);
}

// The actors go together with this.
void SinglePlayerMatchController::Obliterate() {
    UnsubscribeAll();
    StopAllRoutines();
}

void SinglePlayerMatchController::TickUpdate() {
    if (matchModel && matchModel->HasMatchStarted())
        actors.Tick(matchModel->GetMatchStatus() == MatchStatus::Playing, matchModel->ScenarioOutcome(),
                    matchModel->MyBall()->typeId);
}

// --- From shot to shot ---

void SinglePlayerMatchController::StartMatch() {
    const LevelInfo& level = matchModel->Level();
    actors.targets->OnMatchStart(level.postTargets.has_value(), level.movingTarget.has_value());
    StartNextScenario();
    matchModel->SetMatchStatus(MatchStatus::Intro);
    isIntroRunning = true;
    actors.camera->StartIntro();
    actors.targets->ShowPostIndicators();
    PlayCrowdLoop();
}

void SinglePlayerMatchController::StartNextScenario() {
    TXAnalytics::TrackShotParamsObject = {};
    Time::SetScale(1);
    matchModel->StartScenario();
    actors.ball->Reset();
    const LevelInfo& level = matchModel->Level();
    const Vector3 spot = MatchModelUtil::ChooseBallPosition(matchModel->CurrentZone(), level);
    const WallPlayers wall = LevelControllerHelper::GenerateWallPlayers(
        spot, matchModel->ShotNumber(), level.wall.shootNumberWhenMinIsShown, level.wall.shootNumberWhenMaxIsReached,
        level.wall.minCoverage, level.wall.maxCovarage, level.wall.heightOffset);
    actors.StartScenario(wall, spot, *matchModel->MyBall(), matchModel->ShouldWallBeActive(),
                         matchModel->ShouldGoalkeeperBeActive(), matchModel->ShotNumber(), matchModel->TargetDefinitions());
    ui->UpdateView();
    PlaySound(&AudioClipBank::Whistle);
}

Routine SinglePlayerMatchController::FinishScenarioAfterDelay(float delay) {
    co_yield WaitForSeconds(delay);
    if (matchModel->ScenarioOutcome() == ScenarioOutcomes::NotDecided)
        matchModel->SetScenarioOutcome(matchModel->GoalkeeperTouchedTheBall() ? ScenarioOutcomes::SavedByGoalkeeper
                                                                              : ScenarioOutcomes::Missed);
    NotifyScenarioFinished(matchModel->ScenarioOutcome());
}

void SinglePlayerMatchController::AddBallPoints(int points) {
    matchModel->AddPointsSpecial(points);
    ui->AddPointsSpecial(points, matchModel->Score());
}

void SinglePlayerMatchController::NotifyScenarioFinished(ScenarioOutcomes outcome) {
    AddBallPoints(
        BallsModel::CalculateBonusPointsAtEndOfScenario(*matchModel->MyBall(), outcome == ScenarioOutcomes::Goal));
    actors.FinishScenario(outcome);
    matchModel->FinishScenario();
    TrackShot(*matchModel, false);
    if (!matchModel->LostAllLives()) {
        StartNextScenario();
    } else {
        actors.input->SetEnable(false);
        if (matchModel->GetMatchStatus() == MatchStatus::Paused)
            isOutOfLives = true;
        else
            OnOutOfLives();
    }
    ui->UpdateView();
}

void SinglePlayerMatchController::OnOutOfLives() {
    isOutOfLives = false;
    if (!matchModel->HasOptionForExtraLIfe()) {
        ui->EndGame();
        return;
    }
    const std::optional<SingleplayerCoinsMilestone> next = matchModel->NextMilestone();
    ui->ShowExtraLife(matchModel->GemPriceForExtraLife(), matchModel->HasVideoAd(),
                      next ? next->points - matchModel->Score() : 0);
}

// --- The shot ---

void SinglePlayerMatchController::CalculateKickParameters(InputController::InputData& swipe) {
    actors.Kick(swipe, matchModel->MatchSettings(),
                matchModel->CurrentShooter()->GetStatNormalizedValue(StatType::ShootPower));
    TXAnalytics::TrackShotParams& shot = TXAnalytics::TrackShotParamsObject;
    shot.flick_dx = swipe.DeltaPosition.x;
    shot.flick_dy = swipe.DeltaPosition.y;
    shot.flick_time = swipe.DeltaTime;
}

void SinglePlayerMatchController::CalculateCurveParameters(InputController::InputData& swipe) {
    actors.Curve(swipe, matchModel->MatchSettings(),
                 matchModel->CurrentShooter()->GetStatNormalizedValue(StatType::CurvePower));
}

void SinglePlayerMatchController::OnBallShot() {
    const float delay = matchModel->DelayForNextScenario();
    ui->StartRadialFillOnPlayerRenderer(delay);
    const Vector3 place = actors.ball->GetTransform().Position();
    actors.level->OnBallShot();
    actors.camera->OnBallShot(std::fabs(place.z));
    actors.goalkeeper->OnBallShot(place);
    endOfShot = StartRoutine(FinishScenarioAfterDelay(delay));
    PlaySound(&AudioClipBank::BallShot);
}

void SinglePlayerMatchController::OnGoalScored(Vector3 crossing) {
    const std::vector<Ref<TargetRenderer>> hits = GetTargetsHit(actors.targets->Targets(), crossing);
    const GoalType goalType = CheckGoalType(hits);
    matchModel->SetScenarioOutcome(ScenarioOutcomes::Goal);
    matchModel->HandleGoalScored(goalType);
    actors.camera->OnGoalScored(goalType, SettingsModel::Instance().VibrationEnabled());
    actors.targets->OnGoalScored(hits);
    actors.fans->OnGoalScored();
    actors.goalkeeper->OnShotDecided(true);
    matchModel->AddPointsAfterGoal(goalType);

    const int bonus = matchModel->CurrentShooter()->BonusPoints();
    const int ballBonus =
        BallsModel::CalculateBonusPointsAfterGoal(*matchModel->MyBall(), goalType, matchModel->ShotScoreBase(), bonus, 0);
    matchModel->AddPointsSpecial(ballBonus);
    ui->AddPoints(matchModel->ShotScoreBase(), bonus, matchModel->Score());
    ui->AddPointsSpecial(ballBonus, matchModel->Score());
    SetTrackShotParamsAfterGoal(crossing, goalType, goalType == GoalType::ExtraLifeTarget,
                                Length(actors.ball->ConstantCurveForce()));
    PlaySound(&AudioClipBank::GoalScoreCrowdCheer);
}

void SinglePlayerMatchController::OnBallOutOfBounds(Vector3) {
    if (matchModel->ScenarioOutcome() != ScenarioOutcomes::NotDecided)
        return;
    matchModel->SetScenarioOutcome(ScenarioOutcomes::BallOutOfBounds);
    actors.goalkeeper->OnShotDecided(false);
}

void SinglePlayerMatchController::OnBallHitPost() {
    if (!std::exchange(matchModel->BallHitThePostThisScenario, true))
        AddBallPoints(BallsModel::CalculateBonusPointsAfterPostHit(*matchModel->MyBall()));
    PlaySound(&AudioClipBank::PostHit);
}

void SinglePlayerMatchController::OnBallHitGoalkeeper() {
    matchModel->SetGoalkeeperTouchedTheBall(true);
    actors.goalkeeper->OnShotDecided(false);
}

void SinglePlayerMatchController::OnBallHitWall() { actors.camera->BallHitTheWallHandler(); }

void SinglePlayerMatchController::OnIntroFinished() {
    isIntroRunning = false;
    if (matchModel->GetMatchStatus() == MatchStatus::Intro)
        matchModel->SetMatchStatus(MatchStatus::Playing);
    actors.targets->HidePostIndicators();
    ui->UpdateView();
}

// --- What the popups decide ---

void SinglePlayerMatchController::OnBtnPauseSinglePlayer() {
    actors.input->SetEnable(false);
    matchModel->SetMatchStatus(MatchStatus::Paused);
    TXAnalytics::TrackButtonClick("pause", "matchSingle");
}

void SinglePlayerMatchController::OnBtnResumeSinglePlayer() {
    actors.input->SetEnable(!matchModel->LostAllLives());
    matchModel->SetMatchStatus(isIntroRunning ? MatchStatus::Intro : MatchStatus::Playing);
    TXAnalytics::TrackButtonClick("resume", "matchSingle");
    if (isOutOfLives)
        OnOutOfLives();
}

void SinglePlayerMatchController::OnExitExtraLifeControl() { ui->EndGame(); }

void SinglePlayerMatchController::OnExtraLifeGained() {
    actors.input->SetEnable(true);
    StartNextScenario();
}

void SinglePlayerMatchController::UpdateMatchUI(MatchModelEvents::Info) {
    ui->SetPoints(matchModel->PersonalBest, true);
    ui->UpdateView();
}

void SinglePlayerMatchController::OnMatchFinishedReceived(MatchModelEvents::Info, std::int64_t, Ptr<MatchPackInfo>, int) {
    Time::SetScale(1);
    StopStopwatch(MatchMode::Single);
    SceneManagerTX::OpenMainScene();
}
