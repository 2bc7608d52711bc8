#pragma once

#include "engine/singletons/SingletonDataAsset.h"
#include "platform/math/AnimationCurve.h"
#include "platform/math/Vector3.h"

// How the match feels. Everything here comes from assets/DataAssetSingletons/SimulationSettings.data.
class SimulationSettings final : public Kavrin::Util::Singleton::SingletonDataAssetResources<SimulationSettings> {
    REFLECTED(SimulationSettings);

public:
    AnimationCurve DragTimeToShotPowerCurve; // seconds of the swipe to the height of the shot
    float DelayAfterShotToFinishScenarioForTutorial = 0;

    AnimationCurve CameraSpeedCoeff;
    AnimationCurve CameraRotationCoeff;
    float CameraMovementSpeed = 0;
    float CameraRotationSpeed = 0;
    float CameraFollowDuration = 0;
    float CameraMaxHeight = 0;
    float CameraIntroDuration = 0;

    float ShakeDecreaseCoeff = 0;
    float ShakePower = 0;
    float ShakeDurationForGoal = 0;
    float ShakeDurationForPost = 0;
    float ShakeDurationForBar = 0;
    float ShakeDurationForCorner = 0;
    float ShakeDurationForTarget = 0;

    float PostTargetsAreaWidth = 0;
    float CornerTargetAreaWidth = 0;
    float TopBarTargetAreaHeight = 0;
    int PointsForBlueTarget = 0;
    int PointsForRedTarget = 0;
    float BigTargetToHitHeight = 0;

    // For those who balance the game.
    int StartFromStageNumber = 0;
    bool DebugModeEnabled = false;
    bool ShootFromDebugPosition = false;
    Vector3 DebugShootingPosition;
    bool ForceEnableGoalkeeper = false;
    float GoalkeeperDifficulty = 0;
    bool ForceEnableWall = false;
    int DebugShotPower = 0; // of the shooter in the tutorial, as a stat
    int DebugCurvePower = 0;
    float TargetSizeMultiplier = 0;
};
