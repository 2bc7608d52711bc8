#pragma once

#include "platform/animation/Playable.h"
#include "platform/base/Reflect.h"
#include "platform/scene/Component.h"

#include <memory>

class SceneObject;

// What a kind of clip can do.
enum class ClipCapabilities {
    None = 0,
    Blending = 1, // fades in and out, and over into a clip that overlaps it
    All = -1,
};

// A stretch of a track's time. Derived kinds say what happens in it.
class TimelineClip : public Component {
public:
    virtual ClipCapabilities Capabilities() const { return ClipCapabilities::None; }
    // With a copy of what the clip stores.
    virtual Playable& CreatePlayable(PlayableGraph& graph, SceneObject& owner) = 0;

    // Seconds of the timeline.
    float start = 0;
    float duration = 1;
    float fadeIn = 0;
    float fadeOut = 0;

    REFLECTED(TimelineClip);
};

// Mixes the clips beside it on its object. Derived kinds say how.
class TimelineTrack : public Component {
public:
    // With one input for each clip.
    virtual Playable& CreateTrackMixer(PlayableGraph& graph, SceneObject& owner, int inputCount) = 0;

    Ref<SceneObject> bound; // what the track animates

    REFLECTED(TimelineTrack);
};

// Plays the tracks on its object and below, once from beginning to end.
class Timeline final : public Component {
public:
    // From the beginning.
    void Play();
    // Its behaviours are told that the graph stops.
    void Stop();
    bool IsPlaying() const { return run != nullptr; }
    float Duration() const;

protected:
    void HandleStart() override;
    void HandleDisable() override;

private:
    struct Run;

    void Advance();

    bool playsAtStart = true;
    std::shared_ptr<Run> run;

    REFLECTED(Timeline);
};
