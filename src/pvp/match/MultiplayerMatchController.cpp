#include "pvp/match/MultiplayerMatchController.h"

#include "analytics/tracking/TXAnalytics.h"
#include "engine/audio/AudioClipBank.h"
#include "home/settings/SettingsModel.h"
#include "login/user/UserModelTX.h"
#include "match/controllers/MatchControllerManager.h"
#include "match/hud/MatchUI.h"
#include "match/level/LevelControllerHelper.h"
#include "online/scenes/SceneManagerTX.h"
#include "platform/scene/Time.h"
#include "pvp/leagues/LeagueLevelUpPopup.h"
#include "pvp/match/EndGamePopup.h"
#include "pvp/match/PvPCameraController.h"
#include "pvp/match/PvPMatchModel.h"
#include "pvp/match/PvPMatchUI.h"
#include "squad/balls/BallsModel.h"
#include "squad/cards/Player.h"
#include "ui/navigation/BaseScreen.h"

using Kavrin::Audio::AudioClipBank;
using Kavrin::Torvane::SceneManagerTX;

DESCRIBE(MultiplayerMatchController) { type.Base<BaseMatchController>(); }
DESCRIBE(PvPMatchController) { type.Base<MultiplayerMatchController>(); }
DESCRIBE(ChallengeMatchController) { type.Base<MultiplayerMatchController>(); }

void PvPMatchController::Register() {
    MatchControllerManager::SetInitializer(MatchMode::PvP, [](MatchControllerManager& scene) -> Ref<BaseMatchController> {
        const auto controller = scene.GetComponent<PvPMatchController>();
        if (!controller || !scene.UI() || !PvPMatchModel::Instance().MatchInfo())
            return nullptr;
        controller->Initialize(scene, PvPMatchModel::Instance());
        return controller;
    });
}

void ChallengeMatchController::Register() {
    MatchControllerManager::SetInitializer(MatchMode::Challenge, [](MatchControllerManager& scene) -> Ref<BaseMatchController> {
        const auto controller = scene.GetComponent<ChallengeMatchController>();
        if (!controller || !scene.UI() || !ChallengeMatchModel::Instance().MatchInfo())
            return nullptr;
        controller->Initialize(scene, ChallengeMatchModel::Instance());
        return controller;
    });
}

void MultiplayerMatchController::Initialize(MatchControllerManager& scene, MultiplayerMatchModel& model) {
    matchModel = &model;
    ui = scene.UI()->PvPUI();
    actors = MatchActors(scene);
    camera = scene.Camera()->GetComponent<PvPCameraController>();
    actors.camera = camera;
    Subscribe();

    actors.goalkeeper->TickStart(matchModel->CurrentGoalkeeper(), matchModel->MatchSettings);
    actors.ball->TickStart(matchModel->MatchInfo()->MyBall()->typeId, matchModel->GoalkeeperStrength());
    actors.camera->TickStart();
    const LevelInfo& level = matchModel->Level;
    actors.targets->TickStart(level.postTargets ? level.postTargets->value : std::vector<PostTarget>());
    actors.fans->TickStart();

    StartMatch();
    ui->Initialize(*matchModel);
    if (!matchModel->RejoinedToMatch)
        StartStopwatch();
}

