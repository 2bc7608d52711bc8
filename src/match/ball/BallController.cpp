#include "match/ball/BallController.h"

#include "match/ball/BallPhysics.h"
#include "settings/game/SimulationSettings.h"
#include "platform/render/Screen.h"
#include "platform/scene/Layers.h"
#include "platform/scene/SceneObject.h"
#include "platform/scene/Time.h"
#include "settings/game/VisualSettings.h"

namespace {

// The ball is in when its centre crosses this plane, one radius before the line, between the posts and below the bar.
constexpr float GoalPlane = -BallController::BallRadius;
constexpr float GoalHalfWidth = 3.6f;
constexpr float GoalHeight = 2.6f;
constexpr float FieldHalfWidth = 40;
// Between his arms and his trunk the ball may touch the goalkeeper again and again: that is one save.
constexpr double SaveSeconds = 0.4;
// So fast a held ball follows the hands at least, in metres per second.
constexpr float CarrySpeed = 6;

} // namespace

DESCRIBE(BallController) {
    type.Base<Component>()
        PRIVATE_FIELDS(BallController, rigidBody, meshRenderer, ballUi, shadow, ballTrails);
}

void BallController::HandleStart() { BallPhysics::I()->ApplyTo(*rigidBody); }

void BallController::TickStart(BallType ballType, float strength) {
    goalkeeperStrength = strength;
    meshRenderer->SetSharedMaterial(VisualSettings::I()->BallMaterials.at(std::size_t(ballType)));
}

void BallController::TickUpdate(ScenarioOutcomes scenarioOutcome, BallType ballType) {
    if (std::exchange(shouldShootTheBall, false))
        KickBall(ballType);
    isFlightOver |= scenarioOutcome == ScenarioOutcomes::Goal;
    if (isFlightOver && isBallInAir)
        FallFaster();
    if (scenarioOutcome == ScenarioOutcomes::NotDecided && !isCarried) {
        rigidBody->SetVelocity(rigidBody->Velocity() + constantCurveForce * Time::Delta());
        CheckForGoalAndOut();
    }
    // The more it flies to a side, the faster it spins.
    rigidBody->SetAngularVelocity({0, rigidBody->AngularVelocity().y + rigidBody->Velocity().x, 0});
    previousFrameBallPosition = GetTransform().Position();
    UpdateShadow();
}

void BallController::CalculateKickParameters(const InputController::InputData& inputData, float shotPower) {
    if (isBallInAir)
        return;
    const float sideways = Normalized(inputData.DeltaPosition).x;
    const float lift = SimulationSettings::I()->DragTimeToShotPowerCurve.Evaluate(inputData.DeltaTime);
    const float distance = Length(GetTransform().Position());

    const Vector3 force = shotPower * Vector3{
        lift * sideways * (distance * 0.033333335f + 1.3333334f),
        lift * 0.9f * (0.0034f * shotPower * shotPower - 0.239f * shotPower + 5.303f),
        1.05f * distance};
    shotForce = TurnToGoal(force);
    shotForce.y = Clamp(shotForce.y, 0, shotPower * 35 / 27 + 111.666664f);
    shouldShootTheBall = true;
}

void BallController::KickBall(BallType ballType) {
    rigidBody->AddImpulse(shotForce * CoeffToCancelOutFixedTimestepEffect);
    isBallInAir = true;
    for (const Ref<BallTrailRenderer>& trail : ballTrails)
        trail->OnBallShot(ballType);
    OnBallShot.Dispatch();
}

void BallController::CalculateCurveParameters(InputController::InputData& inputData, float curvePower) {
    Vector2& movement = inputData.DeltaPositionFromLastFrame;
    if (!isBallInAir || std::fabs(movement.x) < movement.y)
        return;
    movement.y = std::min(movement.y, 0.0f);
    // The same way of the finger counts as much on every shape of screen.
    const float screenFactor = float(Screen::Height()) * 9 / (float(Screen::Width()) * 16);
    constantCurveForce += TurnToGoal({movement.x, movement.y * 0.5f, 0}) * curvePower * screenFactor;
}

void BallController::CheckForGoalAndOut() {
    const Vector3 position = GetTransform().Position();
    if (position.z > GoalPlane) {
        const Vector3 way = position - previousFrameBallPosition;
        // In a frame without a physics step it doesn't move.
        const Vector3 crossing = way.z == 0 ? position : position + way * ((GoalPlane - position.z) / way.z);
        if (crossing.x > -GoalHalfWidth && crossing.x < GoalHalfWidth && crossing.y < GoalHeight) {
            OnGoalScored.Dispatch({crossing.x, crossing.y, GoalPlane});
            for (const Ref<BallTrailRenderer>& trail : ballTrails)
                trail->OnGoalScored();
        } else {
            OnOutOfBounds.Dispatch(position);
        }
    }
    if (position.x < -FieldHalfWidth || position.x > FieldHalfWidth)
        OnOutOfBounds.Dispatch(position);
}

