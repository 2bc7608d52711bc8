#pragma once

#include <utility>

namespace Kavrin::Util::BaseLib {

// The result of a lookup, and whether it was made: a lookup that found nothing is remembered, too.
template <class T>
class NLazy {
public:
    NLazy() = default;
    NLazy(T value) : isAssigned(true), value(std::move(value)) {}

    bool IsAssigned() const { return isAssigned; }
    const T& Value() const { return value; }
    operator const T&() const { return value; }

    void ClearValue() { *this = NLazy(); }

private:
    bool isAssigned = false;
    T value{};
};

} // namespace Kavrin::Util::BaseLib
