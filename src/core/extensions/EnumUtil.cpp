#include "core/extensions/EnumUtil.h"

#include <algorithm>

namespace Kavrin::Util::BaseLib::EnumUtil {

std::vector<std::int64_t> GetValues(const Type& type) {
    std::vector<std::int64_t> values;
    for (const EnumerationValue& value : type.EnumerationValues())
        values.push_back(value.value);
    std::sort(values.begin(), values.end());
    return values;
}

} // namespace Kavrin::Util::BaseLib::EnumUtil
