/*
 * Runs a table of integers through the shortened and the grouped form, then checks the removal of
 * trailing zeros and the Luhn digit.
 */
#include "core/text/NumbersUtil.h"

#include <gtest/gtest.h>

#include <limits>

using namespace Kavrin::Util::BaseLib;

// Shortening starts at five digits and cuts instead of rounding, so 9999999 becomes 9999K.
// Negative numbers keep their sign but get no separators. The smallest 64-bit value is in the
// table because its magnitude does not fit the type.
TEST(NumbersUtil, ShortAndGroupedNumbers) {
    const struct {
        std::int64_t number;
        const char* shortened;
        const char* grouped;
    } cases[] = {
        {0, "0", "0"},
        {999, "999", "999"},
        {1000, "1000", "1,000"},
        {9999, "9999", "9,999"},
        {10000, "10K", "10,000"},
        {9999999, "9999K", "9,999,999"},
        {10000000, "10M", "10,000,000"},
        {12345678, "12M", "12,345,678"},
        {10000000000, "10B", "10,000,000,000"},
        {-15000, "-15K", "-15000"},
        {std::numeric_limits<std::int64_t>::min(), "-9223372036B", "-9223372036854775808"},
    };
    for (const auto& [number, shortened, grouped] : cases) {
        EXPECT_EQ(NumbersUtil::ConvertNumberToKMBString(number), shortened);
        EXPECT_EQ(NumbersUtil::NumberToStringWithSeparators(number, ','), grouped);
    }
    EXPECT_EQ(NumbersUtil::NumberWithoutTrailingZeros(-1200), -12);
    EXPECT_EQ(NumbersUtil::NumberWithoutTrailingZeros(0), 0);
}

TEST(NumbersUtil, ChecksTheLastDigit) {
    EXPECT_TRUE(NumbersUtil::LuhnCheck("79927398713"));
    EXPECT_TRUE(NumbersUtil::LuhnCheck(79927398713));
    // With 3 at the end the Luhn sum is 70; with 0 it is 67, no multiple of ten.
    EXPECT_FALSE(NumbersUtil::LuhnCheck("79927398710"));
    EXPECT_FALSE(NumbersUtil::LuhnCheck(""));
}
