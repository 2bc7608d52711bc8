/*
 * Lets a timeline post audio events: a clip puts its behaviour into the playable graph, and when
 * that starts to play, it posts its event by name through AudioSystem.
 */
#include "engine/audio/AudioUtilControlTrack.h"

#include "engine/audio/AudioSystem.h"

namespace Kavrin::Audio {

DESCRIBE(AudioUtilControlClip) {
    // The field is called "template", which the member can't be, as that is a C++ keyword.
    type.Base<TimelineClip>().PrivateField("template", &AudioUtilControlClip::behaviour);
}

DESCRIBE(AudioUtilControlTrack) { type.Base<TimelineTrack>(); }

void AudioUtilControlBehaviour::HandlePlay(Playable& playable) {
    PlayableBehaviour::HandlePlay(playable);
    AudioSystem::PostEvent(Name);
}

Playable& AudioUtilControlClip::CreatePlayable(PlayableGraph& graph, SceneObject&) { return graph.Create(behaviour); }

Playable& AudioUtilControlTrack::CreateTrackMixer(PlayableGraph& graph, SceneObject&, int inputCount) {
    return graph.Create(AudioUtilControlMixerBehaviour(), inputCount);
}

} // namespace Kavrin::Audio
