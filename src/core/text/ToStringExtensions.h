#pragma once

#include <string>

namespace Kavrin::Util::BaseLib::ToStringExtensions {

// The same in every culture.
inline std::string ToStringLookup(int value) { return std::to_string(value); }

} // namespace Kavrin::Util::BaseLib::ToStringExtensions
