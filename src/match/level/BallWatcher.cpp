#include "match/level/BallWatcher.h"

#include "platform/base/Exception.h"
#include "platform/scene/SceneObject.h"
#include "platform/scene/Time.h"

#include <algorithm>

namespace {

constexpr float LooksAwayBefore = 0.35f; // seconds
constexpr float NearEnough = 1.5f;       // metres between him and the ball's way
constexpr float TurnsAway = 60;          // degrees
constexpr float MostTurn = 65;
constexpr float ShareInSecond = 6;
constexpr float GazeInSecond = 12;
constexpr float NeckShare = 0.4f;

} // namespace

DESCRIBE(BallWatcher) { type.Base<Component>().Base<ISkeletonPose>(); }

void BallWatcher::HandleWake() {
    animator = GetSceneObject().GetComponentInParent<Animator>();
    ball = FindAny<BallController>();
    neck = FindJoint("neck");
    head = FindJoint("head");
}

BallWatcher::Joint BallWatcher::FindJoint(std::string_view name) const {
    const std::vector<::Joint>& joints = animator->Controller()->GetSkeleton()->joints;
    const auto found =
        std::find_if(joints.begin(), joints.end(), [name](const ::Joint& joint) { return joint.name == name; });
    if (found == joints.end())
        throw KeyNotFoundException("The footballer has no joint \"" + std::string(name) + "\"");
    return {int(found - joints.begin()), Inverse(found->inverseBind).Position()};
}

float BallWatcher::TimeToBall() const {
    const Vector3 velocity = ball->Velocity();
    const Vector3 toBall = ball->GetTransform().Position() - GetTransform().Position();
    const float speed = Length(Vector2{velocity.x, velocity.z});
    const float time = speed > 1 ? -(toBall.x * velocity.x + toBall.z * velocity.z) / (speed * speed) : -1;
    const Vector3 nearest = toBall + velocity * time;
    const bool comesNear = time > 0 && Length(Vector2{nearest.x, nearest.z}) < NearEnough;
    return comesNear ? time : std::numeric_limits<float>::infinity();
}

void BallWatcher::HandleLateUpdate() {
    if (!ball)
        return;
    const Transform& root = animator->GetTransform();
    const Vector3 toBall = Normalized(root.InverseTransformPoint(ball->GetTransform().Position()) - head.place);
    const bool comesClose = ball->IsBallInAir() && TimeToBall() < LooksAwayBefore;
    const std::string state = animator->CurrentState().name;
    if (comesClose && !std::exchange(hasFlinched, true) && state != "react")
        animator->SetTrigger(toBall.x > 0 ? "flinchRight" : "flinchLeft");

    // A jumping man has no time to flinch, but turns his face away.
    const Vector3 aim = comesClose ? Quaternion::Euler(15, toBall.x > 0 ? -TurnsAway : TurnsAway, 0) * toBall : toBall;
    gaze = Normalized(gaze + (aim - gaze) * std::min(GazeInSecond * Time::Delta(), 1.0f));
    const bool watches = toBall.z > 0.2f && !state.starts_with("flinch");
    share = MoveTowards(share, watches ? 1 : 0, ShareInSecond * Time::Delta());
}

std::span<const Matrix4x4> BallWatcher::BoneMatrices() const {
    const std::span<const Matrix4x4> own = animator->BoneMatrices();
    if (own.empty() || share <= 0)
        return own;
    bones.assign(own.begin(), own.end());
    const Vector3 now = Normalized(own[std::size_t(head.index)].TransformDirection(Vector3::Forward));
    // What holds him back is his trunk, not where he would look without the ball.
    const Vector3 aim = RotateTowards(Quaternion::Identity, Quaternion::FromToRotation(Vector3::Forward, gaze), MostTurn) *
                        Vector3::Forward;
    const Quaternion whole =
        Slerp(Quaternion::Identity, Quaternion::FromToRotation(now, aim), SmoothStep(0, 1, share));
    const auto turn = [this](const Quaternion& rotation, const Joint& about, std::initializer_list<int> joints) {
        const Vector3 place = bones[std::size_t(about.index)].TransformPoint(about.place);
        const Matrix4x4 matrix =
            Matrix4x4::Translate(place) * Matrix4x4::Rotate(rotation) * Matrix4x4::Translate(-place);
        for (const int joint : joints)
            bones[std::size_t(joint)] = matrix * bones[std::size_t(joint)];
    };
    const Quaternion inNeck = Slerp(Quaternion::Identity, whole, NeckShare);
    turn(inNeck, neck, {neck.index, head.index});
    turn(whole * Inverse(inNeck), head, {head.index});
    return bones;
}
