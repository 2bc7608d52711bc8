#pragma once

#include "platform/assets/DataAsset.h"
#include "platform/math/AnimationCurve.h"

#include <map>
#include <string>
#include <vector>

class Model;
struct Skeleton;
struct SkeletonClip;

// One number of a component over time, smooth between its keys and never beyond them.
struct AnimatedValue {
    std::string object;                  // a path below the animated object; none: itself
    std::string component = "Transform";
    // A stored field or a part of one, "color.a". Of a transform: "position", "rotation" in degrees and "scale", each
    // with ".x", ".y" or ".z"; "scale" alone is all three.
    std::string field;
    std::vector<float> times;
    std::vector<float> values;

    REFLECT(AnimatedValue, object, component, field, times, values);
};

// Calls a described method of the animated object's components by name.
struct AnimationEvent {
    float time = 0;
    std::string method;
    std::string text;

    REFLECT(AnimationEvent, time, method, text);
};

// Moves values, or the model's skeleton by the model's own clip, or both; and tells when it comes to certain moments.
struct AnimationClip {
    std::string name;
    std::string move; // the name of the model's clip
    float length = 0; // 0: that of the model's clip, or the time of the last key
    std::vector<AnimatedValue> values;
    std::vector<AnimationEvent> events;

    REFLECT(AnimationClip, name, move, length, values, events);
};

struct ClipAt {
    std::string clip;
    float at = 0;

    REFLECT(ClipAt, clip, at);
};

struct AnimatorState {
    std::string name;
    // The triggers that lead here from any state; none: one with the state's name.
    std::vector<std::string> triggers;
    // A clip of the controller, or else of the model; none: the one with the state's name.
    std::string clip;
    // Or clips that are mixed by where the parameter stands between them, lowest first. They run in step.
    std::string parameter;
    std::vector<ClipAt> blend;
    float speed = 1;
    float fade = 0; // seconds that it takes to replace what played before
    bool loops = false;
    std::string next; // the state after its end; none: it stays at its end

    REFLECT(AnimatorState, name, triggers, clip, parameter, blend, speed, fade, loops, next);
};

// What an Animator can play. The first state is the one it starts in. A footballer's file, for instance:
//
//     AnimatorController
//         model=figure/footballer
//         states=[
//             {name=idle parameter=side blend=[(stepLeft -1) (idle 0) (stepRight 1)] loops=true}
//             {name=jump fade=0.1 next=idle}
//         ]
class AnimatorController final : public DataAsset {
public:
    Ref<Model> model; // whose skeleton and clips; may be missing
    std::vector<AnimationClip> clips;
    std::vector<AnimatorState> states;

    // The same with all names looked up.
    struct Clip {
        int number = 0; // from 0
        float length = 0;
        const SkeletonClip* move = nullptr;
        const AnimationClip* source = nullptr; // nullptr when the model has it alone
        std::vector<AnimationCurve> curves;    // one for each of the source's values
    };
    struct State {
        const AnimatorState* source = nullptr;
        std::vector<const Clip*> clips; // one, or those of the blend
        int next = -1;
    };
    // Throws when a state names a clip or a state that doesn't exist.
    const std::vector<State>& States() const;
    const std::map<std::string, Clip, std::less<>>& Clips() const { return foundClips; }
    // -1 when there is none.
    int FindState(std::string_view name) const;
    int FindTriggered(std::string_view trigger) const;
    // Nullptr without a model, or when nothing in it bends.
    const Skeleton* GetSkeleton() const;

private:
    const Clip& FindClip(const std::string& name) const;

    mutable std::map<std::string, Clip, std::less<>> foundClips;
    mutable std::vector<State> foundStates;

    REFLECTED(AnimatorController);
};
