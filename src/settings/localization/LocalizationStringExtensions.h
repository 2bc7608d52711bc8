#pragma once

#include <string>
#include <string_view>

namespace LocalizationStringExtensions {

// By the rules of the language with this code, "tr_TR".
std::string ToUpper(std::string_view text, std::string_view languageCode);

} // namespace LocalizationStringExtensions
