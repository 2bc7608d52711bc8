#pragma once

#include "core/delegates/NOrderedDelegate.h"

#include <type_traits>

namespace Kavrin::Util::BaseLib {

// For delegates that may be missing.
class NDelegateExtensions {
public:
    template <class... T>
    static void DispatchIfNotNull(const NDelegate<T...>* delegate, const std::type_identity_t<T>&... value) {
        if (delegate)
            delegate->Dispatch(value...);
    }
    template <class... T>
    static void DispatchIfNotNull(const NOrderedDelegate<T...>* delegate, const std::type_identity_t<T>&... value) {
        if (delegate)
            delegate->Dispatch(value...);
    }
};

} // namespace Kavrin::Util::BaseLib
