#include "match/pitch/PitchController.h"

#include "engine/audio/AudioClipBank.h"
#include "match/ball/BallPhysics.h"
#include "match/level/LevelControllerHelper.h"
#include "match/level/TXRandom.h"
#include "match/rules/MatchModelUtil.h"
#include "platform/assets/AssetStore.h"
#include "platform/math/Random.h"
#include "platform/scene/SceneObject.h"
#include "platform/scene/Time.h"
#include "settings/game/SimulationSettings.h"

#include <algorithm>

using Kavrin::Audio::AudioClipBank;

namespace {

// Goals in a row from here on are a streak.
constexpr int ShotsForComboStart = 2;
// So long the next ball waits after a goal, even if this one rolled in late.
constexpr double CelebrationSeconds = 1;

Ptr<Player> GoalkeeperWith(float stats) {
    const auto card = MakePtr<PlayerMessage>();
    card->playerInfo.levelInfo.stats = {
        {StatType::Reflex, stats}, {StatType::Reach, stats}, {StatType::Strength, stats}};
    return MakePtr<Player>(card);
}

} // namespace

DESCRIBE(PitchController) { type.Base<BaseMatchController>(); }

void PitchController::TakeOver(MatchMode mode, int seed) {
    TXRandom::Initialize(seed);
    MatchControllerManager::MatchMode = mode;
    MatchControllerManager::SetInitializer(mode, [](MatchControllerManager& scene) -> Ref<BaseMatchController> {
        const auto controller = scene.GetSceneObject().AddComponent<PitchController>();
        controller->Initialize(scene);
        return controller;
    });
}

void PitchController::Initialize(MatchControllerManager& scene) {
    settings = PitchSettings::I();
    actors = MatchActors(scene);

    keeperStats = settings->goalkeeperStats;
    actors.camera->TickStart();
    actors.targets->TickStart(settings->level.postTargets ? settings->level.postTargets->value : std::vector<PostTarget>());
    actors.fans->TickStart();
    actors.arenas->Enter(settings->level.id);

    actors.input->OnInputReadyForKick += Bind<&PitchController::CalculateKick>(this);
    actors.input->OnInputReadyForCurve += Bind<&PitchController::CalculateCurve>(this);
    actors.ball->OnBallShot += Bind<&PitchController::OnBallShot>(this);
    actors.ball->OnGoalScored += Bind<&PitchController::OnGoalScored>(this);
    actors.ball->OnOutOfBounds += Bind<&PitchController::OnOutOfBounds>(this);
    actors.ball->OnPostHit += Bind<&PitchController::OnPostHit>(this);
    actors.ball->OnHitGoalkeeper += Bind<&PitchController::OnGoalkeeperHit>(this);
    actors.ball->OnWallHit += Bind<&PitchController::OnWallHit>(this);
    actors.camera->OnIntroFinished += Bind<&PitchController::OnIntroFinished>(this);

    actors.targets->OnMatchStart(settings->level.postTargets.has_value(), settings->level.movingTarget.has_value());
    StartShot(NextZone());
    actors.camera->StartIntro();
    actors.targets->ShowPostIndicators();
    PlayCrowdLoop();
}

void PitchController::TickUpdate() { actors.Tick(isPlaying, shot.outcome, shot.ballType); }

void PitchController::Obliterate() { StopAllRoutines(); }

void PitchController::ReadSettings() {
    AssetStore& store = AssetStore::Get();
    store.Reload(*PitchSettings::I());
    store.Reload(*BallPhysics::I());
    store.Reload(*SimulationSettings::I());
    settings = PitchSettings::I();
    BallPhysics::I()->ApplyTo(*actors.ball->GetComponent<RigidBody>());
}

void PitchController::Deal(const Situation& situation) {
    ++deals;
    StopAllRoutines();
    ClearPitch();
    TXRandom::Initialize(situation.seed);
    Random::Shared() = Random(std::uint32_t(situation.seed));
    keeperStats = situation.goalkeeperStats;
    comboLength = 0;
    previousGoalType = GoalType::Regular;
    shot.number = situation.number - 1;
    step = situation.number;
    StartShot(situation.zone);
}

ZoneType PitchController::NextZone() const {
    const std::vector<ZoneType>& zones = settings->level.zones.value;
    return zones.at(std::size_t(zonesDone) % zones.size());
}

