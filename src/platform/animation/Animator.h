#pragma once

#include "platform/animation/AnimatedFields.h"
#include "platform/animation/Skeleton.h"
#include "platform/animation/SkeletonPose.h"
#include "platform/animation/StateMachine.h"
#include "platform/scene/Component.h"

class JointFollower;

// Plays the states of its controller on its object: on the skeleton whose skin is drawn here or below, and on the fields
// of components. Switched off, it stands still. Hidden with its object, it takes no triggers, and begins again from its
// first state when it is shown.
class Animator final : public Component, public ISkeletonPose {
public:
    const Ref<AnimatorController>& Controller() const { return controller; }
    void SetController(Ref<AnimatorController> value);

    // Enters the state that the trigger leads to. An unknown one is logged.
    void SetTrigger(std::string_view name);
    void SetFloat(std::string_view name, float value);
    float GetFloat(std::string_view name) const;
    float Speed() const { return speed; }
    void SetSpeed(float value) { speed = value; }

    struct StateInfo {
        std::string name;
        float length = 0;   // in seconds, at normal speed
        float progress = 0; // 1 is its end
    };
    // The one entered last. Without a name when there is none.
    StateInfo CurrentState() const;
    // At once, from this progress on.
    void Play(std::string_view state, float progress);

    // How much of the way that the skeleton's first joint goes counts, along each axis. 1 is as the clip has it.
    void SetRootWay(const Vector3& value);

    std::span<const Matrix4x4> BoneMatrices() const override;
    // Where the skeleton's joints will stand so much later, in this object's space. Valid until the next call here.
    std::span<const Matrix4x4> JointsAhead(float seconds) const;

protected:
    void HandleWake() override;
    void HandleEnable() override;
    void HandleDisable() override;

private:
    friend class JointFollower;
    struct Everyone;

    void Restart();
    void Advance(float seconds);
    void WriteFields();
    void AddToLayer(const AnimatorController::Clip& clip, float progress, float weight);

    void ComputePose(const StateMachine& at) const;
    void ComputeBones() const;
    // To the joints as they were computed last.
    void MoveFollowers();
    // To where they will be so much later.
    void MoveFollowersAhead(float seconds);

    Ref<AnimatorController> controller;
    float speed = 1;

    StateMachine machine;
    AnimatedFields fields;
    // For each clip of the controller, by its number: the fields that its values go to.
    std::vector<std::vector<int>> fieldsOfClips;
    struct Sample {
        float value = 0;
        float layer = 0; // of the state that is being added
        bool isAnimated = false;
    };
    std::vector<Sample> samples;

    Vector3 rootWay{1, 1, 1};
    std::vector<JointFollower*> followers;
    mutable std::vector<Matrix4x4> joints; // as they were asked for last, now or ahead
    // Of the present pose, made when somebody asks.
    mutable bool isPoseCurrent = false;
    mutable std::vector<Matrix4x4> bones;

    REFLECTED(Animator);
};
