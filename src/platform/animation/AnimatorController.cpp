/*
 * Resolves the names in a controller's data into pointers and indices that can be played without
 * further searching. States() does this on first use and keeps the result; it pulls in clips
 * through FindClip, which caches them by name and numbers them. The results point into clips,
 * states and the model, so these must stay unchanged once the states are resolved.
 */
#include "platform/animation/AnimatorController.h"

#include "platform/assets/Model.h"
#include "platform/base/Exception.h"

#include <algorithm>

namespace {

// Smooth, and between two keys never above or below both.
AnimationCurve CurveThrough(const std::vector<float>& times, const std::vector<float>& values) {
    // Surplus times or values without a partner are ignored.
    const std::size_t count = std::min(times.size(), values.size());
    // Two keys at the same time count as flat, which avoids a division by zero.
    const auto slopeAfter = [&](std::size_t i) {
        const float duration = times[i + 1] - times[i];
        return duration > 0 ? (values[i + 1] - values[i]) / duration : 0;
    };
    std::vector<Keyframe> keys;
    for (std::size_t i = 0; i < count; ++i) {
        float slope = 0;
        // The first and last key have one neighbour and take the slope toward it; a single key
        // stays flat.
        if (count > 1 && (i == 0 || i + 1 == count))
            slope = slopeAfter(i == 0 ? 0 : i - 1);
        else if (count > 1)
            if (const float before = slopeAfter(i - 1), after = slopeAfter(i); before * after > 0)
                slope = 2 * before * after / (before + after);
        keys.push_back({times[i], values[i], slope, slope});
    }
    return AnimationCurve(std::move(keys));
}

} // namespace

const std::vector<AnimatorController::State>& AnimatorController::States() const {
    if (!foundStates.empty())
        return foundStates;
    // Built aside, so that a missing name throws without leaving half a list that later calls
    // would take for complete.
    std::vector<State> found;
    for (const AnimatorState& source : states) {
        State& state = found.emplace_back();
        state.source = &source;
        for (const ClipAt& point : source.blend)
            state.clips.push_back(&FindClip(point.clip));
        if (state.clips.empty())
            state.clips.push_back(&FindClip(source.clip.empty() ? source.name : source.clip));
        if (source.next.empty())
            continue;
        // States are resolved in their stored order, so this index fits both lists.
        state.next = FindState(source.next);
        if (state.next < 0)
            throw KeyNotFoundException(Name() + ": after \"" + source.name + "\" comes the missing state \"" +
                                       source.next + "\"");
    }
    return foundStates = std::move(found);
}

const AnimatorController::Clip& AnimatorController::FindClip(const std::string& name) const {
    if (const auto known = foundClips.find(name); known != foundClips.end())
        return known->second;

    Clip clip;
    // Numbers run without gaps, because a clip enters the map only after everything in it was
    // found. Map entries don't move, so the returned reference outlasts later insertions.
    clip.number = int(foundClips.size());
    const auto own = std::find_if(clips.begin(), clips.end(), [&](const AnimationClip& one) { return one.name == name; });
    if (own != clips.end()) {
        clip.source = &*own;
        for (const AnimatedValue& value : own->values) {
            clip.curves.push_back(CurveThrough(value.times, value.values));
            clip.length = value.times.empty() ? clip.length : std::max(clip.length, value.times.back());
        }
    }
    // The controller's own clip hides one of the same name in the model, and may move no skeleton
    // at all.
    const std::string& move = clip.source ? clip.source->move : name;
    if (!move.empty()) {
        clip.move = model ? model->FindClip(move) : nullptr;
        if (!clip.move)
            throw KeyNotFoundException(Name() + ": there is no clip \"" + move + "\"");
        clip.length = std::max(clip.length, clip.move->length);
    }
    // A set length wins over the longest part: keys up to 1.2 s and a move of 1.5 s give 1.5, but
    // a set length of 1 gives 1.
    if (clip.source && clip.source->length > 0)
        clip.length = clip.source->length;
    return foundClips.emplace(name, std::move(clip)).first->second;
}

int AnimatorController::FindState(std::string_view name) const {
    const auto found =
        std::find_if(states.begin(), states.end(), [name](const AnimatorState& state) { return state.name == name; });
    return found == states.end() ? -1 : int(found - states.begin());
}

// A state that lists triggers no longer answers to its own name. When several states match, the
// first one wins.
int AnimatorController::FindTriggered(std::string_view trigger) const {
    const auto found = std::find_if(states.begin(), states.end(), [trigger](const AnimatorState& state) {
        return state.triggers.empty()
                   ? state.name == trigger
                   : std::find(state.triggers.begin(), state.triggers.end(), trigger) != state.triggers.end();
    });
    return found == states.end() ? -1 : int(found - states.begin());
}

const Skeleton* AnimatorController::GetSkeleton() const {
    return model && !model->GetSkeleton().joints.empty() ? &model->GetSkeleton() : nullptr;
}

DESCRIBE(AnimatorController) {
    type.Base<DataAsset>()
        FIELDS(AnimatorController, model, clips, states);
}
