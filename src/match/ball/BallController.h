#pragma once

#include "core/delegates/NDelegate.h"
#include "match/ball/BallTrailRenderer.h"
#include "match/input/InputController.h"
#include "platform/physics/RigidBody.h"

// The ball. It flies as physics make it, and tells where it went; what that is worth others decide.
class BallController final : public Component {
    REFLECTED(BallController);

public:
    static constexpr float BallRadius = 0.11f;
    static constexpr float CoeffToCancelOutFixedTimestepEffect = 0.04f; // from the force of a shot to its impulse

    template <class... T>
    using Event = Kavrin::Util::BaseLib::NDelegate<T...>;

    Event<> OnBallShot;
    // The next two come in every frame until the outcome is set; the first one counts.
    Event<Vector3> OnGoalScored; // where it crossed the line
    Event<Vector3> OnOutOfBounds;
    Event<> OnPostHit;
    Event<> OnHitGoalkeeper;
    Event<> OnWallHit;
    Event<> OnCurveTargetHit;

    void TickStart(BallType ballType, float goalkeeperStrength);
    void TickUpdate(ScenarioOutcomes scenarioOutcome, BallType ballType);

    // Arms the shot, which comes with the next tick. Nothing while the ball is in the air.
    void CalculateKickParameters(const InputController::InputData& inputData, float shotPower);
    // Adds spin while the ball is in the air. Movement upwards is taken out of the data.
    void CalculateCurveParameters(InputController::InputData& inputData, float curvePower);

    void OnScenarioStarted(const Vector3& newBallPosition);
    void OnScenarioFinished();
    void Reset();
    // Until the next scenario nobody is invited to shoot, and unless the goalkeeper holds it, it lies on the grass.
    void StandStill();

    // The goalkeeper has touched it since the kick.
    bool IsSaved() const { return isSaved; }
    // It goes with his hands, which are here, until the next reset.
    void Carry(const Vector3& hands);
    bool IsCarried() const { return isCarried; }
    // What is seen of it meets the hand that has parried it, in every frame from then on; its body has turned back before.
    void MeetHand(const Vector3& hand);
    Vector3 SeenPlace() const;
    // From the arm that it touches to the hand. The goalkeeper's arms reach farther than what is drawn of them.
    static constexpr float SecondsToHand = 0.05f;

    // Spin, gathered since the kick: what it adds to the velocity in a second.
    const Vector3& ConstantCurveForce() const { return constantCurveForce; }
    void SetConstantCurveForce(const Vector3& value) { constantCurveForce = value; }
    void ResetCurveForce() { constantCurveForce = {}; }

    // From the kick to the next reset.
    bool IsBallInAir() const { return isBallInAir; }
    Vector3 Velocity() const { return rigidBody->Velocity(); }
    // The turn from straight ahead to the middle of the goal, in degrees.
    float BallToGoalEulerAngle() const;

protected:
    void HandleStart() override;
    void HandleCollisionEnter(Collider& other) override;
    void HandleTriggerEnter(Collider& other) override;

private:
    void SetPosition(const Vector3& position);
    void KickBall(BallType ballType);
    void CheckForGoalAndOut();
    void FallFaster();
    void UpdateShadow();
    Vector3 TurnToGoal(const Vector3& direction) const;

    Ref<RigidBody> rigidBody;
    Ref<MeshRenderer> meshRenderer;
    Ref<Transform> ballUi; // the marker on the ground
    Ref<MeshRenderer> shadow;
    std::vector<Ref<BallTrailRenderer>> ballTrails;

    Vector3 constantCurveForce;
    Vector3 shotForce;
    bool shouldShootTheBall = false;
    bool isBallInAir = false;
    bool isFlightOver = false; // it has touched something, or the net holds it
    bool isSaved = false;
    bool isCarried = false;
    bool wasCarried = false; // at the end of the last shot
    Vector3 previousFrameBallPosition;
    float goalkeeperStrength = 0;
    double timeOfSave = 0;
    float secondsSinceSave = 0; // that is shown
    float carrySpeed = 0;
};
