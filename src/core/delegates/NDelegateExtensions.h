#pragma once

#include "core/delegates/NOrderedDelegate.h"

#include <type_traits>

// For delegates that may be missing.
namespace Kavrin::Util::BaseLib::NDelegateExtensions {

template <class... T>
void DispatchIfNotNull(const NDelegate<T...>* delegate, const std::type_identity_t<T>&... value) {
    if (delegate)
        delegate->Dispatch(value...);
}
template <class... T>
void DispatchIfNotNull(const NOrderedDelegate<T...>* delegate, const std::type_identity_t<T>&... value) {
    if (delegate)
        delegate->Dispatch(value...);
}

} // namespace Kavrin::Util::BaseLib::NDelegateExtensions
