#include "match/keeper/GoalkeeperReach.h"

#include "platform/base/Exception.h"
#include "platform/physics/PhysicsWorld.h"
#include "platform/scene/SceneObject.h"
#include "platform/scene/Time.h"

#include <algorithm>

namespace {

constexpr float BallRadius = 0.11f;
// A fast ball that would only graze an arm may pass it between two physics steps.
constexpr float GrazeMargin = 0.07f;
// From the wrist to the middle of a ball that lies in the hand.
constexpr float WristToBall = 0.17f;
constexpr float WristToPalm = 0.08f;
// Both hands are round a ball that he holds.
constexpr float PalmBesideBall = 0.1f;
constexpr float BeforePalms = 0.04f;
constexpr float GripSeconds = 0.2f;

// In metres, degrees, and these in a second.
constexpr float MostAside = 0.6f;
constexpr float MostAsideOnFeet = 0.2f;
constexpr float MostUp = 0.4f;
constexpr float MostSpeed = 6;
constexpr float MostTurn = 50;
constexpr float MostTurnSpeed = 600;

constexpr float LookAhead = 1;
constexpr float LookStep = 1 / 60.0f;
constexpr int BallPlacesPerStep = 4;

// By which the ball's velocity changes when it touches something, and never in the air.
constexpr float LeastBounce = 1;
constexpr float ReturnSeconds = 0.7f;
constexpr float ArmReturnSeconds = 0.4f;

constexpr float PostX = 3.76f;
constexpr float PostRoom = 0.15f;

int FindJoint(const Skeleton& skeleton, std::string_view name) {
    const auto found = std::find_if(skeleton.joints.begin(), skeleton.joints.end(),
                                    [name](const Joint& joint) { return joint.name == name; });
    if (found == skeleton.joints.end())
        throw KeyNotFoundException("The goalkeeper has no joint \"" + std::string(name) + "\"");
    return int(found - skeleton.joints.begin());
}

} // namespace

DESCRIBE(GoalkeeperReach) {
    type.Base<Component>()
        .Base<ISkeletonPose>()
        PRIVATE_FIELDS(GoalkeeperReach, leftArm, rightArm, shadow);
}

void GoalkeeperReach::HandleWake() {
    animator = GetSceneObject().GetComponentInParent<Animator>();
    const Skeleton& skeleton = *animator->Controller()->GetSkeleton();
    const std::string sides[] = {"_L", "_R"};
    const auto placeOf = [&](int joint) { return Inverse(skeleton.joints[std::size_t(joint)].inverseBind).Position(); };
    for (int i = 0; i < 2; ++i) {
        const int upper = FindJoint(skeleton, "upperarm" + sides[i]);
        const int fore = FindJoint(skeleton, "forearm" + sides[i]);
        const int hand = FindJoint(skeleton, "hand" + sides[i]);
        arms[i] = {upper, fore, hand, placeOf(upper), placeOf(fore), placeOf(hand)};
    }
}

GoalkeeperReach::Grip GoalkeeperReach::GripOf(std::span<const Matrix4x4> joints) const {
    Vector3 shoulders[2];
    Vector3 palms[2];
    for (int i = 0; i < 2; ++i) {
        const Vector3 wrist = joints[std::size_t(arms[i].hand)].TransformPoint(arms[i].wrist);
        const Vector3 elbow = joints[std::size_t(arms[i].fore)].TransformPoint(arms[i].elbow);
        shoulders[i] = joints[std::size_t(arms[i].upper)].TransformPoint(arms[i].shoulder);
        palms[i] = wrist + Normalized(wrist - elbow) * WristToPalm;
    }
    // Before his chest, as far from the shoulders as his arms are long just now.
    const Vector3 chest = (shoulders[0] + shoulders[1]) / 2;
    const Vector3 toMiddle = (palms[0] + palms[1]) / 2 - chest;
    const Vector3 aside = Normalized(shoulders[1] - shoulders[0]) * PalmBesideBall;
    const float narrowing = Distance(shoulders[0], shoulders[1]) / 2 - PalmBesideBall;
    const float length = (Distance(palms[0], shoulders[0]) + Distance(palms[1], shoulders[1])) / 2;
    const float nearer = length * length - narrowing * narrowing - SquaredLength(toMiddle);
    const float forward = std::sqrt(std::max(toMiddle.z * toMiddle.z + nearer, 0.0f)) - toMiddle.z;
    Grip grip{.ball = chest + toMiddle + Vector3::Forward * std::max(forward, 0.0f)};
    for (int i = 0; i < 2; ++i) {
        const Vector3 palm = grip.ball + aside * (i == 0 ? -1.0f : 1.0f);
        grip.turns[i] = Quaternion::FromToRotation(palms[i] - shoulders[i], palm - shoulders[i]);
    }
    return grip;
}

