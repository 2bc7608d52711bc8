/*
 * Compares two Vector4 values through MathUtil, whose comparison for them is relative.
 */
#pragma once

#include "core/math/MathUtil.h"

namespace Kavrin::Util::BaseLib::Vector4Extensions {

inline bool Approximately(const Vector4& a, const Vector4& b) { return MathUtil::Approximately(a, b); }

} // namespace Kavrin::Util::BaseLib::Vector4Extensions