// Low gravity lets a shot sail; a ball that comes back from somebody would seem to float.
void BallController::FallFaster() {
    const BallPhysics& physics = *BallPhysics::I();
    if (!isCarried && GetTransform().Position().y > 1.2f * BallRadius)
        rigidBody->SetVelocity(rigidBody->Velocity() -
                               Vector3{0, (physics.gravityAfterTouch - physics.gravity) * Time::Delta(), 0});
}

void BallController::Carry(const Vector3& hands) {
    if (!std::exchange(isCarried, true)) {
        rigidBody->SetVelocity({});
        rigidBody->GetComponent<Collider>()->SetEnabled(false);
        for (const Ref<BallTrailRenderer>& trail : ballTrails)
            trail->OnGoalScored();
        carrySpeed = std::max(Distance(GetTransform().Position(), hands) / SecondsToHand, CarrySpeed);
    }
    GetTransform().SetPosition(MoveTowards(GetTransform().Position(), hands, carrySpeed * Time::Delta()));
}

void BallController::MeetHand(const Vector3& hand) {
    constexpr float SecondsBack = 0.25f;
    secondsSinceSave += Time::Delta();
    const float part = secondsSinceSave < SecondsToHand ? secondsSinceSave / SecondsToHand
                                                        : SmoothStep(1, 0, (secondsSinceSave - SecondsToHand) / SecondsBack);
    meshRenderer->GetTransform().SetPosition(Lerp(GetTransform().Position(), hand, part));
}

Vector3 BallController::SeenPlace() const { return meshRenderer->GetTransform().Position(); }

void BallController::UpdateShadow() {
    const Vector3 ball = GetTransform().Position();
    const float height = ball.y - BallRadius;
    Transform& place = shadow->GetTransform();
    place.SetPosition({ball.x + height, place.Position().y, ball.z + height});
    static const ShaderProperty Alpha("_Alpha");
    shadow->OwnMaterial()->SetFloat(Alpha, 1 - 0.5f * height);
}

void BallController::OnScenarioStarted(const Vector3& newBallPosition) {
    Reset();
    SetPosition(newBallPosition);
    ballUi->GetSceneObject().SetActive(true);
}

void BallController::OnScenarioFinished() {
    wasCarried = isCarried;
    Reset();
    for (const Ref<BallTrailRenderer>& trail : ballTrails)
        trail->OnScenarioFinished();
}

void BallController::Reset() {
    rigidBody->GetComponent<Collider>()->SetEnabled(true);
    rigidBody->SetVelocity({});
    rigidBody->SetAngularVelocity({});
    shotForce = {};
    constantCurveForce = {};
    isBallInAir = isFlightOver = isSaved = isCarried = false;
    timeOfSave = -SaveSeconds;
    secondsSinceSave = 0;
    meshRenderer->GetTransform().SetLocalPosition({});
}

void BallController::SetPosition(const Vector3& position) {
    GetTransform().SetPosition({position.x, BallRadius, position.z});
    ballUi->SetPosition({position.x, 0, position.z});
    ballUi->SetEulerAngles({0, BallToGoalEulerAngle(), 0});
}

void BallController::StandStill() {
    ballUi->GetSceneObject().SetActive(false);
    const Vector3 place = GetTransform().Position();
    if (!wasCarried)
        GetTransform().SetPosition({place.x, BallRadius, place.z});
}

float BallController::BallToGoalEulerAngle() const {
    const Vector3 position = GetTransform().Position();
    return position.x == 0 ? 0 : std::atan(position.x / -position.z) * -RadiansToDegrees;
}

Vector3 BallController::TurnToGoal(const Vector3& direction) const {
    return Quaternion::Euler(0, BallToGoalEulerAngle(), 0) * direction;
}

void BallController::HandleCollisionEnter(Collider& other) {
    const int layer = other.GetSceneObject().Layer();
    const bool isGoalkeeper = layer == Layers::Find("GoalkeeperCollider");
    const bool isWall = layer == Layers::Find("PlayerCollider");
    const bool isPost = other.GetSceneObject().Tag() == "Post";
    const bool isSave = isGoalkeeper && Time::Now() - timeOfSave > SaveSeconds;
    if (isSave) {
        timeOfSave = Time::Now();
        isSaved = true;
        rigidBody->SetVelocity(rigidBody->Velocity() * BallPhysics::I()->speedAfterSave);
        rigidBody->AddImpulse({0, 0, goalkeeperStrength});
    }
    if (isGoalkeeper || isWall || isPost) {
        constantCurveForce = {};
        isFlightOver = true;
    }

    if (isSave)
        OnHitGoalkeeper.Dispatch();
    if (isWall) {
        rigidBody->SetVelocity(rigidBody->Velocity() * BallPhysics::I()->speedAfterWall);
        OnWallHit.Dispatch();
    }
    if (isPost)
        OnPostHit.Dispatch();
}

void BallController::HandleTriggerEnter(Collider& other) {
    if (other.GetSceneObject().Tag() == "TutorialCurveTarget")
        OnCurveTargetHit.Dispatch();
}
