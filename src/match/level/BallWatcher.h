#pragma once

#include "match/ball/BallController.h"
#include "platform/animation/Animator.h"

// One of the wall keeps his eyes on the ball. When it comes close he looks away, and flinches unless he is jumping.
//
// Belongs on the object that draws the figure, a child of the one with the Animator.
class BallWatcher final : public Component, public ISkeletonPose {
    REFLECTED(BallWatcher);

public:
    // The Animator's, with neck and head turned.
    std::span<const Matrix4x4> BoneMatrices() const override;

protected:
    void HandleWake() override;
    void HandleLateUpdate() override;

private:
    struct Joint {
        int index = 0;
        Vector3 place; // when he stands upright
    };
    Joint FindJoint(std::string_view name) const;
    // Seconds until the ball comes past him. Infinite when it doesn't come near.
    float TimeToBall() const;

    Ref<Animator> animator;
    Ref<BallController> ball;
    Joint neck;
    Joint head;
    bool hasFlinched = false;
    Vector3 gaze{0, 0, 1}; // in the Animator's space
    float share = 0;       // of the way there
    mutable std::vector<Matrix4x4> bones;
};
