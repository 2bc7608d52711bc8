#include "pvp/friends/AsyncChallengeMatchController.h"

#include "analytics/tracking/TXAnalytics.h"
#include "engine/audio/AudioClipBank.h"
#include "home/settings/SettingsModel.h"
#include "match/controllers/MatchControllerManager.h"
#include "match/hud/MatchUI.h"
#include "match/level/LevelControllerHelper.h"
#include "online/scenes/SceneManagerTX.h"
#include "platform/scene/Time.h"
#include "pvp/friends/AsyncChallengeMatchModel.h"
#include "pvp/friends/AsyncChallengeMatchUI.h"
#include "pvp/friends/AsyncEndGamePopup.h"
#include "squad/balls/BallsModel.h"
#include "squad/cards/Player.h"
#include "ui/navigation/BaseScreen.h"

using Kavrin::Audio::AudioClipBank;

DESCRIBE(AsyncChallengeMatchController) { type.Base<BaseMatchController>(); }

static constexpr float StandStill = 0.00001f; // while the server stores the result

void AsyncChallengeMatchController::Register() {
    MatchControllerManager::SetInitializer(MatchMode::AsyncChallenge, [](MatchControllerManager& scene) -> Ref<BaseMatchController> {
        const auto controller = scene.GetComponent<AsyncChallengeMatchController>();
        // Tools and tests open the scene without a match.
        if (!controller || !scene.UI() || !AsyncChallengeMatchModel::Instance().MatchInfo())
            return nullptr;
        controller->Initialize(scene);
        return controller;
    });
}

void AsyncChallengeMatchController::Initialize(MatchControllerManager& scene) {
    matchModel = &AsyncChallengeMatchModel::Instance();
    ui = scene.UI()->AsyncChallengeUI();
    actors = MatchActors(scene);

    actors.goalkeeper->TickStart(matchModel->CurrentGoalkeeper(), matchModel->MatchSettings());
    actors.ball->TickStart(matchModel->MyBall()->typeId, matchModel->GoalkeeperStrength());
    actors.camera->TickStart();
    const LevelInfo& level = matchModel->Level();
    actors.targets->TickStart(level.postTargets ? level.postTargets->value : std::vector<PostTarget>());
    actors.fans->TickStart();
    Subscribe();
    StartMatch();
    ui->Initialize(*matchModel, matchModel->HasOpponentScore, matchModel->MatchInfo()->OpponentScore);
    StartRoutine(StartCountdown());
}

void AsyncChallengeMatchController::Subscribe() {
    using Controller = AsyncChallengeMatchController;
    SafeSubscribe(MatchModelEvents::FinishMatchAsync, Bind<&Controller::OnMatchFinishedReceived>(this));
    SafeSubscribe(MatchModelEvents::OnMatchTimeIsUpReceived, Bind<&Controller::OnMatchTimeIsUpReceived>(this));
    actors.input->OnInputReadyForKick += Bind<&Controller::CalculateKickParameters>(this);
    actors.input->OnInputReadyForCurve += Bind<&Controller::CalculateCurveParameters>(this);
    actors.ball->OnGoalScored += Bind<&Controller::OnGoalScored>(this);
    actors.ball->OnBallShot += Bind<&Controller::OnBallShot>(this);
    actors.ball->OnOutOfBounds += Bind<&Controller::OnBallOutOfBounds>(this);
    actors.ball->OnPostHit += Bind<&Controller::OnBallHitPost>(this);
    actors.ball->OnHitGoalkeeper += Bind<&Controller::OnBallHitGoalkeeper>(this);
    actors.ball->OnWallHit += Bind<&Controller::OnBallHitWall>(this);
    actors.camera->OnIntroFinished += Bind<&Controller::OnIntroFinished>(this);
}

// The actors go together with this.
void AsyncChallengeMatchController::Obliterate() {
    UnsubscribeAll();
    StopAllRoutines();
}

