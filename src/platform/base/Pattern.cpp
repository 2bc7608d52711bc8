/*
 * Compiles regular expressions with ICU and searches UTF-8 text for them, converting both to ICU's
 * UTF-16 strings first. An expression that fails to compile gives no Pattern.
 */
#include "platform/base/Pattern.h"

#include <unicode/regex.h>

namespace {

icu::UnicodeString ToLibrary(std::string_view text) {
    return icu::UnicodeString::fromUTF8(icu::StringPiece(text.data(), std::int32_t(text.size())));
}

} // namespace

struct Pattern::Library {
    std::unique_ptr<icu::RegexPattern> pattern;
};

std::optional<Pattern> Pattern::TryParse(std::string_view expression) {
    UErrorCode status = U_ZERO_ERROR;
    std::unique_ptr<icu::RegexPattern> parsed(icu::RegexPattern::compile(ToLibrary(expression), 0, status));
    if (U_FAILURE(status))
        return std::nullopt;
    Pattern pattern;
    pattern.library = std::make_shared<Library>(std::move(parsed));
    return pattern;
}

bool Pattern::Matches(std::string_view text) const {
    UErrorCode status = U_ZERO_ERROR;
    // Needs a name of its own, since the matcher refers to this string without copying it.
    const icu::UnicodeString searched = ToLibrary(text);
    const std::unique_ptr<icu::RegexMatcher> matcher(library->pattern->matcher(searched, status));
    // find looks for a match anywhere, so "b" matches "abc". An error during the search counts as
    // no match.
    return U_SUCCESS(status) && matcher->find(status) && U_SUCCESS(status);
}
