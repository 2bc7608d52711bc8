#include "match/controllers/BaseMatchController.h"

#include "analytics/tracking/TXAnalytics.h"
#include "engine/audio/AudioClipBank.h"
#include "engine/audio/SoundManager.h"
#include "engine/device/StoreData.h"
#include "engine/frame/MainThreadInvoker.h"
#include "engine/frame/NEngineEvents.h"
#include "events/tutorial/TutorialMatchModel.h"
#include "platform/base/Clock.h"
#include "squad/cards/Player.h"

using namespace Kavrin::Util::EngineLib;
using Kavrin::Audio::AudioClipBank;
using Kavrin::Audio::SoundManager;

DESCRIBE(BaseMatchController) { type.Base<BehaviourProxyEventDispatcher>(); }

void BaseMatchController::HandleStart() {
    SafeSubscribe(NEngineEvents::ApplicationEnteredBackground(),
                  Bind<&BaseMatchController::OnApplicationEnteredBackground>(this));
}

void BaseMatchController::HandleDestroy() {
    BehaviourProxyEventDispatcher::HandleDestroy();
    applicationEnteredBackground = false;
}

void BaseMatchController::PlaySound(Ref<Sound> AudioClipBank::*clip) {
    SoundManager::Instance().Play((*AudioClipBank::I()).*clip, 1);
}

void BaseMatchController::PlayCrowdLoop() {
    SoundManager::Instance().PlayBackgroundMusicLoop(AudioClipBank::I()->CrowdLoop, 0.5f);
}

std::vector<Ref<TargetRenderer>> BaseMatchController::GetTargetsHit(
    const std::vector<Ref<TargetRenderer>>& listOfTargets, const Vector3& ballPosition) const {
    const auto isInside = [&ballPosition](const TargetRenderer::TransformInformation& shape) {
        if (shape.collisionShape == TargetRenderer::CollisionShape::Circle)
            return Distance(ballPosition, shape.position) < shape.width * 0.5f;
        return std::fabs(ballPosition.x - shape.position.x) < shape.width * 0.5f &&
               std::fabs(ballPosition.y - shape.position.y) < shape.height * 0.5f;
    };
    std::vector<Ref<TargetRenderer>> targetsHit;
    for (const Ref<TargetRenderer>& target : listOfTargets)
        if (target->GetSceneObject().IsActiveInHierarchy() && isInside(target->TransformInfo())) {
            target->IsHit = true;
            targetsHit.push_back(target);
        }
    return targetsHit;
}

GoalType BaseMatchController::CheckGoalType(const std::vector<Ref<TargetRenderer>>& targetsHit) const {
    if (targetsHit.empty())
        return GoalType::Regular;
    switch (targetsHit.front()->TargetType()) {
    case TargetPosition::PostLeft: return GoalType::LeftPost;
    case TargetPosition::CornerLeft: return GoalType::LeftCorner;
    case TargetPosition::Top: return GoalType::TopBar;
    case TargetPosition::CornerRight: return GoalType::RightCorner;
    case TargetPosition::PostRight: return GoalType::RightPost;
    case TargetPosition::CircleTargetWithPoints:
    case TargetPosition::TutorialCircleTarget:
    case TargetPosition::CircleTargetWithoutPoints: return GoalType::CircleTarget;
    case TargetPosition::ExtraLife: return GoalType::ExtraLifeTarget;
    case TargetPosition::BigTargetTop: return GoalType::BigTargetTop;
    case TargetPosition::BigTargetBottom: return GoalType::BigTargetBottom;
    }
    return GoalType::Regular;
}

void BaseMatchController::TrackShot(const IMatchModel& matchModel, bool isTutorial) {
    const Ptr<Player> shooter = matchModel.CurrentShooter();
    const Ptr<Player> goalkeeper = matchModel.CurrentGoalkeeper();

    TXAnalytics::TrackShotParams& shot = TrackShotParamsObject;
    shot.level = matchModel.ShotNumber();
    shot.score = matchModel.Score();
    shot.platform_id = StoreData::Instance().PlatformId;
    shot.mode = matchModel.MatchModeString();
    shot.session_id = TXAnalytics::SessionId;
    shot.shooterId = shooter->Id();
    shot.shooterLevel = shooter->Level();
    shot.goalkeeperId = goalkeeper ? goalkeeper->Id() : -1;
    shot.arenaId = matchModel.ArenaId();
    shot.wall = matchModel.ShouldWallBeActive();
    shot.goalkeeper = matchModel.ShouldGoalkeeperBeActive();
    shot.target_streak_length = matchModel.ComboLength();
    shot.shot_id = matchModel.ShotId();
    shot.matchId = matchModel.MatchId();

    if (isTutorial)
        TXAnalytics::TrackShotTutorial(shot, TutorialMatchModel::Instance().ShotTutorialStageNumber());
    else
        TXAnalytics::TrackShot(shot);
}

void BaseMatchController::SetTrackShotParamsAfterGoal(const Vector3& ballPositionWhereGoalWasScorred, GoalType goalType,
                                                      bool wasExtraLifeEarned, double curveMagnitude) {
    TXAnalytics::TrackShotParams& shot = TrackShotParamsObject;
    shot.goal = true;
    shot.goal_x = ballPositionWhereGoalWasScorred.x;
    shot.goal_y = ballPositionWhereGoalWasScorred.y;
    shot.crossbar = goalType == GoalType::TopBar;
    shot.left_post = goalType == GoalType::LeftPost || goalType == GoalType::LeftCorner;
    shot.right_post = goalType == GoalType::RightPost || goalType == GoalType::RightCorner;
    shot.extra_life_earned = wasExtraLifeEarned;
    shot.target_hit = ToInvariantText(goalType);
    shot.extra_life_offered = false;
    shot.swipe_intensity = curveMagnitude;
}

void BaseMatchController::StartStopwatch() {
    const auto stopwatch = std::make_shared<std::optional<double>>();
    matchDurationSw = stopwatch;
    MainThreadInvoker::InvokeAfterFrames(2, [stopwatch] { *stopwatch = Clock::SinceStart(); });
}

void BaseMatchController::StopStopwatch(MatchMode mode) {
    const auto stopwatch = std::exchange(matchDurationSw, nullptr);
    if (!stopwatch)
        return;
    const double seconds = *stopwatch ? Clock::SinceStart() - **stopwatch : 0;
    TXAnalytics::MatchDuration(ToInvariantText(mode), float(seconds * 1000), applicationEnteredBackground);
}
