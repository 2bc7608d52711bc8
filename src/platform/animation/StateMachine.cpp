/*
 * Moves a stack of playing states through time, where a newer state covers the older ones by its
 * weight. Start, Enter and Play push onto the stack. The public Advance first drops what is
 * hidden, then moves the rest and goes on to the next state once the newest has ended; the private
 * one moves a single state and tells its events. ClipsOf picks clips by the parameters, and
 * lengths and events follow from its choice. Enter needs the controller that Start sets.
 */
#include "platform/animation/StateMachine.h"

#include "platform/math/Scalar.h"

void StateMachine::Start(const AnimatorController& value) {
    playing.clear();
    controller = &value;
    if (!controller->States().empty())
        playing.push_back({});
}

void StateMachine::Stop() {
    playing.clear();
    controller = nullptr;
}

void StateMachine::Enter(int state) {
    playing.push_back({.state = state, .fade = controller->States().at(std::size_t(state)).source->fade});
}

// Without a fade its weight is 1 at once, so the next Advance removes whatever lies below it.
void StateMachine::Play(int state, float progress) { playing.push_back({.state = state, .progress = progress}); }

float StateMachine::Parameter(std::string_view name) const {
    const auto found = parameters.find(name);
    return found == parameters.end() ? 0 : found->second;
}

void StateMachine::SetParameter(std::string_view name, float value) {
    const auto found = parameters.find(name);
    if (found == parameters.end())
        parameters.emplace(name, value);
    else
        found->second = value;
}

void StateMachine::Advance(float seconds, const EventVisitor& visitEvent) {
    // What was covered completely has been shown for the last time.
    for (std::size_t i = playing.size(); i-- > 1;) {
        if (WeightOf(playing[i]) >= 1) {
            // The search runs from the top, so with weights 1, 1 and 0.4 the first state goes and
            // the other two stay.
            playing.erase(playing.begin(), playing.begin() + std::ptrdiff_t(i));
            break;
        }
    }
    if (playing.empty())
        return;
    // States that fade out still move, but tell no events.
    for (std::size_t i = 0; i + 1 < playing.size(); ++i)
        Advance(playing[i], seconds, {});
    Advance(playing.back(), seconds, visitEvent);

    // A copy, because Enter adds to the vector and may move its elements.
    const Playing newest = playing.back();
    const AnimatorController::State& state = controller->States()[std::size_t(newest.state)];
    if (state.next < 0 || newest.progress < 1)
        return;
    const float speed = state.source->speed;
    // Progress 1.25 in a state of 2 seconds at speed 1 is half a second late, and the next state
    // starts with that half second.
    const float late = speed > 0 ? (newest.progress - 1) * LengthOf(newest.state) / speed : 0;
    Enter(state.next);
    Advance(playing.back(), late, visitEvent);
}

void StateMachine::Advance(Playing& one, float seconds, const EventVisitor& visitEvent) const {
    const AnimatorState& source = *controller->States()[std::size_t(one.state)].source;
    const float length = LengthOf(one.state);
    const float before = one.progress;
    one.age += seconds;
    one.progress = length > 0 ? before + seconds * source.speed / length : 1;

    const Mix mix = ClipsOf(one.state);
    // Of two blended clips the one with the greater part tells its events; at exactly one half it
    // is the second.
    const AnimationClip* clip = (mix.part < 0.5f ? mix.first : mix.second)->source;
    if (visitEvent && clip && length > 0) {
        for (const AnimationEvent& event : clip->events) {
            const float at = event.time / length;
            // Counts how often the event's place falls into the stretch from before, included, to
            // the new progress, excluded. A loop going from 0.9 to 1.2 passes an event at 0.1
            // once: 2 - 1.
            const int times = source.loops ? CeilToInt(one.progress - at) - CeilToInt(before - at)
                                           : int(before <= at && at < one.progress);
            for (int i = 0; i < times; ++i)
                visitEvent(event);
        }
    }
    // Only after the count, which needs the progress beyond 1.
    if (source.loops)
        one.progress = Repeat(one.progress, 1);
}

float StateMachine::WeightOf(const Playing& one) {
    return one.fade > 0 ? SmoothStep(0, 1, one.age / one.fade) : 1;
}

StateMachine::Mix StateMachine::ClipsOf(int index) const {
    const AnimatorController::State& state = controller->States()[std::size_t(index)];
    const std::vector<ClipAt>& points = state.source->blend;
    if (points.size() < 2)
        return {state.clips.front(), state.clips.front(), 0};
    const float value = Parameter(state.source->parameter);
    std::size_t upper = 1;
    // Needs points in rising order. With points at 0, 1 and 3 the value 2 ends between the last
    // two.
    while (upper + 1 < points.size() && points[upper].at < value)
        ++upper;
    return {state.clips[upper - 1], state.clips[upper], InverseLerp(points[upper - 1].at, points[upper].at, value)};
}

float StateMachine::LengthOf(int state) const {
    const Mix mix = ClipsOf(state);
    return Lerp(mix.first->length, mix.second->length, mix.part);
}
