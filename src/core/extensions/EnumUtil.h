#pragma once

#include "platform/base/Reflect.h"

#include <limits>

// The values of described enumerations, in ascending order.
namespace Kavrin::Util::BaseLib::EnumUtil {

std::vector<std::int64_t> GetValues(const Type& type);

template <class T>
const std::vector<T>& GetValues() {
    static const auto& values = *[] {
        auto* result = new std::vector<T>;
        for (const std::int64_t value : GetValues(TypeOf<T>()))
            result->push_back(T(value));
        return result;
    }();
    return values;
}

template <class T>
int GetCount() {
    return int(GetValues<T>().size());
}

// The lowest number when there are no values.
template <class T>
int GetMaxValue() {
    return GetValues<T>().empty() ? std::numeric_limits<int>::min() : int(GetValues<T>().back());
}

} // namespace Kavrin::Util::BaseLib::EnumUtil
