/*
 * Plays the enabled animators once per frame and moves their followers again before each physics
 * step. They share one list, which the frame and step callbacks walk. Advance steps the state
 * machine, writes the animated fields and, if there are followers, computes the joints at once;
 * otherwise the pose waits until BoneMatrices asks for it. ComputePose overwrites joints, for now
 * or for a time ahead, while bones belongs to the present pose and isPoseCurrent tells whether it
 * is up to date.
 */
#include "platform/animation/Animator.h"

#include "platform/animation/JointFollower.h"
#include "platform/base/Log.h"
#include "platform/physics/PhysicsWorld.h"
#include "platform/scene/FrameLoop.h"
#include "platform/scene/SceneObject.h"
#include "platform/scene/Time.h"
#include "platform/scene/Transform.h"

#include <algorithm>
#include <cmath>

// All animators that are switched on.
struct Animator::Everyone {
    std::vector<Animator*> animators; // nullptr: has left since
    double time = 0;                  // to which they have been played

    // Held by Ref, since the method that an earlier event calls may destroy the animator before
    // its own event is sent.
    struct PassedEvent {
        Ref<Animator> animator;
        const AnimationEvent* event;
    };
    std::vector<PassedEvent> passedEvents;

    // Never deleted, so an animator that leaves late, while the program exits, still finds the
    // list.
    static Everyone& Get() {
        static Everyone& everyone = *new Everyone;
        return everyone;
    }

    void Add(Animator& animator) {
        // The initializer of a local static runs once, so the first animator registers both
        // callbacks and later ones don't repeat it.
        static const bool joinedFrames = [] {
            FrameLoop::Add(FrameStage::Animation, Bind<&Everyone::PlayFrame>());
            PhysicsWorld::AddStepPreparation(Bind<&Everyone::PrepareStep>());
            return true;
        }();
        (void)joinedFrames;
        animators.push_back(&animator);
    }

    // Blanks the entry instead of erasing it: a call within ForEach may switch animators off, and
    // shifting the list would make the loop skip one.
    void Remove(Animator& animator) {
        std::replace(animators.begin(), animators.end(), &animator, static_cast<Animator*>(nullptr));
    }

    // Goes by index and reads the size anew each time, because a call may add animators and so
    // move the vector's storage. One added on the way still gets its call in this walk.
    template <class Call>
    void ForEach(const Call& call) {
        std::erase(animators, nullptr);
        for (std::size_t i = 0; i < animators.size(); ++i)
            if (Animator* animator = animators[i])
                call(*animator);
    }

    static void PlayFrame() {
        Everyone& everyone = Get();
        everyone.time = Time::Now();
        everyone.ForEach([](Animator& animator) { animator.Advance(Time::Delta()); });

        // Sent only after the walk, so that the called methods meet animators that have all
        // reached this frame. The list is taken out first and can be filled again meanwhile.
        for (const PassedEvent& passed : std::exchange(everyone.passedEvents, {})) {
            if (!passed.animator)
                continue;
            // An exception is logged here, so the events after it still go out.
            try {
                if (!passed.animator->GetSceneObject().SendMessage(passed.event->method, passed.event->text))
                    EngineLog::Warning("Nothing there takes the animation event \"" + passed.event->method + "\"",
                                       passed.animator.Get());
            } catch (...) {
                EngineLog::CurrentException(passed.animator.Get());
            }
        }
    }

    // When the frame was played to 10 s and the step stands at 10.02 s, followers go where their
    // joints will be 0.02 s later.
    static void PrepareStep() {
        // To the microsecond, so that a move pushes the same whenever it is repeated.
        const auto ahead = float(std::round((Time::FixedNow() - Get().time) * 1e6) / 1e6);
        Get().ForEach([ahead](Animator& animator) { animator.MoveFollowersAhead(ahead); });
    }
};

void Animator::SetController(Ref<AnimatorController> value) {
    controller = std::move(value);
    Restart();
}

void Animator::SetTrigger(std::string_view name) {
    if (!GetSceneObject().IsActiveInHierarchy())
        return;
    const int state = controller ? controller->FindTriggered(name) : -1;
    if (state < 0)
        EngineLog::Warning("No state has the trigger \"" + std::string(name) + "\"", this);
    else
        machine.Enter(state);
    isPoseCurrent = false;
}

void Animator::SetFloat(std::string_view name, float value) {
    machine.SetParameter(name, value);
    isPoseCurrent = false;
}

