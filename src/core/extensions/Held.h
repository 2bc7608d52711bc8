#pragma once

#include <ranges>
#include <type_traits>

namespace Kavrin::Util::BaseLib {

// Containers come as they are, or through something that may be none: a pointer, a Ptr, an optional. The address of the
// container, or nullptr.
template <class C>
auto* Held(C& container) {
    if constexpr (requires { container.begin(); })
        return &container;
    else
        return container ? &*container : nullptr;
}

template <class C>
using HeldType = std::remove_cvref_t<decltype(*Held(std::declval<C&>()))>;
template <class C>
using ElementOf = std::remove_cvref_t<decltype(*std::declval<HeldType<C>&>().begin())>;

} // namespace Kavrin::Util::BaseLib
