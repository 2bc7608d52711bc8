#include "events/EventMatchController.h"

#include "analytics/tracking/TXAnalytics.h"
#include "engine/audio/AudioClipBank.h"
#include "events/EventMatchModel.h"
#include "home/settings/SettingsModel.h"
#include "match/controllers/MatchControllerManager.h"
#include "online/scenes/SceneManagerTX.h"
#include "platform/scene/Time.h"
#include "squad/cards/Player.h"

using Kavrin::Audio::AudioClipBank;
using Kavrin::Torvane::SceneManagerTX;

DESCRIBE(EventMatchController) { type.Base<BaseMatchController>(); }

void EventMatchController::Begin(EventMatchModel& eventMatch, MatchControllerManager& scene, bool hasShots) {
    match = &eventMatch;
    actors = MatchActors(scene);
    const FreeKickLevelInfo& level = match->LevelInfo();
    actors.goalkeeper->TickStart(match->CurrentGoalkeeper(), match->MatchSettings());
    actors.ball->TickStart(match->MyBall()->typeId, match->GoalkeeperStrength());
    actors.camera->TickStart();
    actors.targets->TickStart(level.postTargets.value_or(std::vector<PostTarget>()));
    actors.fans->TickStart();
    Subscribe();
    if (!hasShots)
        return;
    StartMatch();
    StartStopwatch();
}

void EventMatchController::Subscribe() {
    SafeSubscribe(MatchModelEvents::OnMatchStatustReceived, Bind<&EventMatchController::UpdateMatchUI>(this));
    SafeSubscribe(MatchModelEvents::FinishMatch, Bind<&EventMatchController::OnMatchFinishedReceived>(this));
    actors.input->OnInputReadyForKick += Bind<&EventMatchController::CalculateKickParameters>(this);
    actors.input->OnInputReadyForCurve += Bind<&EventMatchController::CalculateCurveParameters>(this);
    actors.ball->OnGoalScored += Bind<&EventMatchController::OnGoalScored>(this);
    actors.ball->OnBallShot += Bind<&EventMatchController::OnBallShot>(this);
    actors.ball->OnOutOfBounds += Bind<&EventMatchController::OnBallOutOfBounds>(this);
    actors.ball->OnPostHit += Bind<&EventMatchController::OnBallHitPost>(this);
    actors.ball->OnHitGoalkeeper += Bind<&EventMatchController::OnBallHitGoalkeeper>(this);
    actors.ball->OnWallHit += Bind<&EventMatchController::OnBallHitWall>(this);
    actors.camera->OnIntroFinished += Bind<&EventMatchController::OnIntroFinished>(this);
}

// The actors go together with this.
void EventMatchController::Obliterate() {
    UnsubscribeAll();
    StopAllRoutines();
}

void EventMatchController::TickUpdate() {
    if (match && match->HasMatchStarted())
        actors.Tick(match->GetMatchStatus() == MatchStatus::Playing, match->ScenarioOutcome(), match->MyBall()->typeId);
}

// --- From shot to shot ---

void EventMatchController::StartMatch() {
    const FreeKickLevelInfo& level = match->LevelInfo();
    actors.targets->OnMatchStart(level.postTargets && !level.postTargets->empty(),
                                 level.movingTargets && !level.movingTargets->empty());
    StartNextScenario();
    match->SetMatchStatus(MatchStatus::Intro);
    actors.camera->StartIntro();
    PlayCrowdLoop();
}

void EventMatchController::StartNextScenario() {
    TXAnalytics::TrackShotParamsObject = {};
    Time::SetScale(1);
    match->StartScenario();
    actors.ball->Reset();
    const FreeKickLevelInfo& level = match->LevelInfo();
    actors.StartScenario(level.wallPlayers, level.ball.position, *match->MyBall(), true, true, match->ShotNumber(),
                         match->TargetDefinitions(), level.goalkeeper->position);
    UpdateView();
    PlaySound(&AudioClipBank::Whistle);
}

