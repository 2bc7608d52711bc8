#pragma once

#include "match/ball/BallController.h"
#include "match/camera/CameraController.h"
#include "match/keeper/GoalkeeperController.h"
#include "match/level/LevelController.h"
#include "match/stadium/ArenaLight.h"
#include "match/stadium/FansController.h"
#include "match/targets/TargetController.h"

class MatchControllerManager;

// The actors of the battle scene, and what the controllers of all modes do with them alike.
struct MatchActors {
    MatchActors() = default;
    explicit MatchActors(const MatchControllerManager& scene);

    // Every frame. Without playing nobody can shoot.
    void Tick(bool isPlaying, ScenarioOutcomes outcome, BallType ballType) const;
    // A shot begins.
    void StartScenario(const WallPlayers& wall, const Vector3& spot, const BallInfo& matchBall, bool hasWall,
                       bool hasGoalkeeper, int shotNumber, const std::vector<TargetDefinition>& definitions,
                       const std::optional<Vector3>& goalkeeperPlace = {}) const;
    void FinishScenario(ScenarioOutcomes outcome) const;

    // With a stat from 0 to 1.
    void Kick(const InputController::InputData& swipe, const MatchSettings& settings, float shootPower) const;
    void Curve(InputController::InputData& swipe, const MatchSettings& settings, float curvePower) const;

    Ref<LevelController> level;
    Ref<InputController> input;
    Ref<BallController> ball;
    Ref<CameraController> camera;
    // None where the mode does without.
    Ref<TargetController> targets;
    Ref<GoalkeeperController> goalkeeper;
    Ref<FansController> fans;
    Ref<Arenas> arenas; // none where the light stays the same
};
