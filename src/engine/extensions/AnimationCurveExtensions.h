#pragma once

#include "platform/math/AnimationCurve.h"

namespace Kavrin::Util::EngineLib::AnimationCurveExtensions {

// Of the first and the last key; 0 without keys.
inline float StartTime(const AnimationCurve& curve) { return curve.Keys().empty() ? 0 : curve.Keys().front().time; }
inline float EndTime(const AnimationCurve& curve) { return curve.Keys().empty() ? 0 : curve.Keys().back().time; }
inline float Duration(const AnimationCurve& curve) { return EndTime(curve) - StartTime(curve); }

// At a part of the duration, counted from 0, not from the first key.
inline float EvaluatePercent(const AnimationCurve& curve, float fraction) {
    return curve.Evaluate(Duration(curve) * fraction);
}

} // namespace Kavrin::Util::EngineLib::AnimationCurveExtensions