Routine EventMatchController::FinishScenarioAfterDelay(float delay) {
    co_yield WaitForSeconds(delay);
    if (match->ScenarioOutcome() == ScenarioOutcomes::NotDecided)
        match->SetScenarioOutcome(match->GoalkeeperTouchedTheBall() ? ScenarioOutcomes::SavedByGoalkeeper
                                                                    : ScenarioOutcomes::Missed);
    NotifyScenarioFinished();
}

void EventMatchController::NotifyScenarioFinished() {
    actors.FinishScenario(match->ScenarioOutcome());
    ShotFinished();
    UpdateView();
}

// --- The shot ---

void EventMatchController::CalculateKickParameters(InputController::InputData& swipe) {
    actors.Kick(swipe, match->MatchSettings(), match->CurrentShooter()->GetStatNormalizedValue(StatType::ShootPower));
    TXAnalytics::TrackShotParams& shot = TXAnalytics::TrackShotParamsObject;
    shot.flick_dx = swipe.DeltaPosition.x;
    shot.flick_dy = swipe.DeltaPosition.y;
    shot.flick_time = swipe.DeltaTime;
}

void EventMatchController::CalculateCurveParameters(InputController::InputData& swipe) {
    actors.Curve(swipe, match->MatchSettings(), match->CurrentShooter()->GetStatNormalizedValue(StatType::CurvePower));
}

void EventMatchController::OnBallShot() {
    const float delay = match->DelayForNextScenario();
    CoverShooter(delay);
    const Vector3 place = actors.ball->GetTransform().Position();
    actors.level->OnBallShot();
    actors.camera->OnBallShot(std::fabs(place.z));
    actors.goalkeeper->OnBallShot(place);
    finishScenarioRoutine = StartRoutine(FinishScenarioAfterDelay(delay));
    PlaySound(&AudioClipBank::BallShot);
}

void EventMatchController::OnGoalScored(Vector3 crossing) {
    const std::vector<Ref<TargetRenderer>> hits = GetTargetsHit(actors.targets->Targets(), crossing);
    const GoalType type = CheckGoalType(hits);
    match->SetScenarioOutcome(ScenarioOutcomes::Goal);
    match->HandleGoalScored(hits);
    UpdateView();
    actors.camera->OnGoalScored(type, SettingsModel::Instance().VibrationEnabled());
    actors.targets->OnGoalScored(hits);
    actors.fans->OnGoalScored();
    actors.goalkeeper->OnShotDecided(true);
    SetTrackShotParamsAfterGoal(crossing, type, type == GoalType::ExtraLifeTarget, Length(actors.ball->ConstantCurveForce()));
    PlaySound(&AudioClipBank::GoalScoreCrowdCheer);
}

void EventMatchController::OnBallOutOfBounds(Vector3) {
    if (match->ScenarioOutcome() != ScenarioOutcomes::NotDecided)
        return;
    match->SetScenarioOutcome(ScenarioOutcomes::BallOutOfBounds);
    actors.goalkeeper->OnShotDecided(false);
}

void EventMatchController::OnBallHitPost() { PlaySound(&AudioClipBank::PostHit); }

void EventMatchController::OnBallHitGoalkeeper() {
    match->SetGoalkeeperTouchedTheBall(true);
    actors.goalkeeper->OnShotDecided(false);
}

void EventMatchController::OnBallHitWall() { actors.camera->BallHitTheWallHandler(); }

void EventMatchController::OnIntroFinished() {
    match->SetMatchStatus(MatchStatus::Playing);
    IntroFinished();
}

void EventMatchController::UpdateMatchUI(MatchModelEvents::Info) { UpdateView(); }

void EventMatchController::OnMatchFinishedReceived(MatchModelEvents::Info, std::int64_t, Ptr<MatchPackInfo>, int) {
    Time::SetScale(1);
    StopStopwatch(MatchMode::Single);
    SceneManagerTX::OpenMainScene();
}
