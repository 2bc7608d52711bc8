/*
 * Averages animation curves that play at the same time. Evaluate adds each curve's contribution to
 * a running value and weight, and Blend divides one by the other. The sums are not reset, so a
 * reused instance would mix in the previous frame. The wider structs run one Blender per
 * component, which lets a component have fewer curves than its neighbours.
 */
#pragma once

#include "core/math/MathUtil.h"
#include "engine/records/Optional.h"

namespace Kavrin::Audio {

// The value of several curves at once, each by its weight: fresh for every frame, Evaluate for each, then Blend. Curves
// that aren't set don't count.
struct Blender {
    float value = 0;
    float weight = 0;

    void Evaluate(const OptionalAnimationCurve& curve, float inputWeight, float time) {
        value += curve.Blending(time) * inputWeight;
        // The weight grows by the curve's own weight too, so Blend evens out inputs that don't add
        // up to 1. If Blending gives 2 and 4, both curves weigh 1 and both inputs are 0.25, value
        // is 1.5, weight 0.5 and the blend 3.
        weight += curve.Weight() * inputWeight;
    }
    // Without weight the plain sum is returned, which avoids dividing by zero.
    float Blend() const { return ShouldBlend() ? value / weight : value; }
    // Whether any curve counted.
    bool ShouldBlend() const { return !Util::BaseLib::MathUtil::Approximately(weight, 0); }
};

struct Blender2 {
    Blender x;
    Blender y;

    void Evaluate(const OptionalAnimationCurve& curveX, const OptionalAnimationCurve& curveY, float weight, float time) {
        x.Evaluate(curveX, weight, time);
        y.Evaluate(curveY, weight, time);
    }
    // One component is enough, so ask x and y separately before using either result.
    bool ShouldBlend() const { return x.ShouldBlend() || y.ShouldBlend(); }
};

struct Blender3 {
    Blender x;
    Blender y;
    Blender z;

    void Evaluate(const OptionalAnimationCurve& curveX, const OptionalAnimationCurve& curveY,
                  const OptionalAnimationCurve& curveZ, float weight, float time) {
        x.Evaluate(curveX, weight, time);
        y.Evaluate(curveY, weight, time);
        z.Evaluate(curveZ, weight, time);
    }
    bool ShouldBlend() const { return x.ShouldBlend() || y.ShouldBlend() || z.ShouldBlend(); }
};

struct Blender4 {
    Blender x;
    Blender y;
    Blender z;
    Blender w;

    void Evaluate(const OptionalAnimationCurve& curveX, const OptionalAnimationCurve& curveY,
                  const OptionalAnimationCurve& curveZ, const OptionalAnimationCurve& curveW, float weight, float time) {
        x.Evaluate(curveX, weight, time);
        y.Evaluate(curveY, weight, time);
        z.Evaluate(curveZ, weight, time);
        w.Evaluate(curveW, weight, time);
    }
    bool ShouldBlend() const {
        return x.ShouldBlend() || y.ShouldBlend() || z.ShouldBlend() || w.ShouldBlend();
    }
};

} // namespace Kavrin::Audio
