#pragma once

#include "engine/records/Optional.h"
#include "platform/animation/Timeline.h"
#include "platform/math/Quaternion.h"
#include "platform/math/Vector4.h"

class NComponent;

// What a clip does to a component, by curves over its whole length, from 0 to 1. Those that aren't set leave it alone.
struct NComponentControlBehaviour : PlayableBehaviour {
    static OptionalAnimationCurve Constant(float value) {
        return OptionalAnimationCurve(AnimationCurve::Constant(0, 1, value));
    }

    Ref<NComponent> Target; // nobody reads it: the track is bound to the component
    OptionalAnimationCurve Alpha = Constant(1);
    bool UniformScale = false; // ScaleX counts for both
    OptionalAnimationCurve ScaleX = Constant(1);
    OptionalAnimationCurve ScaleY = Constant(1);
    // From where the component stood, in its parent's units, y downwards.
    OptionalAnimationCurve OffsetX = Constant(0);
    OptionalAnimationCurve OffsetY = Constant(0);
    // In degrees.
    OptionalAnimationCurve RotateX = Constant(0);
    OptionalAnimationCurve RotateY = Constant(0);
    OptionalAnimationCurve RotateZ = Constant(0);
    // Of what the component's own panel shows. The sizes are stored, and nothing more.
    OptionalAnimationCurve CenterXOffset = Constant(0);
    OptionalAnimationCurve CenterYOffset = Constant(0);
    OptionalAnimationCurve SizeX = Constant(0);
    OptionalAnimationCurve SizeY = Constant(0);

    REFLECTED(NComponentControlBehaviour);
};

class NComponentControlClip final : public TimelineClip {
public:
    ClipCapabilities Capabilities() const override { return ClipCapabilities::All; }
    Playable& CreatePlayable(PlayableGraph& graph, SceneObject& owner) override;

private:
    NComponentControlBehaviour behaviour;

    REFLECTED(NComponentControlClip);
};

// Blends the clips under way and applies them to how the component was in the first frame. At the end it is as it was.
class NComponentControlMixerBehaviour final : public PlayableBehaviour {
public:
    void ProcessFrame(Playable& playable, const Ref<SceneObject>& bound) override;
    void HandleGraphStop(Playable& playable) override;

private:
    struct NComponentSnapshot {
        float Alpha = 1;
        Vector3 LocalPivotPosition;
        Vector3 Scale;
        Quaternion Rotation;
        Vector4 panelClipping;
    };

    void TakeSnapshot();
    void Blend(const Playable& playable);
    void MoveClipping() const;

    bool firstFrameHappened = false;
    bool hasPanel = false;
    Ref<NComponent> trackBinding;
    // They last while no clip is under way.
    Vector2 curOffset;
    Vector2 clippingOffset;
    NComponentSnapshot StartSnapshot;
};

// A timeline's track that moves, turns, scales and fades a component.
class NComponentControlTrack final : public TimelineTrack {
public:
    Playable& CreateTrackMixer(PlayableGraph& graph, SceneObject& owner, int inputCount) override;

    REFLECTED(NComponentControlTrack);
};
