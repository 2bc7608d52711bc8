/*
 * Finds and replaces within UTF-8 text: IndexOf searches bytes and converts the position, while
 * ReplaceFirstOccurence leaves the search to the current culture.
 */
#include "core/text/StringBuilderExtensions.h"

#include "platform/base/Culture.h"

namespace Kavrin::Util::BaseLib {

int StringBuilderExtensions::IndexOf(std::string_view stringBuilder, char32_t charToFind) {
    const std::size_t found = stringBuilder.find(ToUtf8(charToFind));
    return found == std::string_view::npos ? -1 : Utf16IndexOf(stringBuilder, found);
}

std::string& StringBuilderExtensions::ReplaceFirstOccurence(std::string& builder, std::string_view oldValue,
                                                            std::string_view newValue) {
    // The match brings its own length, which may differ from that of oldValue. Without one the
    // text stays unchanged.
    if (const auto match = Culture::Current().Find(builder, oldValue))
        builder.replace(match->start, match->length, newValue);
    return builder;
}

} // namespace Kavrin::Util::BaseLib
