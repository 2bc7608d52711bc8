#include "settings/game/SimulationSettings.h"

DESCRIBE(SimulationSettings) {
    type.Base<DataAsset>()
        FIELDS(SimulationSettings, DragTimeToShotPowerCurve, DelayAfterShotToFinishScenarioForTutorial,
               CameraSpeedCoeff, CameraRotationCoeff, CameraMovementSpeed, CameraRotationSpeed, CameraFollowDuration,
               CameraMaxHeight, CameraIntroDuration, ShakeDecreaseCoeff, ShakePower, ShakeDurationForGoal,
               ShakeDurationForPost, ShakeDurationForBar, ShakeDurationForCorner, ShakeDurationForTarget,
               PostTargetsAreaWidth, CornerTargetAreaWidth, TopBarTargetAreaHeight, PointsForBlueTarget,
               PointsForRedTarget, BigTargetToHitHeight, StartFromStageNumber, DebugModeEnabled, ShootFromDebugPosition,
               DebugShootingPosition, ForceEnableGoalkeeper, GoalkeeperDifficulty, ForceEnableWall, DebugShotPower,
               DebugCurvePower, TargetSizeMultiplier);
}
