#pragma once

#include <string>
#include <string_view>

namespace RTLService {

// Arabic letters change their form with their neighbours. Gives each the character of its form; lam and alef become one.
// The order stays, and so does everything else.
std::u32string JoinArabicLetters(std::u32string_view text);

} // namespace RTLService
