#include "core/extensions/ListExtensions.h"

#include "platform/base/Culture.h"
#include "platform/base/Text.h"

namespace Kavrin::Util::BaseLib::ListExtensions {

namespace {

bool AreEqual(const std::string& left, const std::string& right, StringComparison comparisonMode) {
    switch (comparisonMode) {
    case StringComparison::CurrentCulture:
        return Culture::Current().Compare(left, right) == 0;
    case StringComparison::CurrentCultureIgnoreCase:
        return Culture::Current().Compare(left, right, true) == 0;
    case StringComparison::OrdinalIgnoreCase:
        return EqualsIgnoreCase(left, right);
    case StringComparison::Ordinal:
        break;
    }
    return left == right;
}

} // namespace

void MergeStringList(std::vector<std::string>& toList, const std::vector<std::string>& fromList,
                     StringComparison comparisonMode) {
    for (const std::string& text : fromList)
        if (std::none_of(toList.begin(), toList.end(),
                         [&](const std::string& other) { return AreEqual(text, other, comparisonMode); }))
            toList.push_back(text);
}

} // namespace Kavrin::Util::BaseLib::ListExtensions