Vector3 GoalkeeperReach::Hold() {
    holdsSeconds = std::max(holdsSeconds, 0.0f);
    return GetTransform().TransformPoint(GripOf(animator->BoneMatrices()).ball + Vector3::Forward * BeforePalms);
}

std::optional<Vector3> GoalkeeperReach::BallAtHand() const {
    constexpr float MostAhead = 1.2f;
    constexpr float MostBeside = 0.35f;
    const std::span<const Matrix4x4> joints = BoneMatrices();
    if (joints.empty())
        return {};
    const Vector3 flight = Normalized(ballVelocity);
    std::optional<Vector3> nearest;
    float least = MostBeside;
    for (const Arm& arm : arms) {
        const Vector3 elbow = joints[std::size_t(arm.fore)].TransformPoint(arm.elbow);
        const Vector3 wrist = joints[std::size_t(arm.hand)].TransformPoint(arm.wrist);
        const Vector3 palm = wrist + Normalized(wrist - elbow) * WristToPalm;
        for (const float part : {1.0f, 0.8f, 0.6f, 0.4f}) {
            const Vector3 place = GetTransform().TransformPoint(Lerp(elbow, palm, part));
            const float ahead = Dot(place - ballPosition, flight);
            const float beside = Distance(place, ballPosition + flight * ahead);
            if (ahead > BallRadius && ahead < MostAhead && beside < least) {
                least = beside;
                nearest = place - flight * BallRadius;
            }
        }
    }
    return nearest;
}

std::span<const Matrix4x4> GoalkeeperReach::BoneMatrices() const {
    const std::span<const Matrix4x4> own = animator->BoneMatrices();
    const bool holds = holdsSeconds >= 0;
    if (own.empty() || (turned == Quaternion::Identity && !holds))
        return own;
    bones.assign(own.begin(), own.end());
    const Grip grip = holds ? GripOf(own) : Grip();
    const float part = SmoothStep(0, 1, holdsSeconds / GripSeconds);
    for (int i = 0; i < 2; ++i) {
        const Vector3 shoulder = own[std::size_t(arms[i].upper)].TransformPoint(arms[i].shoulder);
        const Quaternion rotation = holds ? Slerp(turned, grip.turns[i], part) : turned;
        const Matrix4x4 turn = Matrix4x4::Translate(shoulder) * Matrix4x4::Rotate(rotation) * Matrix4x4::Translate(-shoulder);
        for (const int joint : {arms[i].upper, arms[i].fore, arms[i].hand})
            bones[std::size_t(joint)] = turn * own[std::size_t(joint)];
    }
    return bones;
}

void GoalkeeperReach::Rest() {
    phase = Phase::Resting;
    turned = {};
    holdsSeconds = -1;
    Move({});
}

void GoalkeeperReach::Begin() {
    phase = Phase::Reaching;
    seconds = 0;
    secondsToTouch = LookAhead;
    hand = -1;
}

void GoalkeeperReach::FollowBall(const Vector3& position, const Vector3& velocity, const Vector3& curveForce) {
    if (phase == Phase::Reaching && Distance(velocity, ballVelocity) > LeastBounce)
        Return();
    ballPosition = position;
    ballVelocity = velocity;
    ballCurveForce = curveForce;
}

void GoalkeeperReach::Return() {
    phase = Phase::Returning;
    seconds = 0;
    movedAtTouch = moved;
    turnedAtTouch = turned;
}

void GoalkeeperReach::HandleLateUpdate() {
    if (holdsSeconds >= 0)
        holdsSeconds += Time::Delta();
    if (phase == Phase::Resting)
        return;
    seconds += Time::Delta();
    if (phase == Phase::Returning) {
        Move(Possible(SmoothStep(1, 0, seconds / ReturnSeconds) * movedAtTouch));
        turned = Slerp(turnedAtTouch, Quaternion::Identity, SmoothStep(0, 1, seconds / ArmReturnSeconds));
        if (seconds >= ReturnSeconds)
            phase = Phase::Resting;
        return;
    }
    const std::optional<Touch> found = FindTouch();
    // It has just missed his arms, or never came.
    if (!found && (secondsToTouch < 0.1f || seconds > LookAhead))
        return Return();
    const Touch touch = found.value_or(Touch());
    secondsToTouch = found ? found->seconds : LookAhead;
    const float part = SmoothStep(0, 1, seconds / std::max(seconds + touch.seconds, 0.001f));
    Move(Possible(MoveTowards(moved, touch.way * part, MostSpeed * Time::Delta())));
    turned = RotateTowards(turned, Slerp(Quaternion::Identity, touch.turn, part), MostTurnSpeed * Time::Delta());
}

