#include "match/controllers/ShotController.h"

#include "engine/audio/AudioClipBank.h"
#include "online/models/SettingsModel.h"
#include "platform/scene/Time.h"
#include "squad/cards/Player.h"

using Kavrin::Audio::AudioClipBank;

static constexpr float CelebrationSeconds = 0.7f;

DESCRIBE(ShotController) { type.Base<BaseMatchController>(); }

void ShotController::Begin(const MatchActors& matchActors, IMatchModel& model, const std::vector<PostTarget>& postTargets,
                           bool hasCircles) {
    match = &model;
    actors = matchActors;
    if (actors.goalkeeper)
        actors.goalkeeper->TickStart(model.CurrentGoalkeeper(), model.MatchSettings());
    actors.ball->TickStart(model.MyBall()->typeId, model.GoalkeeperStrength());
    actors.camera->TickStart();
    if (actors.targets) {
        actors.targets->TickStart(postTargets);
        actors.targets->OnMatchStart(!postTargets.empty(), hasCircles);
    }
    actors.fans->TickStart();
    if (actors.arenas)
        actors.arenas->Enter(model.ArenaOfLight());

    actors.input->OnSwipeBegan += Bind<&ShotController::CountSwipe>(this);
    actors.input->OnInputReadyForKick += Bind<&ShotController::CalculateKickParameters>(this);
    actors.input->OnInputReadyForCurve += Bind<&ShotController::CalculateCurveParameters>(this);
    actors.ball->OnGoalScored += Bind<&ShotController::OnGoalScored>(this);
    actors.ball->OnBallShot += Bind<&ShotController::OnBallShot>(this);
    actors.ball->OnOutOfBounds += Bind<&ShotController::OnBallOutOfBounds>(this);
    actors.ball->OnPostHit += Bind<&ShotController::OnBallHitPost>(this);
    actors.ball->OnHitGoalkeeper += Bind<&ShotController::OnBallHitGoalkeeper>(this);
    actors.ball->OnWallHit += Bind<&ShotController::OnBallHitWall>(this);
    actors.camera->OnIntroFinished += Bind<&ShotController::OnIntroFinished>(this);
}

// The actors go together with this. A lost connection may end the scene while it stands still.
void ShotController::Obliterate() {
    Time::SetScale(1);
    UnsubscribeAll();
    StopAllRoutines();
}

void ShotController::TickUpdate() {
    if (match && match->HasMatchStarted())
        actors.Tick(CanShoot(), match->ScenarioOutcome(), match->MyBall()->typeId);
}

// --- From shot to shot ---

void ShotController::StartMatch() {
    match->SetMatchStatus(MatchStatus::Intro);
    StartNextScenario();
    StartIntro();
    PlayCrowdLoop();
}

void ShotController::StartNextScenario() {
    TrackShotParamsObject = {};
    Time::SetScale(1);
    match->StartScenario();
    actors.ball->Reset();
    SetUpShot();
    // One that rolled in as the shot ended has its word now.
    constexpr float SecondsToRead = 0.3f;
    if (actors.targets && Time::Now() - timeOfGoal < SecondsToRead)
        actors.targets->ShowWordAgain(CelebrationSeconds);
    UpdateView();
    StartRoutine(BlowWhistle());
}

// Not into the cheer, and not after a ball that flies already.
Routine ShotController::BlowWhistle() {
    constexpr float LoudCheerSeconds = 1.6f;
    while (Time::Now() - timeOfCheer < LoudCheerSeconds)
        co_yield nullptr;
    if (!actors.ball->IsBallInAir())
        PlaySound(&AudioClipBank::Whistle);
}

Routine ShotController::FinishScenarioAfterDelay(float delay) {
    co_yield WaitForSeconds(delay);
    while (HasTimeToCheer() && match->HasMatchStarted() && match->ScenarioOutcome() == ScenarioOutcomes::Goal &&
           Time::Now() - timeOfGoal < CelebrationSeconds)
        co_yield nullptr;
    if (!match->HasMatchStarted())
        co_return;
    if (match->ScenarioOutcome() == ScenarioOutcomes::NotDecided)
        match->SetScenarioOutcome(match->GoalkeeperTouchedTheBall() ? ScenarioOutcomes::SavedByGoalkeeper : ScenarioOutcomes::Missed);
    FinishScenario(match->ScenarioOutcome());
}