void MultiplayerMatchController::Subscribe() {
    using Self = MultiplayerMatchController;
    SafeSubscribe(MatchModelEvents::OnMatchTickReceived, Bind<&Self::UpdateMatchUI>(this));
    SafeSubscribe(MatchModelEvents::OnMatchStatustReceived, Bind<&Self::UpdateMatchUI>(this));
    SafeSubscribe(MatchModelEvents::FinishMatch, Bind<&Self::OnMatchFinishedReceived>(this));
    SafeSubscribe(MatchModelEvents::OnMatchTimeIsUpReceived, Bind<&Self::OnMatchTimeIsUpReceived>(this));
    SafeSubscribe(MatchModelEvents::OnMatchExtraTimeReceived, Bind<&Self::OnMatchExtraTimeReceived>(this));
    SafeSubscribe(MatchModelEvents::OnUserChangedBall, Bind<&Self::OnUserChangedBall>(this));
    actors.input->OnInputReadyForKick += Bind<&Self::CalculateKickParameters>(this);
    actors.input->OnInputReadyForCurve += Bind<&Self::CalculateCurveParameters>(this);
    actors.ball->OnGoalScored += Bind<&Self::OnGoalScored>(this);
    actors.ball->OnBallShot += Bind<&Self::OnBallShot>(this);
    actors.ball->OnOutOfBounds += Bind<&Self::OnBallOutOfBounds>(this);
    actors.ball->OnPostHit += Bind<&Self::OnBallHitPost>(this);
    actors.ball->OnHitGoalkeeper += Bind<&Self::OnBallHitGoalkeeper>(this);
    actors.ball->OnWallHit += Bind<&Self::OnBallHitWall>(this);
    actors.camera->OnIntroFinished += Bind<&Self::OnIntroFinished>(this);
}

// The actors go together with this. A lost connection may end the scene while it stands still.
void MultiplayerMatchController::Obliterate() {
    Time::SetScale(1);
    UnsubscribeAll();
    StopAllRoutines();
}

void MultiplayerMatchController::TickUpdate() {
    if (matchModel && matchModel->MatchInfo())
        actors.Tick(matchModel->GetMatchStatus() == MatchStatus::Playing && !matchModel->IsMatchFinished(),
                    matchModel->ScenarioOutcome(), matchModel->MatchInfo()->MyBall()->typeId);
}

// --- From shot to shot ---

void MultiplayerMatchController::StartMatch() {
    const LevelInfo& level = matchModel->Level;
    actors.targets->OnMatchStart(level.postTargets.has_value(), level.movingTarget.has_value());
    matchModel->SetMatchStatus(MatchStatus::Intro);
    StartNextScenario();
    camera->StartIntro(*matchModel);
    actors.targets->ShowPostIndicators();
    PlayCrowdLoop();
}

void MultiplayerMatchController::StartNextScenario() {
    TXAnalytics::TrackShotParamsObject = {};
    Time::SetScale(1);
    matchModel->StartScenario();
    actors.ball->Reset();
    BuildWall(matchModel->ChooseBallPosition(), true);
    ui->UpdateView(*matchModel);
    PlaySound(&AudioClipBank::Whistle);
}

void MultiplayerMatchController::BuildWall(const Vector3& spot, bool isNew) {
    const Wall& wall = matchModel->Level.wall;
    const WallPlayers players =
        LevelControllerHelper::GenerateWallPlayers(spot, matchModel->ShotNumber(), wall.shootNumberWhenMinIsShown,
                                                   wall.shootNumberWhenMaxIsReached, wall.minCoverage, wall.maxCovarage, wall.heightOffset);
    const BallInfo& ball = *matchModel->MatchInfo()->MyBall();
    if (isNew)
        actors.StartScenario(players, spot, ball, matchModel->ShouldWallBeActive(), matchModel->ShouldGoalkeeperBeActive(),
                             matchModel->ShotNumber(), matchModel->TargetDefinitions());
    else
        actors.level->OnScenarioStarted(players, spot, ball, matchModel->ShouldWallBeActive());
}

Routine MultiplayerMatchController::FinishScenarioAfterDelay(float delay) {
    co_yield WaitForSeconds(delay);
    if (!matchModel->MatchInfo())
        co_return;
    if (matchModel->ScenarioOutcome() == ScenarioOutcomes::NotDecided)
        matchModel->SetScenarioOutcome(matchModel->GoalkeeperTouchedTheBall() ? ScenarioOutcomes::SavedByGoalkeeper
                                                                              : ScenarioOutcomes::Missed);
    NotifyScenarioFinished(matchModel->ScenarioOutcome());
}

