#include "match/ball/BallRoll.h"

#include "match/ball/BallController.h"
#include "platform/scene/SceneObject.h"
#include "platform/scene/Time.h"

namespace {

constexpr float OnTheGrass = BallController::BallRadius * 1.3f;
// More would look as if it turned back.
constexpr float MostDegreesPerSecond = 900;

} // namespace

DESCRIBE(BallRoll) { type.Base<Component>(); }

void BallRoll::HandleWake() { ball = GetSceneObject().GetComponentInParent<BallController>(); }

void BallRoll::HandleLateUpdate() {
    const Transform& body = *GetTransform().Parent();
    const Vector3 way = body.Position() - std::exchange(place, body.Position());
    const Quaternion bodyTurn = body.Rotation() * Inverse(std::exchange(bodyRotation, body.Rotation()));
    // Only about the upright axis: the grass turns the body a little, too.
    const Quaternion spin = Normalized(Quaternion{0, bodyTurn.y, 0, bodyTurn.w});
    const float seconds = Time::Delta();
    if (seconds <= 0)
        return;
    if (ball->IsCarried())
        turn = {};
    else if (place.y < OnTheGrass)
        turn = Cross(Vector3::Up, way) * (RadiansToDegrees / BallController::BallRadius / seconds);
    const float speed = Length(turn);
    const Quaternion roll =
        speed > 0 ? Quaternion::AngleAxis(std::min(speed, MostDegreesPerSecond) * seconds, turn) : Quaternion::Identity;
    GetTransform().SetRotation(roll * spin * GetTransform().Rotation());
}
