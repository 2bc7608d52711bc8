/*
 * Forwards to MathUtil's Approximately, so both names compare floats by the same rule.
 */
#pragma once

#include "core/math/MathUtil.h"

namespace Kavrin::Util::BaseLib::FloatExtensions {

inline bool Approximately(float value, float otherValue) { return MathUtil::Approximately(value, otherValue); }

} // namespace Kavrin::Util::BaseLib::FloatExtensions