float Animator::GetFloat(std::string_view name) const { return machine.Parameter(name); }

Animator::StateInfo Animator::CurrentState() const {
    if (machine.AllPlaying().empty())
        return {};
    // Playing states are kept oldest first, the order in which their weights must also be applied.
    const StateMachine::Playing& newest = machine.AllPlaying().back();
    return {controller->states[std::size_t(newest.state)].name, machine.LengthOf(newest.state), newest.progress};
}

void Animator::Play(std::string_view state, float progress) {
    if (!GetSceneObject().IsActiveInHierarchy())
        return;
    const int index = controller ? controller->FindState(state) : -1;
    if (index < 0)
        EngineLog::Warning("There is no state \"" + std::string(state) + "\"", this);
    else
        machine.Play(index, progress);
    isPoseCurrent = false;
}

void Animator::SetRootWay(const Vector3& value) {
    rootWay = value;
    isPoseCurrent = false;
}

std::span<const Matrix4x4> Animator::BoneMatrices() const {
    if (!controller || !controller->GetSkeleton())
        return {};
    if (!isPoseCurrent)
        ComputeBones();
    return bones;
}

std::span<const Matrix4x4> Animator::JointsAhead(float seconds) const {
    if (!controller || !controller->GetSkeleton())
        return {};
    // A copy runs ahead, so the real machine keeps its place, and without a callback no events are
    // queued. At speed 2, 0.02 s ahead moves the copy by 0.04 s. The matrices in bones stay those
    // of the present.
    StateMachine ahead = machine;
    ahead.Advance(seconds * speed);
    ComputePose(ahead);
    return joints;
}

void Animator::HandleWake() { Restart(); }

void Animator::HandleEnable() { Everyone::Get().Add(*this); }

void Animator::HandleDisable() {
    Everyone::Get().Remove(*this);
    if (!GetSceneObject().IsActiveInHierarchy())
        Restart();
}

void Animator::Restart() {
    for (int i = 0; i < fields.Count(); ++i)
        fields.Set(i, fields.RestOf(i));
    // The lists in fieldsOfClips hold indices into fields, so both are emptied together.
    fields = {};
    fieldsOfClips.clear();
    machine.Stop();
    isPoseCurrent = false;
    if (!controller)
        return;

    // Must come before Clips() is read: that map holds only the clips looked up so far, and
    // looking up the states is what fills it.
    machine.Start(*controller);
    fieldsOfClips.resize(controller->Clips().size());
    // Entry i of a clip's list and its curve i come from the same value; AddToLayer relies on this
    // pairing.
    for (const auto& [name, clip] : controller->Clips())
        if (clip.source)
            for (const AnimatedValue& value : clip.source->values)
                fieldsOfClips[std::size_t(clip.number)].push_back(fields.Find(*this, value));
    // Another controller may bring another skeleton, where the old joint indices mean nothing.
    for (JointFollower* follower : followers)
        follower->FindJoint();
}

void Animator::Advance(float seconds) {
    if (!controller)
        machine.Stop();
    machine.Advance(seconds * speed, [this](const AnimationEvent& event) {
        Everyone::Get().passedEvents.push_back({this, &event});
    });
    isPoseCurrent = false;
    // Comes before the followers move, as a clip may animate this object's own transform, from
    // which they are placed.
    if (fields.Count() > 0)
        WriteFields();
    if (followers.empty() || !controller || !controller->GetSkeleton())
        return;
    // A physics step may have left joints at a pose ahead, so they are computed anew.
    ComputeBones();
    MoveFollowers();
}

// Starts every field at rest and lays the playing states over it by weight. With rest 1 and one
// state that gives 3 at weight 0.5, the field gets 2.
void Animator::WriteFields() {
    samples.resize(std::size_t(fields.Count()));
    for (int i = 0; i < fields.Count(); ++i)
        samples[std::size_t(i)] = {.value = fields.RestOf(i)};
    for (const StateMachine::Playing& playing : machine.AllPlaying()) {
        // The layer starts at rest too, so a field that this state doesn't animate is drawn back
        // to rest as the state fades in.
        for (int i = 0; i < fields.Count(); ++i)
            samples[std::size_t(i)].layer = fields.RestOf(i);
        const StateMachine::Mix mix = machine.ClipsOf(playing.state);
        AddToLayer(*mix.first, playing.progress, 1 - mix.part);
        if (mix.part > 0)
            AddToLayer(*mix.second, playing.progress, mix.part);
        const float weight = machine.WeightOf(playing);
        for (Sample& sample : samples)
            sample.value = Lerp(sample.value, sample.layer, weight);
    }
    // Fields that no playing clip holds are left alone, free for other code to change.
    for (int i = 0; i < fields.Count(); ++i)
        if (samples[std::size_t(i)].isAnimated)
            fields.Set(i, samples[std::size_t(i)].value);
    fields.Apply();
}

