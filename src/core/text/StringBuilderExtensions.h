#pragma once

#include "platform/base/Text.h"

#include <string>
#include <string_view>

// For texts that are built up in place. Indexes count UTF-16 units.
namespace Kavrin::Util::BaseLib::StringBuilderExtensions {

// -1 when it isn't there.
int IndexOf(std::string_view stringBuilder, char32_t charToFind);
inline std::string Substring(std::string_view stringBuilder, int startIndex, int length) {
    return ::Substring(stringBuilder, startIndex, length);
}
inline std::string Substring(std::string_view stringBuilder, int startIndex) { return ::Substring(stringBuilder, startIndex); }
std::string& ReplaceFirstOccurence(std::string& builder, std::string_view oldValue, std::string_view newValue);

} // namespace Kavrin::Util::BaseLib::StringBuilderExtensions
