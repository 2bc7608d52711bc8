/*
 * Shortens, groups and trims integers for display and checks numbers by their Luhn sum, all
 * without state. Both forms of LuhnCheck end in GetCheckValue, which gets the digits turned round.
 */
#include "core/text/NumbersUtil.h"

#include <vector>

namespace Kavrin::Util::BaseLib {

std::string NumbersUtil::ConvertNumberToKMBString(std::int64_t number) {
    // Unsigned subtraction also gives the size of the lowest int64, which has no positive
    // counterpart.
    const std::uint64_t size = number < 0 ? 0 - std::uint64_t(number) : std::uint64_t(number);
    const std::string sign = number < 0 ? "-" : "";
    if (size < 10'000)
        return sign + std::to_string(size);
    if (size < 10'000'000)
        return sign + std::to_string(size / 1'000) + ThousandChar;
    if (size < 10'000'000'000)
        return sign + std::to_string(size / 1'000'000) + MillionChar;
    return sign + std::to_string(size / 1'000'000'000) + BillionChar;
}

std::string NumbersUtil::NumberToStringWithSeparators(std::int64_t number, char separator) {
    std::string text = std::to_string(number);
    // Works from the right, so positions still to come don't move: 1234567 is split at 4, then at
    // 1.
    if (number > 0)
        for (std::size_t rest = text.size(); rest > 3;)
            text.insert(rest -= 3, 1, separator);
    return text;
}

std::int32_t NumbersUtil::NumberWithoutTrailingZeros(std::int32_t number) {
    // Without the test for 0 the loop would never end, as 0 % 10 is 0.
    while (number != 0 && number % 10 == 0)
        number /= 10;
    return number;
}

bool NumbersUtil::LuhnCheck(std::string_view digits) {
    std::vector<int> values;
    for (auto digit = digits.rbegin(); digit != digits.rend(); ++digit)
        values.push_back(*digit - '0');
    return !values.empty() && GetCheckValue(values) == 0;
}

bool NumbersUtil::LuhnCheck(std::int64_t number) { return LuhnCheck(std::to_string(number)); }

int NumbersUtil::GetCheckValue(std::span<const int> digits) {
    int sum = 0;
    // Doubled digits above 9 lose 9. For 18 the digits come as 8, 1 and give 8 + 2 = 10, so 0.
    for (std::size_t i = 0; i < digits.size(); ++i)
        sum += i % 2 == 0 ? digits[i] : digits[i] < 5 ? digits[i] * 2 : digits[i] * 2 - 9;
    return sum % 10;
}

} // namespace Kavrin::Util::BaseLib
