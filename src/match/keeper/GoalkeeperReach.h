#pragma once

#include "platform/animation/Animator.h"
#include "platform/physics/Collider.h"

#include <optional>

// Brings the goalkeeper's hands to the ball that he saves. His arms' bodies reach farther than what is drawn, so the
// figure and its shadow move a little towards the place where the ball will turn back, the arms turn to it, and all
// return while he falls. For the eye only: the bodies stay where they are.
//
// Belongs on the object that draws the figure, a child of the one with the Animator.
class GoalkeeperReach final : public Component, public ISkeletonPose {
    REFLECTED(GoalkeeperReach);

public:
    // Back to his place at once.
    void Rest();
    // He has begun to save.
    void Begin();
    void FollowBall(const Vector3& position, const Vector3& velocity, const Vector3& curveForce);

    // He takes the ball into both hands until he rests. Returns where it lies in them.
    Vector3 Hold();

    // Where the ball that comes now meets a hand or a forearm as they are drawn. None where it flies past them.
    std::optional<Vector3> BallAtHand() const;

    // The Animator's, with turned arms. As this object poses the skin, it is drawn where this object is.
    std::span<const Matrix4x4> BoneMatrices() const override;

protected:
    void HandleWake() override;
    void HandleLateUpdate() override;

private:
    enum class Phase { Resting, Reaching, Returning };
    struct Touch {
        float seconds = 0; // until then
        Vector3 way;       // for the figure
        Quaternion turn;   // for the arms
    };

    // In the Animator's space.
    struct Grip {
        Vector3 ball;
        Quaternion turns[2]; // for the arms, about their shoulders
    };

    void Return();
    Grip GripOf(std::span<const Matrix4x4> joints) const;
    std::optional<Touch> FindTouch();
    bool Touches(const CapsuleCollider& arm, int joint, std::span<const Matrix4x4> joints, const Vector3& place) const;
    Vector3 WayToBall(std::span<const Matrix4x4> joints, const Vector3& place);
    // In the Animator's space, about the shoulder, for a figure that has gone this way.
    Quaternion TurnToBall(std::span<const Matrix4x4> joints, const Vector3& place, const Vector3& way) const;
    // How high his lowest joint is over where it is when he stands or lies.
    float HeightOverGrass(std::span<const Matrix4x4> joints) const;
    // Without a limb in the grass or in a post.
    Vector3 Possible(Vector3 way) const;
    void Move(const Vector3& way);

    Ref<CapsuleCollider> leftArm;
    Ref<CapsuleCollider> rightArm;
    Ref<Transform> shadow;
    Ref<Animator> animator;
    struct Arm {
        int upper = 0;
        int fore = 0;
        int hand = 0;
        // Where these are when he stands upright.
        Vector3 shoulder;
        Vector3 elbow;
        Vector3 wrist;
    };
    Arm arms[2];

    Phase phase = Phase::Resting;
    float seconds = 0; // in this phase
    float secondsToTouch = 0;
    float holdsSeconds = -1; // for so long he has held the ball; below 0: he doesn't
    int hand = -1; // the one that goes to the ball
    Vector3 moved;
    Vector3 movedAtTouch;
    Quaternion turned;
    Quaternion turnedAtTouch;
    mutable std::vector<Matrix4x4> bones;
    Vector3 ballPosition;
    Vector3 ballVelocity;
    Vector3 ballCurveForce;
};
