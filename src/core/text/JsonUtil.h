#pragma once

#include <array>
#include <string>
#include <string_view>

namespace Kavrin::Util::BaseLib::JsonUtil {

// For use between the quotation marks of a JSON text; holds printable ASCII only.
std::string EscapeJsonString(std::string_view value);
// The low 16 bits.
void IntToHex(int n, std::array<char, 4>& hex);

} // namespace Kavrin::Util::BaseLib::JsonUtil