// Nobody shoots any more once the result is on its way.
void AsyncChallengeMatchController::TickUpdate() {
    if (matchModel && matchModel->MatchInfo())
        actors.Tick(matchModel->GetMatchStatus() == MatchStatus::Playing && !matchModel->IsMatchFinished(),
                    matchModel->ScenarioOutcome(), matchModel->MyBall()->typeId);
}

void AsyncChallengeMatchController::StartMatch() {
    const LevelInfo& level = matchModel->Level();
    actors.targets->OnMatchStart(level.postTargets.has_value(), level.movingTarget.has_value());
    matchModel->SetMatchStatus(MatchStatus::Intro);
    StartNextScenario();
    actors.camera->StartIntro();
    actors.targets->ShowPostIndicators();
    PlayCrowdLoop();
}

// From the first frame on, during the flight to the ball, too.
Routine AsyncChallengeMatchController::StartCountdown() {
    for (;; co_yield nullptr) {
        if (!matchModel->MatchInfo() || matchModel->IsMatchFinished())
            co_return;
        matchModel->SetRemainingSecondsFloat(std::max(matchModel->RemainingSecondsFloat() - Time::Delta(), 0.0f));
        ui->UpdateTimer(matchModel->RemainingSeconds(), matchModel->MatchInfo()->MaxGameTime);
        if (matchModel->RemainingSecondsFloat() <= 0) {
            matchModel->OnMatchTimeIsUp();
            co_return;
        }
    }
}

// --- From shot to shot ---

void AsyncChallengeMatchController::StartNextScenario() {
    if (matchModel->RemainingSeconds() < 1)
        return FinishMatch();
    TXAnalytics::TrackShotParamsObject = {};
    Time::SetScale(1);
    matchModel->StartScenario();
    actors.ball->Reset();
    const Vector3 spot = matchModel->ChooseBallPosition();
    const Wall& rules = matchModel->Level().wall;
    const WallPlayers wall = LevelControllerHelper::GenerateWallPlayers(
        spot, matchModel->ShotNumber(), rules.shootNumberWhenMinIsShown, rules.shootNumberWhenMaxIsReached, rules.minCoverage,
        rules.maxCovarage, rules.heightOffset);
    actors.StartScenario(wall, spot, *matchModel->MyBall(), matchModel->ShouldWallBeActive(), matchModel->ShouldGoalkeeperBeActive(),
                         matchModel->ShotNumber(), matchModel->TargetDefinitions());
    ui->UpdateView(*matchModel);
    PlaySound(&AudioClipBank::Whistle);
}

Routine AsyncChallengeMatchController::FinishScenarioAfterDelay(float delay) {
    co_yield WaitForSeconds(delay);
    if (matchModel->ScenarioOutcome() == ScenarioOutcomes::NotDecided)
        matchModel->SetScenarioOutcome(matchModel->GoalkeeperTouchedTheBall() ? ScenarioOutcomes::SavedByGoalkeeper
                                                                              : ScenarioOutcomes::Missed);
    NotifyScenarioFinished(matchModel->ScenarioOutcome());
}

void AsyncChallengeMatchController::AddBallPoints(int points) {
    matchModel->AddPointsSpecial(points);
    ui->AddPointsSpecial(points, false, matchModel->Score());
}

void AsyncChallengeMatchController::NotifyScenarioFinished(ScenarioOutcomes outcome) {
    if (!matchModel->MatchInfo())
        return;
    AddBallPoints(BallsModel::CalculateBonusPointsAtEndOfScenario(*matchModel->MyBall(), outcome == ScenarioOutcomes::Goal));
    actors.FinishScenario(outcome);
    matchModel->FinishScenario();
    if (outcome != ScenarioOutcomes::Reset)
        TrackShot(*matchModel, false);
    if (matchModel->IsMatchFinished())
        Time::SetScale(StandStill);
    else
        StartNextScenario();
    ui->UpdateView(*matchModel);
}

void AsyncChallengeMatchController::FinishMatch() {
    matchModel->FinishMatch();
    Time::SetScale(StandStill);
    UpdateMatchUI();
}

void AsyncChallengeMatchController::UpdateMatchUI() { ui->UpdateView(*matchModel); }

// --- The shot ---