void MultiplayerMatchController::AddBallPoints(int points) {
    matchModel->AddPointsSpecial(points);
    ui->AddPointsSpecial(points, false, matchModel->Score());
}

void MultiplayerMatchController::NotifyScenarioFinished(ScenarioOutcomes outcome) {
    AddBallPoints(BallsModel::CalculateBonusPointsAtEndOfScenario(*matchModel->MatchInfo()->MyBall(), outcome == ScenarioOutcomes::Goal));
    actors.FinishScenario(outcome);
    matchModel->FinishScenario();
    if (outcome != ScenarioOutcomes::Reset)
        TrackShot(*matchModel, false);
    if (matchModel->IsMatchFinished())
        StandStill();
    else
        StartNextScenario();
    ui->UpdateView(*matchModel);
}

void MultiplayerMatchController::StandStill() { Time::SetScale(0.00001f); }

// --- The shot ---

void MultiplayerMatchController::CalculateKickParameters(InputController::InputData& swipe) {
    actors.Kick(swipe, matchModel->MatchSettings, matchModel->CurrentShooter()->GetStatNormalizedValue(StatType::ShootPower));
    TXAnalytics::TrackShotParams& shot = TXAnalytics::TrackShotParamsObject;
    shot.flick_dx = swipe.DeltaPosition.x;
    shot.flick_dy = swipe.DeltaPosition.y;
    shot.flick_time = swipe.DeltaTime;
}

void MultiplayerMatchController::CalculateCurveParameters(InputController::InputData& swipe) {
    actors.Curve(swipe, matchModel->MatchSettings, matchModel->CurrentShooter()->GetStatNormalizedValue(StatType::CurvePower));
}

void MultiplayerMatchController::OnBallShot() {
    const float delay = matchModel->DelayForNextScenario();
    ui->StartRadialFillOnPlayerRenderer(delay);
    const Vector3 place = actors.ball->GetTransform().Position();
    actors.level->OnBallShot();
    actors.camera->OnBallShot(std::fabs(place.z));
    actors.goalkeeper->OnBallShot(place);
    endOfShot = StartRoutine(FinishScenarioAfterDelay(delay));
    PlaySound(&AudioClipBank::BallShot);
}

void MultiplayerMatchController::OnGoalScored(Vector3 crossing) {
    if (!matchModel->MatchInfo())
        return; // the match has ended while this ball flew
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
    const int ballBonus = BallsModel::CalculateBonusPointsAfterGoal(*matchModel->MatchInfo()->MyBall(), goalType,
                                                                    matchModel->ShotScoreBase(), bonus, matchModel->RemainingSeconds());
    matchModel->AddPointsSpecial(ballBonus);
    ui->AddPoints(matchModel->ShotScoreBase(), bonus, false, matchModel->Score());
    ui->AddPointsSpecial(ballBonus, false, matchModel->Score());
    SetTrackShotParamsAfterGoal(crossing, goalType, goalType == GoalType::ExtraLifeTarget, Length(actors.ball->ConstantCurveForce()));
    PlaySound(&AudioClipBank::GoalScoreCrowdCheer);
}

void MultiplayerMatchController::OnBallOutOfBounds(Vector3) {
    if (!matchModel->MatchInfo() || matchModel->ScenarioOutcome() != ScenarioOutcomes::NotDecided)
        return;
    matchModel->SetScenarioOutcome(ScenarioOutcomes::BallOutOfBounds);
    actors.goalkeeper->OnShotDecided(false);
}

void MultiplayerMatchController::OnBallHitPost() {
    if (matchModel->MatchInfo() && !std::exchange(matchModel->BallHitThePostThisScenario, true))
        AddBallPoints(BallsModel::CalculateBonusPointsAfterPostHit(*matchModel->MatchInfo()->MyBall()));
    PlaySound(&AudioClipBank::PostHit);
}

void MultiplayerMatchController::OnBallHitGoalkeeper() {
    matchModel->SetGoalkeeperTouchedTheBall(true);
    actors.goalkeeper->OnShotDecided(false);
}

