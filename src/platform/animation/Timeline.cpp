/*
 * Plays clips on tracks by building a graph of playables for each run and driving it from the
 * frame loop. Play makes a mixer for each track, with one input per clip, and registers Advance
 * for the animation stage. Advance moves the time on and has Run::Process set weights and times,
 * call the clips' behaviours and then the mixer's. Stop takes the run away, unregisters and tells
 * the graph's behaviours. As these may call Play or Stop themselves, the run is shared and
 * compared again between tracks.
 */
#include "platform/animation/Timeline.h"

#include "platform/base/Log.h"
#include "platform/math/Scalar.h"
#include "platform/scene/FrameLoop.h"
#include "platform/scene/SceneObject.h"
#include "platform/scene/Time.h"

#include <algorithm>

namespace {

// One failing behaviour doesn't stop the others.
template <class Call>
void Guard(const Call& call) {
    try {
        call();
    } catch (...) {
        EngineLog::CurrentException();
    }
}

// The stretch in which a clip counts, with the fades that are in force after overlaps were taken
// into account.
struct Span {
    float start = 0;
    float end = 0;
    float fadeIn = 0;
    float fadeOut = 0;

    float WeightAt(float time) const {
        // The end is excluded, so of two clips that touch only the later one counts at the seam.
        if (time < start || time >= end)
            return 0;
        return Ramp(time - start, fadeIn) * Ramp(end - time, fadeOut);
    }

private:
    // Without a fade the weight is full at once, which also avoids a division by zero.
    static float Ramp(float time, float length) { return length > 0 ? Clamp01(time / length) : 1; }
};

// Where two clips overlap, one fades over into the other.
std::vector<Span> SpansOf(const std::vector<Ref<TimelineClip>>& clips) {
    std::vector<Span> spans;
    for (const Ref<TimelineClip>& clip : clips) {
        Span span{clip->start, clip->start + clip->duration};
        // Clips without capabilities keep fades of 0 and so switch on and off sharply.
        if (clip->Capabilities() != ClipCapabilities::None) {
            span.fadeIn = clip->fadeIn;
            span.fadeOut = clip->fadeOut;
            for (const Ref<TimelineClip>& other : clips) {
                const float otherEnd = other->start + other->duration;
                // An overlap replaces the clip's own fade. With clips from 0 to 4 and from 3 to 6
                // the first fades out and the second fades in over 1 second, so at 3.5 both weigh
                // one half. Clips with the same start keep their own fades.
                if (other->start < span.start && otherEnd > span.start)
                    span.fadeIn = otherEnd - span.start;
                if (other->start > span.start && other->start < span.end)
                    span.fadeOut = span.end - other->start;
            }
        }
        spans.push_back(span);
    }
    return spans;
}

} // namespace

// All that belongs to one playing from beginning to end. Advance holds on to it while behaviours
// run, so a Stop from within doesn't destroy it under them.
struct Timeline::Run {
    struct Track {
        Ref<SceneObject> bound;
        std::vector<Span> spans; // of the mixer's inputs
        Playable* mixer = nullptr;
    };

    PlayableGraph graph;
    std::vector<Track> tracks;
    float duration = 0;
    float time = 0;
    // Below 0 until the first frame is done, so a clip that starts at 0 counts as just begun in
    // that frame.
    float lastTime = -1; // of the frame before

    void Process(const Track& track) const {
        Playable& mixer = *track.mixer;
        for (int i = 0; i < mixer.InputCount(); ++i) {
            const Span& span = track.spans[std::size_t(i)];
            Playable& input = mixer.Input(i);
            mixer.SetInputWeight(i, span.WeightAt(time));
            // Before its start an input stays at 0, and after its end at its last moment.
            input.SetTime(Clamp(time - span.start, 0, input.Duration()));
            // Also when the whole clip fell between two frames.
            if (lastTime < span.start && span.start <= time)
                Guard([&] { input.Behaviour().HandlePlay(input); });
            if (span.start <= time && time < span.end)
                Guard([&] { input.Behaviour().ProcessFrame(input, track.bound); });
        }
        mixer.SetTime(time);
        if (lastTime < 0)
            Guard([&] { mixer.Behaviour().HandlePlay(mixer); });
        // After the inputs, so the mixer finds their weights, times and results of this frame. It
        // runs even when no clip has any weight.
        Guard([&] { mixer.Behaviour().ProcessFrame(mixer, track.bound); });
    }
};

void Timeline::Play() {
    Stop();
    // Kept apart until it is complete: if creating a playable throws, there is no run and nothing
    // is registered.
    auto starting = std::make_shared<Run>();
    SceneObject& owner = GetSceneObject();
    for (const Ref<TimelineTrack>& track : GetComponentsInChildren<TimelineTrack>()) {
        const std::vector<Ref<TimelineClip>> clips = track->GetSceneObject().GetComponents<TimelineClip>();
        Playable& mixer = track->CreateTrackMixer(starting->graph, owner, int(clips.size()));
        for (std::size_t i = 0; i < clips.size(); ++i) {
            Playable& input = clips[i]->CreatePlayable(starting->graph, owner);
            input.SetDuration(clips[i]->duration);
            mixer.Connect(int(i), input);
        }
        // Spans and mixer inputs both follow the order of the clips, and Process relies on the
        // shared index.
        starting->tracks.push_back({track->bound, SpansOf(clips), &mixer});
    }
    starting->duration = Duration();
    run = std::move(starting);
    FrameLoop::Add(FrameStage::Animation, Bind<&Timeline::Advance>(this));
}

void Timeline::Stop() {
    // Emptied first, so a behaviour that calls Stop while it is being told finds nothing left to
    // do.
    const std::shared_ptr<Run> stopped = std::exchange(run, nullptr);
    if (!stopped)
        return;
    FrameLoop::Remove(FrameStage::Animation, Bind<&Timeline::Advance>(this));
    for (const auto& playable : stopped->graph.Playables())
        Guard([&] { playable->Behaviour().HandleGraphStop(*playable); });
}

float Timeline::Duration() const {
    float duration = 0;
    for (const Ref<TimelineClip>& clip : GetComponentsInChildren<TimelineClip>())
        duration = std::max(duration, clip->start + clip->duration);
    return duration;
}

void Timeline::HandleStart() {
    if (playsAtStart)
        Play();
}

void Timeline::HandleDisable() { Stop(); }

void Timeline::Advance() {
    // Behaviours may stop it, or start it again.
    const std::shared_ptr<Run> running = run;
    if (!running)
        return;
    // The first frame shows time 0, however long the frame before it took.
    if (running->lastTime >= 0)
        running->time += Time::Delta();
    for (const Run::Track& track : running->tracks)
        if (run == running)
            running->Process(track);
    // Only after all tracks, since each compares its clip starts with the time of the frame
    // before.
    running->lastTime = running->time;
    // The frame at or past the end has been processed by now, so mixers have seen all clips at
    // weight 0 before the graph stops.
    if (run == running && running->time >= running->duration)
        Stop();
}

DESCRIBE(TimelineClip) {
    type.Base<Component>()
        FIELDS(TimelineClip, start, duration, fadeIn, fadeOut);
}

DESCRIBE(TimelineTrack) { type.Base<Component>().Field("bound", &TimelineTrack::bound); }

DESCRIBE(Timeline) { type.Base<Component>().PrivateField("playsAtStart", &Timeline::playsAtStart); }
