#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

// Filters that stop at a number of texts; 0 and less is no limit. None when there is nothing to look for.
namespace Kavrin::Util::BaseLib::StringListExtensions {

using TextList = std::vector<std::string>;

// By the rules of the player's culture.
std::optional<TextList> BeginsWith(const TextList& collection, std::string_view prefix, int maximumNumberOfElement = 0);
std::optional<TextList> StringsContaining(const TextList& collection, std::string_view searchedString,
                                          int maximumNumberOfElement = 0);
// None also for an invalid expression.
std::optional<TextList> ThatMatch(const TextList& collection, std::string_view regexPattern,
                                  int maximumNumberOfElement = 0);

} // namespace Kavrin::Util::BaseLib::StringListExtensions