void AsyncChallengeMatchController::CalculateKickParameters(InputController::InputData& swipe) {
    actors.Kick(swipe, matchModel->MatchSettings(), matchModel->CurrentShooter()->GetStatNormalizedValue(StatType::ShootPower));
    TXAnalytics::TrackShotParams& shot = TXAnalytics::TrackShotParamsObject;
    shot.flick_dx = swipe.DeltaPosition.x;
    shot.flick_dy = swipe.DeltaPosition.y;
    shot.flick_time = swipe.DeltaTime;
}

void AsyncChallengeMatchController::CalculateCurveParameters(InputController::InputData& swipe) {
    actors.Curve(swipe, matchModel->MatchSettings(), matchModel->CurrentShooter()->GetStatNormalizedValue(StatType::CurvePower));
}

void AsyncChallengeMatchController::OnBallShot() {
    const float delay = matchModel->DelayForNextScenario();
    ui->StartRadialFillOnPlayerRenderer(delay);
    const Vector3 place = actors.ball->GetTransform().Position();
    actors.level->OnBallShot();
    actors.camera->OnBallShot(std::fabs(place.z));
    actors.goalkeeper->OnBallShot(place);
    endOfShot = StartRoutine(FinishScenarioAfterDelay(delay));
    PlaySound(&AudioClipBank::BallShot);
}

void AsyncChallengeMatchController::OnGoalScored(Vector3 crossing) {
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
    ui->AddPoints(matchModel->ShotScoreBase(), bonus, false, matchModel->Score());
    AddBallPoints(BallsModel::CalculateBonusPointsAfterGoal(*matchModel->MyBall(), goalType, matchModel->ShotScoreBase(), bonus,
                                                            matchModel->RemainingSeconds()));
    SetTrackShotParamsAfterGoal(crossing, goalType, goalType == GoalType::ExtraLifeTarget, Length(actors.ball->ConstantCurveForce()));
    PlaySound(&AudioClipBank::GoalScoreCrowdCheer);
}

void AsyncChallengeMatchController::OnBallOutOfBounds(Vector3) {
    if (matchModel->ScenarioOutcome() != ScenarioOutcomes::NotDecided)
        return;
    matchModel->SetScenarioOutcome(ScenarioOutcomes::BallOutOfBounds);
    actors.goalkeeper->OnShotDecided(false);
}

void AsyncChallengeMatchController::OnBallHitPost() {
    if (!std::exchange(matchModel->BallHitThePostThisScenario, true))
        AddBallPoints(BallsModel::CalculateBonusPointsAfterPostHit(*matchModel->MyBall()));
    PlaySound(&AudioClipBank::PostHit);
}

void AsyncChallengeMatchController::OnBallHitGoalkeeper() {
    matchModel->SetGoalkeeperTouchedTheBall(true);
    actors.goalkeeper->OnShotDecided(false);
}

void AsyncChallengeMatchController::OnBallHitWall() { actors.camera->BallHitTheWallHandler(); }

void AsyncChallengeMatchController::OnIntroFinished() {
    matchModel->SetMatchStatus(MatchStatus::Playing);
    actors.targets->HidePostIndicators();
    ui->UpdateView(*matchModel);
}

// --- The end ---

// A ball in the air is played out; the next scenario finds no time left.
void AsyncChallengeMatchController::OnMatchTimeIsUpReceived(MatchModelEvents::Info) {
    if (!actors.ball->IsBallInAir())
        FinishMatch();
}

void AsyncChallengeMatchController::OnMatchFinishedReceived(Ptr<Kavrin::Torvane::UserInfoExtended> opponent, Ptr<MatchStats> mine,
                                                            bool hasOpponentScore, Ptr<MatchStats> theirs) {
    constexpr int HomeScreen = 2;
    BaseScreen::AddActionForScreenStart([=] { AsyncEndGamePopup::Show(*opponent, *mine, hasOpponentScore, theirs); }, HomeScreen);
    Time::SetScale(1);
    Kavrin::Torvane::SceneManagerTX::OpenMainScene();
}