std::optional<GoalkeeperReach::Touch> GoalkeeperReach::FindTouch() {
    const Vector3 pull = PhysicsWorld::Gravity() + ballCurveForce;
    for (float ahead = 0; ahead < LookAhead; ahead += LookStep) {
        const std::span<const Matrix4x4> joints = animator->JointsAhead(ahead);
        for (int i = 0; i < BallPlacesPerStep; ++i) {
            const float time = ahead + LookStep * float(i) / BallPlacesPerStep;
            const Vector3 place = ballPosition + ballVelocity * time + pull * (time * time / 2);
            if (Touches(*leftArm, arms[0].fore, joints, place) || Touches(*rightArm, arms[1].fore, joints, place)) {
                const Vector3 way = WayToBall(joints, place);
                return Touch{time, way, TurnToBall(joints, place, way)};
            }
        }
    }
    return {};
}

bool GoalkeeperReach::Touches(const CapsuleCollider& arm, int joint, std::span<const Matrix4x4> joints,
                              const Vector3& place) const {
    const Transform& root = animator->GetTransform();
    const Matrix4x4& forearm = joints[std::size_t(joint)];
    const Vector3 middle = root.TransformPoint(forearm.Position());
    const Vector3 axis = root.Rotation() * forearm.Rotation() * arm.GetTransform().LocalRotation() * Vector3::Up;
    const float scale = arm.GetTransform().LocalScale().x;
    const float half = std::max(arm.Height() / 2 - arm.Radius(), 0.0f) * scale;
    const Vector3 nearest = middle + axis * Clamp(Dot(place - middle, axis), -half, half);
    return Distance(nearest, place) < arm.Radius() * scale + BallRadius - GrazeMargin;
}

Vector3 GoalkeeperReach::WayToBall(std::span<const Matrix4x4> joints, const Vector3& place) {
    const Transform& root = animator->GetTransform();
    const Vector3 flight = Normalized(Vector3{ballVelocity.x, 0, ballVelocity.z});
    Vector3 ways[2];
    for (int i = 0; i < 2; ++i) {
        const Vector3 way = place - root.TransformPoint(joints[std::size_t(arms[i].hand)].Position());
        ways[i] = way - flight * Dot(way, flight);
    }
    if (hand < 0)
        hand = Length(ways[0]) < Length(ways[1]) ? 0 : 1;
    Vector3 way = ways[hand];
    way = way * std::max(1 - WristToBall / std::max(Length(way), WristToBall), 0.0f);

    const bool isOnFeet = HeightOverGrass(joints) < 0.03f;
    const float most = isOnFeet ? MostAsideOnFeet : MostAside;
    const float aside = Length(Vector2{way.x, way.z});
    const float part = aside > most ? most / aside : 1;
    return {way.x * part, isOnFeet ? 0 : Clamp(way.y, -MostUp, MostUp), way.z * part};
}

Quaternion GoalkeeperReach::TurnToBall(std::span<const Matrix4x4> joints, const Vector3& place,
                                       const Vector3& way) const {
    const Transform& root = animator->GetTransform();
    const Vector3 shoulder = joints[std::size_t(arms[hand].upper)].Position();
    const Vector3 toHand = joints[std::size_t(arms[hand].hand)].Position() - shoulder;
    const Vector3 toBall = root.InverseTransformPoint(place - way) - shoulder;
    const Vector3 flight = root.InverseTransformDirection(Normalized(ballVelocity));
    // The point of the ball's line that the hand can reach first, or else the nearest one.
    const float toNearest = -Dot(toBall, flight);
    const Vector3 nearest = toBall + flight * toNearest;
    const float reach = Length(toHand) + WristToBall;
    const float back = std::sqrt(std::max(reach * reach - SquaredLength(nearest), 0.0f));
    const Vector3 aim = toBall + flight * std::max(toNearest - back, 0.0f);
    return RotateTowards(Quaternion::Identity, Quaternion::FromToRotation(toHand, aim), MostTurn);
}

float GoalkeeperReach::HeightOverGrass(std::span<const Matrix4x4> joints) const {
    constexpr float Lying = 0.1f;
    float lowest = std::numeric_limits<float>::infinity();
    for (const Matrix4x4& joint : joints.subspan(1))
        lowest = std::min(lowest, joint.Position().y);
    return std::max(lowest - Lying, 0.0f);
}

Vector3 GoalkeeperReach::Possible(Vector3 way) const {
    const std::span<const Matrix4x4> joints = animator->JointsAhead(0);
    const float height = HeightOverGrass(joints);
    way.y = Clamp(way.y, -height, 3 * height);
    for (const Matrix4x4& joint : joints) {
        const Vector3 place = animator->GetTransform().TransformPoint(joint.Position());
        const float room = PostX - PostRoom - std::fabs(place.x);
        const bool isBesidePost = std::fabs(place.z + way.z) < PostRoom && room > 0;
        if (isBesidePost && way.x * Sign(place.x) > room)
            way.x = room * Sign(place.x);
    }
    return way;
}

void GoalkeeperReach::Move(const Vector3& way) {
    moved = way;
    const Vector3 local = GetTransform().Parent()->InverseTransformVector(way);
    GetTransform().SetLocalPosition(local);
    shadow->SetLocalPosition({local.x, 0, local.z});
}