void MultiplayerMatchController::OnBallHitWall() { actors.camera->BallHitTheWallHandler(); }

void MultiplayerMatchController::OnIntroFinished() {
    if (!matchModel->MatchInfo())
        return;
    matchModel->SetMatchStatus(MatchStatus::Playing);
    actors.targets->HidePostIndicators();
    ui->UpdateView(*matchModel);
    // Both players draw this wall twice.
    BuildWall(actors.ball->GetTransform().Position(), false);
    OnUserChangedBall(nullptr);
}

// --- What the server says ---

void MultiplayerMatchController::UpdateMatchUI(MatchModelEvents::Info) {
    const Ptr<PvPMatchInfo>& match = matchModel->MatchInfo();
    if (!match)
        return;
    const Ptr<ShotInfo>& shot = match->OpponentShotInfo;
    const bool hasGoal = shot && shot->shotScoreBase > 0;
    const bool hasBonus = shot && shot->shotScoreBallBonus > 0;
    if (hasGoal)
        ui->AddPoints(shot->shotScoreBase, shot->shotScorePlayerBonus, true, match->OpponentScore);
    if (hasBonus)
        ui->AddPointsSpecial(shot->shotScoreBallBonus, true, match->OpponentScore);
    if (shot && !hasGoal && !hasBonus)
        ui->SetOpponentScore(match->OpponentScore); // what a miss has cost him
    ui->UpdateView(*matchModel);
}

void MultiplayerMatchController::OnMatchTimeIsUpReceived(MatchModelEvents::Info match) {
    if (actors.ball->IsBallInAir())
        return; // it still counts
    matchModel->FinishMatch();
    StandStill();
    UpdateMatchUI(match);
}

void MultiplayerMatchController::OnMatchExtraTimeReceived(MatchModelEvents::Info) {
    ui->EnableExtraTimeLabel();
    endOfShot.Stop();
    NotifyScenarioFinished(ScenarioOutcomes::Reset);
}

void MultiplayerMatchController::OnUserChangedBall(Ptr<BallInfo>) {
    actors.ball->TickStart(matchModel->MatchInfo()->MyBall()->typeId, matchModel->GoalkeeperStrength());
}

void MultiplayerMatchController::Leave() {
    Time::SetScale(1);
    StopStopwatch(matchModel->GetMatchMode());
    SceneManagerTX::OpenMainScene();
}

void PvPMatchController::OnMatchFinishedReceived(MatchModelEvents::Info info, std::int64_t prize, Ptr<MatchPackInfo> newestPack, int slot) {
    const int home = int(BaseScreen::Type::Home);
    const Ptr<PvPMatchInfo> match(info.As<PvPMatchInfo>());
    if (match && match->MyMatchStats && match->OpponentMatchStats) {
        const bool climbs = match->NewLeaderboardFragment && match->HasLeveledUpInLeaderboard(UserModelTX::Instance().UserId());
        // The climb comes when the result has been closed.
        const Action then = climbs ? Action(Bind([match] {
            LeagueLevelUpPopup::Show(*match->NewLeaderboardFragment, match->OldLeaderboardPosition, UserModelTX::Instance().Me()->currentDivision);
        }))
                                   : Action();
        BaseScreen::AddActionForScreenStart([=] { EndGamePopup::Show(match, prize, newestPack, slot, then); }, home);
    }
    Leave();
}

void ChallengeMatchController::OnMatchFinishedReceived(MatchModelEvents::Info info, std::int64_t, Ptr<MatchPackInfo>, int) {
    const Ptr<PvPMatchInfo> match(info.As<PvPMatchInfo>());
    if (match && match->MyMatchStats && match->OpponentMatchStats)
        BaseScreen::AddActionForScreenStart([match] { ChallengeEndGamePopup::Show(match); }, int(BaseScreen::Type::Home));
    Leave();
}
