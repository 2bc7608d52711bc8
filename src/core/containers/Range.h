#pragma once

namespace Kavrin::Util::BaseLib {

// Both ends belong to it.
template <class T>
struct Range {
    T LowerBound{};
    T UpperBound{};

    T Clamp(const T& value) const { return value < LowerBound ? LowerBound : UpperBound < value ? UpperBound : value; }
    bool IsInRange(const T& value) const { return !(value < LowerBound) && !(UpperBound < value); }
};

} // namespace Kavrin::Util::BaseLib