void PitchController::StartShot(ZoneType zone) {
    const LevelInfo& info = settings->level;
    // Each zone brings another ball.
    constexpr int BallTypes = int(BallType::Student) + 1;
    shot = {.number = shot.number + 1, .zone = zone, .ballType = BallType(zonesDone % BallTypes)};
    Time::SetScale(1);
    actors.ball->Reset();

    shot.spot = MatchModelUtil::ChooseBallPosition(shot.zone, info);
    const WallPlayers wall = LevelControllerHelper::GenerateWallPlayers(
        shot.spot, step, info.wall.shootNumberWhenMinIsShown, info.wall.shootNumberWhenMaxIsReached,
        info.wall.minCoverage, info.wall.maxCovarage, info.wall.heightOffset);
    const bool hasWall = step >= info.wall.shootNumberWhenMinIsShown;
    shot.wallPlayers = hasWall ? int(wall.players.size()) : 0;
    const bool hasGoalkeeper = step >= info.goalkeeperProgression.shootNumberWhenItIsShown;

    actors.ball->TickStart(shot.ballType, Between(settings->match.goalkeeperStrengthWorst,
                                           settings->match.goalkeeperStrengthBest, keeperStats));
    actors.goalkeeper->TickStart(GoalkeeperWith(keeperStats), settings->match);

    const std::vector<PostTarget> postTargets = info.postTargets ? info.postTargets->value : std::vector<PostTarget>();
    std::vector<MovingTarget> circles;
    if (info.movingTarget && step >= info.movingTarget->shootNumberWhenMinIsShown)
        circles.push_back(*info.movingTarget);
    definitions = MatchModelUtil::CalculateTargetPoints(
        postTargets, circles, goals, comboLength, ShotsForComboStart, previousGoalType, false,
        settings->match.maxShotsForStreak, settings->match.bonusPointsPerStreak);
    actors.StartScenario(wall, shot.spot, {}, hasWall, hasGoalkeeper, step, definitions);
    PlaySound(&AudioClipBank::Whistle);
}

void PitchController::CalculateKick(InputController::InputData& data) {
    actors.Kick(data, settings->match, Player::GetStatNormalizedValue(settings->shooterStats));
}

void PitchController::CalculateCurve(InputController::InputData& data) {
    actors.Curve(data, settings->match, Player::GetStatNormalizedValue(settings->shooterStats));
}

void PitchController::OnBallShot() {
    actors.level->OnBallShot();
    actors.camera->OnBallShot(std::fabs(shot.spot.z));
    actors.targets->OnBallShot();
    actors.goalkeeper->OnBallShot(actors.ball->GetTransform().Position());
    StartRoutine(FinishShotAfterDelay());
    PlaySound(&AudioClipBank::BallShot);
}

Routine PitchController::FinishShotAfterDelay() {
    co_yield WaitForSeconds(settings->match.delayAfterShotBest);
    while (shot.outcome == ScenarioOutcomes::Goal && Time::Now() - timeOfGoal < CelebrationSeconds)
        co_yield nullptr;
    FinishShot();
}

void PitchController::OnGoalScored(Vector3 crossing) {
    const std::vector<Ref<TargetRenderer>> hits = GetTargetsHit(actors.targets->Targets(), crossing);
    shot.outcome = ScenarioOutcomes::Goal;
    shot.crossing = crossing;
    shot.goalType = CheckGoalType(hits);
    shot.points = MatchModelUtil::GetPoints(shot.goalType, settings->match.baseGoalPoints, definitions);
    comboLength = MatchModelUtil::CalculateComboLength(shot.goalType, previousGoalType, comboLength);
    previousGoalType = shot.goalType;
    score += shot.points;
    ++goals;
    timeOfGoal = Time::Now();
    actors.camera->OnGoalScored(shot.goalType, false);
    actors.targets->OnGoalScored(hits);
    actors.fans->OnGoalScored();
    actors.goalkeeper->OnShotDecided(true);
    PlaySound(&AudioClipBank::GoalScoreCrowdCheer);
}

void PitchController::OnOutOfBounds(Vector3) {
    if (shot.outcome != ScenarioOutcomes::NotDecided)
        return;
    shot.outcome = ScenarioOutcomes::BallOutOfBounds;
    actors.goalkeeper->OnShotDecided(false);
}

void PitchController::OnGoalkeeperHit() {
    shot.hitGoalkeeper = true;
    actors.goalkeeper->OnShotDecided(false);
}

void PitchController::OnPostHit() {
    shot.hitPost = true;
    PlaySound(&AudioClipBank::PostHit);
}

void PitchController::OnWallHit() {
    shot.hitWall = true;
    actors.camera->BallHitTheWallHandler();
}

void PitchController::OnIntroFinished() {
    isPlaying = true;
    actors.targets->HidePostIndicators();
}

void PitchController::FinishShot() {
    if (shot.outcome == ScenarioOutcomes::NotDecided)
        shot.outcome = shot.hitGoalkeeper ? ScenarioOutcomes::SavedByGoalkeeper : ScenarioOutcomes::Missed;
    ClearPitch();
    GrowHarder(shot.outcome == ScenarioOutcomes::Goal);
    const int dealsBefore = deals;
    OnShotFinished.Dispatch(Shot(shot));
    if (deals == dealsBefore)
        StartShot(NextZone());
}

// With each goal; a miss gives a little back.
void PitchController::GrowHarder(bool isGoal) {
    const float change = settings->level.goalkeeperProgression.difficultyIncreaseSpeed;
    if (isGoal) {
        ++step;
        ++goalsInZone;
        keeperStats = std::min(keeperStats + change, 100.0f);
    } else {
        comboLength = 0;
        previousGoalType = GoalType::Regular;
        keeperStats = std::max(keeperStats - change, settings->goalkeeperStats);
    }
    ++shotsInZone;
    if (goalsInZone >= settings->goalsPerZone || shotsInZone >= settings->shotsPerZone) {
        ++zonesDone;
        goalsInZone = 0;
        shotsInZone = 0;
    }
}

void PitchController::ClearPitch() {
    actors.FinishScenario(shot.outcome);
}

// Where in a range a player with these stats stands.
float PitchController::Between(float worst, float best, float stats) {
    return worst + (best - worst) * Player::GetStatNormalizedValue(stats);
}
