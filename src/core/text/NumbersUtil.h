#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>

// Numbers as players read them, and the check digit of long ones.
namespace Kavrin::Util::BaseLib::NumbersUtil {

inline constexpr const char* ThousandChar = "K";
inline constexpr const char* MillionChar = "M";
inline constexpr const char* BillionChar = "B";

// "9999", "10K", "12M": never more than four digits below ten billion, and nothing is rounded up.
std::string ConvertNumberToKMBString(std::int64_t number);
// "1,234,567"; below 0 the plain number.
std::string NumberToStringWithSeparators(std::int64_t number, char separator);
std::int32_t NumberWithoutTrailingZeros(std::int32_t number);

// By the Luhn algorithm. Only for digits.
bool LuhnCheck(std::string_view digits);
bool LuhnCheck(std::int64_t number);
// 0 for a right one. The last digit comes first.
int GetCheckValue(std::span<const int> digits);

} // namespace Kavrin::Util::BaseLib::NumbersUtil
