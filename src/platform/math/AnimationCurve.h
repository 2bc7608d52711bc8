#pragma once

#include <cstdint>
#include <vector>

template <class T>
class TypeBuilder;
struct Vector2;

struct Keyframe {
    float time = 0;
    float value = 0;
    // How the value changes per second just before and just after the key. Infinite: it jumps.
    float inSlope = 0;
    float outSlope = 0;
};

// What a curve does before its first and after its last key.
enum class WrapMode : std::uint8_t {
    Clamp,
    Loop,
    PingPong,
};

void DescribeType(TypeBuilder<Keyframe>& type);
void DescribeType(TypeBuilder<WrapMode>& type);

// A value over time: cubic between its keys, which are sorted by time.
class AnimationCurve {
public:
    AnimationCurve() = default;
    explicit AnimationCurve(std::vector<Keyframe> keys);

    static AnimationCurve Constant(float startTime, float endTime, float value);
    static AnimationCurve Linear(float startTime, float startValue, float endTime, float endValue);
    static AnimationCurve EaseInOut(float startTime, float startValue, float endTime, float endValue);

    // 0 without keys.
    float Evaluate(float time) const;

    const std::vector<Keyframe>& Keys() const { return keys; }
    void SetKeys(std::vector<Keyframe> value);
    void AddKey(const Keyframe& key);
    // Straight from point to point: x is the time, y the value. Data files may give these in place of the keys.
    void SetPoints(const std::vector<Vector2>& value);

    WrapMode PreWrapMode() const { return preWrapMode; }
    WrapMode PostWrapMode() const { return postWrapMode; }
    void SetPreWrapMode(WrapMode value) { preWrapMode = value; }
    void SetPostWrapMode(WrapMode value) { postWrapMode = value; }

private:
    std::vector<Keyframe> keys;
    WrapMode preWrapMode = WrapMode::Clamp;
    WrapMode postWrapMode = WrapMode::Clamp;

public:
    static void DescribeOwnType(TypeBuilder<AnimationCurve>& type);
};
