#include "core/extensions/StringListExtensions.h"

#include "core/extensions/ListExtensions.h"
#include "platform/base/Culture.h"
#include "platform/base/Pattern.h"

namespace Kavrin::Util::BaseLib::StringListExtensions {

std::optional<TextList> BeginsWith(const TextList& collection, std::string_view prefix, int maximumNumberOfElement) {
    if (prefix.empty())
        return std::nullopt;
    return ListExtensions::FilterByCriteria(
        collection, [&](const std::string& text) { return Culture::Current().StartsWith(text, prefix); },
        maximumNumberOfElement);
}

std::optional<TextList> StringsContaining(const TextList& collection, std::string_view searchedString,
                                          int maximumNumberOfElement) {
    if (searchedString.empty())
        return std::nullopt;
    return ListExtensions::FilterByCriteria(
        collection, [&](const std::string& text) { return text.find(searchedString) != std::string::npos; },
        maximumNumberOfElement);
}

std::optional<TextList> ThatMatch(const TextList& collection, std::string_view regexPattern,
                                  int maximumNumberOfElement) {
    const std::optional<Pattern> pattern = Pattern::TryParse(regexPattern);
    if (regexPattern.empty() || !pattern)
        return std::nullopt;
    return ListExtensions::FilterByCriteria(
        collection, [&](const std::string& text) { return pattern->Matches(text); }, maximumNumberOfElement);
}

} // namespace Kavrin::Util::BaseLib::StringListExtensions
