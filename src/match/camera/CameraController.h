#pragma once

#include "core/delegates/NDelegate.h"
#include "engine/components/BehaviourProxy.h"
#include "platform/render/MeshRenderer.h"
#include "records/match/MatchEnumerations.h"

// Flies the match's camera: to the ball at the start, behind the ball, after it when it is shot; and shakes it.
//
// Belongs on the object of the main camera, which the scene leaves unturned. The flare's anchor is a child of it and is put
// into the picture's upper right corner.
class CameraController : public Kavrin::Util::EngineLib::BehaviourProxyEventDispatcher {
    REFLECTED(CameraController);

public:
    static constexpr float CameraHeight = 1.4f;
    static constexpr float CameraDistanceFromTheBall = 3.5f;

    // The camera has come to the ball.
    Kavrin::Util::BaseLib::NDelegate<> OnIntroFinished;

    void TickStart();
    void OnScenarioStarted(const Vector3& newBallPosition);
    // From where the first shot has put it, also while the game stands still.
    void StartIntro();
    void TickUpdate(const Vector3& ballPosition);
    void OnBallShot(float ballDistanceToGoal);
    // It stays where it is, and only looks after the ball.
    void BallHitTheWallHandler();
    void OnGoalScored(GoalType goalType, bool vibrationEnabled);
    void OnScenarioFinished() { shouldFollowTheBall = shouldLookAfterTheBall = false; }

    // A way round the pitch and upwards, for introductions that take longer.
    Routine AnimateCameraGoingUp(float duration);

protected:
    // Steps back from the ball; then the way there, at whose end the intro is finished.
    void PlaceForIntro();
    Routine FlyToBall();

    // Angles in degrees.
    Vector3 introStartRotation;
    Vector3 introEndRotation;
    Vector3 introStartPoint;
    Vector3 introEndPoint;

private:
    void SetPosition(const Vector3& value);
    void LookAt(const Vector3& target);
    void SetFlarePosition();
    float FlareAlpha() const;
    void SetFlareAlpha(float value);
    Routine AnimateIntro();
    float HalfWidthOfPicture() const; // one metre before it
    float YawTo(const Vector3& place) const; // degrees
    struct GoalView {
        float yaw = 0; // to its middle
        float room = 0; // how far one may look to its sides with both posts in the picture; below zero they don't fit
    };
    GoalView ViewOfGoal() const;
    Vector3 KeepAwayFromGoal(const Vector3& next) const;
    void FollowTheBall(const Vector3& ballPosition);
    void LookAfterTheBall(const Vector3& ballPosition);
    // A ball that has bounced off to a side, or has gone by the goal, is kept in the picture together with the goal.
    bool HasLeftItsWay(const Vector3& ballPosition);
    void AimStepBack(const Vector3& ballPosition);
    void StepBack(const Vector3& ballPosition);
    void RevertStepBackFromLastFrame();
    void UpdateFlare(float percent);
    void ShakeTheCamera();
    void RevertCameraShakeFromLastFrame();

    Ref<SceneObject> flareAnchor;
    Ref<MeshRenderer> flareRenderer; // its material has a "_TintColor"

    bool shouldFollowTheBall = false;
    bool shouldLookAfterTheBall = false;
    // A value that comes to its aim without a jerk.
    struct Glide {
        float value = 0;
        float speed = 0;
        float aim = 0;

        void Tick(float seconds);
    };
    bool isBallShot = false;
    bool isGoalScored = false;
    bool hasBallLeftItsWay = false;
    Vector3 lastBallPosition;
    Vector3 lastBallMove;
    Glide stepBack; // metres
    Glide turnAside; // degrees
    Vector3 placeBeforeStep;
    Quaternion rotationBeforeStep;
    bool isSteppedBack = false;

    float ballTrackingPassedTime = 0;
    float ballInitialDistanceToGoal = 0;
    float currentSpeed = 0;
    float shakeDuration = 0;
    Vector3 originalPos;
    Vector3 randomPointInsideBox; // how far the last shake has moved it
    bool shouldAnimateFlare = false;
};
