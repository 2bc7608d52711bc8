#include "events/EventMatchModel.h"

#include "match/targets/TargetRenderer.h"
#include "platform/base/Exception.h"
#include "platform/base/Guid.h"
#include "squad/cards/Player.h"

void EventMatchModel::SetUp(::MatchMode mode, std::string event, int stage, const ::MatchSettings& settings,
                            FreeKickLevelInfo level) {
    if (!level.goalkeeper)
        throw InvalidOperationException("The level has no goalkeeper.");
    matchSettings = settings;
    levelInfo = std::move(level);
    eventId = std::move(event);
    stageId = stage;
    myBall = MakePtr<BallInfo>(levelInfo.ball.ball);
    currentGoalkeeper = MakePtr<Player>(MakePtr<PlayerMessage>(levelInfo.goalkeeper->goalkeeper));
    currentShooter = MakePtr<Player>(MakePtr<PlayerMessage>(levelInfo.shooter));
    matchMode = ModeOfScene = mode;
    matchId = NewGuid();
    hasMatchStarted = true;
}

void EventMatchModel::ForgetPlayers() {
    currentShooter = nullptr;
    currentGoalkeeper = nullptr;
}

void EventMatchModel::StartScenario() {
    shotId = NewGuid();
    targetDefinitions.clear();
    for (const MovingTarget& circle : levelInfo.movingTargets.value_or(std::vector<MovingTarget>()))
        targetDefinitions.emplace_back(circle.id, TargetPosition::CircleTargetWithoutPoints, circle, std::nullopt, 0, false);
    scenarioOutcome = ScenarioOutcomes::NotDecided;
    goalType = FreeKickGoalType::Miss;
    goalkeeperTouchedTheBall = false;
}

FreeKickGoalType EventMatchModel::CalculateGoalTypeFromTargetsHit(const std::vector<Ref<TargetRenderer>>& targetsHit) {
    int highest = 0;
    for (const Ref<TargetRenderer>& target : targetsHit)
        highest = std::max(highest, int(target->MeshType));
    switch (CircleTargetMeshType(highest)) {
    case CircleTargetMeshType::TargetRed: return FreeKickGoalType::RedTarget;
    case CircleTargetMeshType::TargetBlue: return FreeKickGoalType::BlueTarget;
    case CircleTargetMeshType::TargetGreen: return FreeKickGoalType::GreenTarget;
    default: return FreeKickGoalType::Goal;
    }
}

void EventMatchModel::HandleGoalScored(const std::vector<Ref<TargetRenderer>>& targetsHit) {
    goalType = CalculateGoalTypeFromTargetsHit(targetsHit);
}

float EventMatchModel::DelayForNextScenario() const {
    return LerpUnclamped(matchSettings.delayAfterShotWorst, matchSettings.delayAfterShotBest,
                         currentShooter->GetStatNormalizedValue(StatType::ShootFrequency));
}

float EventMatchModel::GoalkeeperStrength() const {
    return Lerp(matchSettings.goalkeeperStrengthWorst, matchSettings.goalkeeperStrengthBest,
                currentGoalkeeper->GetStatNormalizedValue(StatType::Strength));
}

const std::vector<SpecialTargetInfo>& EventMatchModel::SpecialTargets() const {
    static const std::vector<SpecialTargetInfo> None;
    return None;
}