void ShotController::FinishScenario(ScenarioOutcomes outcome) {
    actors.FinishScenario(outcome);
    ShotFinished(outcome);
    UpdateView();
}

void ShotController::StandStill() {
    Time::SetScale(0.00001f);
    actors.ball->StandStill();
    if (actors.targets)
        actors.targets->RemoveCircleTargets();
}

// --- The shot ---

void ShotController::CalculateKickParameters(InputController::InputData& swipe) {
    actors.Kick(swipe, match->MatchSettings(), match->CurrentShooter()->GetStatNormalizedValue(StatType::ShootPower));
    TrackShotParamsObject.flick_dx = swipe.DeltaPosition.x;
    TrackShotParamsObject.flick_dy = swipe.DeltaPosition.y;
    TrackShotParamsObject.flick_time = swipe.DeltaTime;
}

void ShotController::CalculateCurveParameters(InputController::InputData& swipe) {
    actors.Curve(swipe, match->MatchSettings(), match->CurrentShooter()->GetStatNormalizedValue(StatType::CurvePower));
}

void ShotController::OnBallShot() {
    const float delay = match->DelayForNextScenario();
    ShotBegan(delay);
    const Vector3 place = actors.ball->GetTransform().Position();
    actors.level->OnBallShot();
    if (actors.targets)
        actors.targets->OnBallShot();
    actors.camera->OnBallShot(std::fabs(place.z));
    if (actors.goalkeeper)
        actors.goalkeeper->OnBallShot(place);
    endOfShot = StartRoutine(FinishScenarioAfterDelay(delay));
    PlaySound(&AudioClipBank::BallShot);
}

void ShotController::OnGoalScored(Vector3 crossing) {
    if (!match->HasMatchStarted())
        return; // it has ended while this ball flew
    const std::vector<Ref<TargetRenderer>> hits = GetTargetsHit(Targets(), crossing);
    const GoalType type = CheckGoalType(hits);
    match->SetScenarioOutcome(ScenarioOutcomes::Goal);
    timeOfGoal = Time::Now();
    const bool isCheered = GoalScored(type, hits);
    actors.camera->OnGoalScored(type, SettingsModel::Instance().VibrationEnabled());
    if (actors.targets)
        actors.targets->OnGoalScored(hits);
    actors.fans->OnGoalScored();
    if (actors.goalkeeper)
        actors.goalkeeper->OnShotDecided(true);
    SetTrackShotParamsAfterGoal(crossing, type, type == GoalType::ExtraLifeTarget, Length(actors.ball->ConstantCurveForce()));
    if (isCheered) {
        timeOfCheer = Time::Now();
        PlaySound(&AudioClipBank::GoalScoreCrowdCheer);
    }
}

void ShotController::OnBallOutOfBounds(Vector3 place) {
    if (!match->HasMatchStarted() || match->ScenarioOutcome() != ScenarioOutcomes::NotDecided)
        return;
    match->SetScenarioOutcome(ScenarioOutcomes::BallOutOfBounds);
    if (actors.goalkeeper)
        actors.goalkeeper->OnShotDecided(false);
    BallLost(place);
}

void ShotController::OnBallHitPost() { PlaySound(&AudioClipBank::PostHit); }

void ShotController::OnBallHitGoalkeeper() {
    match->SetGoalkeeperTouchedTheBall(true);
    actors.goalkeeper->OnShotDecided(false);
}

void ShotController::OnBallHitWall() { actors.camera->BallHitTheWallHandler(); }

void ShotController::OnIntroFinished() {
    if (!match->HasMatchStarted())
        return;
    if (match->GetMatchStatus() == MatchStatus::Intro) // not paused meanwhile
        match->SetMatchStatus(MatchStatus::Playing);
    IntroFinished();
}
