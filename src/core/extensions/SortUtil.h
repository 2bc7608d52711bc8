#pragma once

#include <optional>

namespace Kavrin::Util::BaseLib::SortUtil {

// What is none comes first; no value when both are there, and the caller compares them.
template <class T>
std::optional<int> CompareForNull(const T& x, const T& y) {
    const bool isX = x != nullptr;
    const bool isY = y != nullptr;
    if (isX && isY)
        return std::nullopt;
    return int(isX) - int(isY);
}

} // namespace Kavrin::Util::BaseLib::SortUtil
