/*
 * Evaluates a curve by wrapping the time into the span of the keys, finding the two keys around it
 * by binary search and blending them with a cubic. The search needs keys sorted by time: SetKeys
 * sorts them, the factories and SetPoints go through it, and AddKey inserts in place.
 */
#include "platform/math/AnimationCurve.h"

#include "platform/math/Scalar.h"
#include "platform/math/Vector2.h"

namespace {

bool IsEarlier(const Keyframe& a, const Keyframe& b) { return a.time < b.time; }

float Wrapped(float time, float start, float length, WrapMode mode) {
    // A single key leaves a length of 0, which can't be repeated, so the time is clamped.
    if (mode == WrapMode::Clamp || length <= 0)
        return Clamp(time, start, start + length);
    return start + (mode == WrapMode::Loop ? Repeat(time - start, length) : PingPong(time - start, length));
}

float Between(const Keyframe& from, const Keyframe& to, float time) {
    // An infinite slope would spoil the cubic, so from's value holds until to's time.
    if (std::isinf(from.outSlope) || std::isinf(to.inSlope))
        return time < to.time ? from.value : to.value;
    const float duration = to.time - from.time;
    const float t = (time - from.time) / duration;
    const float t2 = t * t;
    const float t3 = t2 * t;
    // Slopes are per second while t runs from 0 to 1, hence the factor duration. With flat slopes
    // from 0 to 10, t = 0.25 gives 0.15625 * 10 = 1.5625.
    return (2 * t3 - 3 * t2 + 1) * from.value + (t3 - 2 * t2 + t) * duration * from.outSlope +
           (t3 - t2) * duration * to.inSlope + (3 * t2 - 2 * t3) * to.value;
}

} // namespace

AnimationCurve::AnimationCurve(std::vector<Keyframe> keys) { SetKeys(std::move(keys)); }

AnimationCurve AnimationCurve::Constant(float startTime, float endTime, float value) {
    return Linear(startTime, value, endTime, value);
}

AnimationCurve AnimationCurve::Linear(float startTime, float startValue, float endTime, float endValue) {
    const float slope = startTime == endTime ? 0 : (endValue - startValue) / (endTime - startTime);
    return AnimationCurve({{startTime, startValue, 0, slope}, {endTime, endValue, slope, 0}});
}

AnimationCurve AnimationCurve::EaseInOut(float startTime, float startValue, float endTime, float endValue) {
    return AnimationCurve({{startTime, startValue, 0, 0}, {endTime, endValue, 0, 0}});
}

float AnimationCurve::Evaluate(float time) const {
    if (keys.empty())
        return 0;
    const float start = keys.front().time;
    const float length = keys.back().time - start;
    if (time < start)
        time = Wrapped(time, start, length, preWrapMode);
    else if (time > start + length)
        time = Wrapped(time, start, length, postWrapMode);

    // Finds the first key later than time. The key before it is not later, so duration in Between
    // is above 0. Of keys at the same time, the last one counts.
    const auto next = std::upper_bound(keys.begin(), keys.end(), Keyframe{.time = time}, IsEarlier);
    if (next == keys.begin())
        return keys.front().value;
    if (next == keys.end())
        return keys.back().value;
    return Between(*(next - 1), *next, time);
}

void AnimationCurve::SetKeys(std::vector<Keyframe> value) {
    keys = std::move(value);
    std::stable_sort(keys.begin(), keys.end(), IsEarlier);
}

void AnimationCurve::AddKey(const Keyframe& key) {
    // Goes in after keys of the same time, as the stable sort would place it.
    keys.insert(std::upper_bound(keys.begin(), keys.end(), key, IsEarlier), key);
}

void AnimationCurve::SetPoints(const std::vector<Vector2>& value) {
    std::vector<Keyframe> result;
    for (const Vector2& point : value)
        result.push_back({.time = point.x, .value = point.y});
    // Sorts before the slopes are taken, since they join neighbours in time. Points (0, 0) and (2,
    // 6) get slope 3.
    SetKeys(std::move(result));
    for (std::size_t i = 1; i < keys.size(); ++i) {
        const float duration = keys[i].time - keys[i - 1].time;
        const float slope = duration > 0 ? (keys[i].value - keys[i - 1].value) / duration : 0;
        keys[i - 1].outSlope = keys[i].inSlope = slope;
    }
}
