#pragma once

#include "platform/animation/Timeline.h"

#include <string>

namespace Kavrin::Audio {

// Posts an audio event when its time has come.
struct AudioUtilControlBehaviour : PlayableBehaviour {
    std::string Name;

    void HandlePlay(Playable& playable) override;

    REFLECT(AudioUtilControlBehaviour, Name);
};

class AudioUtilControlClip final : public TimelineClip {
public:
    Playable& CreatePlayable(PlayableGraph& graph, SceneObject& owner) override;

private:
    AudioUtilControlBehaviour behaviour;

    REFLECTED(AudioUtilControlClip);
};

// The clips don't mix.
struct AudioUtilControlMixerBehaviour : PlayableBehaviour {};

// A timeline's track of audio events.
class AudioUtilControlTrack final : public TimelineTrack {
public:
    Playable& CreateTrackMixer(PlayableGraph& graph, SceneObject& owner, int inputCount) override;

    REFLECTED(AudioUtilControlTrack);
};

} // namespace Kavrin::Audio
