#pragma once

#include <string>
#include <string_view>

namespace LocalizationStringExtensions {

// With the capitals of Turkish, Greek and Romanian, where the code names one of them.
std::string ToUpper(std::string_view text, std::string_view languageCode);

} // namespace LocalizationStringExtensions