// Adds differences from rest, so that the clips of a mix can be summed in turn. With rest 1, 3 at
// weight 0.75 and 5 at 0.25 make 1 + 1.5 + 1 = 3.5; if the second clip lacks the field, it counts
// as resting and the sum is 2.5.
void Animator::AddToLayer(const AnimatorController::Clip& clip, float progress, float weight) {
    const std::vector<int>& numbers = fieldsOfClips[std::size_t(clip.number)];
    // Progress is a share of the length, which keeps mixed clips in step: 0.5 is 1 s into a clip
    // of 2 s and 0.6 s into one of 1.2 s. Past the end the last moment holds.
    const float time = std::min(progress, 1.0f) * clip.length;
    for (std::size_t i = 0; i < numbers.size(); ++i) {
        Sample& sample = samples[std::size_t(numbers[i])];
        sample.layer += (clip.curves[i].Evaluate(time) - fields.RestOf(numbers[i])) * weight;
        sample.isAnimated = true;
    }
}

// Needs a controller with a skeleton, which callers check. The static poses are reused by all
// animators to save allocations, so two calls must not overlap.
void Animator::ComputePose(const StateMachine& at) const {
    static SkeletonPose& pose = *new SkeletonPose;
    static SkeletonPose& layer = *new SkeletonPose;
    static SkeletonPose& second = *new SkeletonPose;
    const Skeleton& skeleton = *controller->GetSkeleton();
    RestPose(skeleton, pose);
    const auto sample = [&skeleton](const AnimatorController::Clip& clip, float progress, SkeletonPose& result) {
        if (clip.move)
            SamplePose(skeleton, *clip.move, std::min(progress, 1.0f) * clip.length, result);
        else
            RestPose(skeleton, result);
    };
    for (const StateMachine::Playing& playing : at.AllPlaying()) {
        const StateMachine::Mix mix = at.ClipsOf(playing.state);
        sample(*mix.first, playing.progress, layer);
        if (mix.part > 0) {
            sample(*mix.second, playing.progress, second);
            BlendPose(layer, second, mix.part);
        }
        BlendPose(pose, layer, at.WeightOf(playing));
    }
    // Done after blending and before placing, so that the change reaches all joints below the
    // first. GetSkeleton never returns a skeleton without joints, so front() exists.
    pose.front().position = Scale(pose.front().position, rootWay);
    PlaceJoints(skeleton, pose, joints);
}

void Animator::ComputeBones() const {
    ComputePose(machine);
    const Skeleton& skeleton = *controller->GetSkeleton();
    bones.resize(joints.size());
    // Right to left: from the skin's vertex to the joint at rest, then to where the joint stands
    // now.
    for (std::size_t i = 0; i < joints.size(); ++i)
        bones[i] = joints[i] * skeleton.joints[i].inverseBind;
    isPoseCurrent = true;
}

// Takes over position and rotation but not the joint's scale. Followers without a joint stay where
// they are.
void Animator::MoveFollowers() {
    const Transform& own = GetTransform();
    for (const JointFollower* follower : followers) {
        if (follower->index < 0)
            continue;
        const Matrix4x4& joint = joints[std::size_t(follower->index)];
        Transform& moved = follower->GetTransform();
        moved.SetRotation(own.Rotation() * joint.Rotation());
        moved.SetPosition(own.TransformPoint(joint.Position()));
    }
}

void Animator::MoveFollowersAhead(float seconds) {
    // JointsAhead fills the joints that MoveFollowers reads; an empty result means there is no
    // skeleton to follow.
    if (!followers.empty() && !JointsAhead(seconds).empty())
        MoveFollowers();
}

DESCRIBE(Animator) {
    type.Base<Component>()
        .Base<ISkeletonPose>()
        PRIVATE_FIELDS(Animator, controller, speed);
}
