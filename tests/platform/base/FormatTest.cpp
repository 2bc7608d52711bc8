#include "platform/base/Exception.h"
#include "platform/base/Format.h"
#include "platform/base/Guid.h"
#include "platform/base/Parse.h"

#include <gtest/gtest.h>

#include <limits>

namespace {

enum class Foot { Left, Right = 4 };
REFLECT_ENUM(Foot, Left, Right);

struct Named {
    std::string ToString() const { return "named"; }
};

template <class T>
struct Case {
    T value;
    const char* format;
    const char* text;
};

template <class T>
void Check(std::initializer_list<Case<T>> cases) {
    for (const Case<T>& expected : cases)
        EXPECT_EQ(ToInvariantText(expected.value, expected.format), expected.text) << expected.value << " as " << expected.format;
}

} // namespace

TEST(Format, WholeNumbers) {
    Check<int>({{7, "", "7"}, {7, "D2", "07"}, {-7, "D3", "-007"}, {1234567, "N0", "1,234,567"}, {-5, "x", "fffffffb"},
                {255, "X4", "00FF"}, {5, "F1", "5.0"}, {12, "00000", "00012"}, {1234, "#,##0", "1,234"}, {0, "#", ""},
                {5, "+0;-0;none", "+5"}, {-5, "+0;(0);none", "(5)"}, {0, "+0;-0;none", "none"}, {1234567, "0,,", "1"},
                {1234567, "000-0000", "123-4567"}, {std::numeric_limits<int>::min(), "", "-2147483648"}});
    Check<std::uint64_t>({{18446744073709551615u, "", "18446744073709551615"}, {18446744073709551615u, "N0", "18,446,744,073,709,551,615"}});
    Check<std::int64_t>({{std::numeric_limits<std::int64_t>::min(), "", "-9223372036854775808"}});
}

TEST(Format, BrokenNumbersRoundAsPeopleDo) {
    Check<double>({{0.25, "", "0.25"}, {2.0, "", "2"}, {0.1 + 0.2, "", "0.3"}, {1e15, "", "1E+15"}, {123456789012345.0, "", "123456789012345"},
                   {0.0001, "", "0.0001"}, {0.000015, "", "1.5E-05"}, {2.675, "0.00", "2.68"}, {0.125, "F2", "0.13"}, {9.999, "0.00", "10.00"},
                   {0.004, "0.00", "0.00"}, {-0.004, "0.00", "0.00"}, {-1.5, "0.0", "-1.5"}, {1.5, "0.###", "1.5"}, {1, "0.###", "1"},
                   {0.5, "#.#", ".5"}, {0.256, "0%", "26%"}, {0.256, "P0", "26%"}, {1234.5, "#,##0.00 'm'", "1,234.50 m"},
                   {0.05, "0.0", "0.1"}, {0, "N2", "0.00"}, {1.0 / 0.0, "0.00", "Infinity"}});
    Check<float>({{0.1f, "", "0.1"}, {72.5f, "", "72.5"}, {16777216.0f, "", "16777216"}, {1234.565f, "0.00", "1234.57"}, {1e10f, "", "1E+10"}});
    EXPECT_THROW(ToInvariantText(1.5, "D2"), FormatException);
    EXPECT_THROW(ToInvariantText(1, "Q"), FormatException);
}

TEST(Format, PutsValuesIntoTexts) {
    EXPECT_EQ(Format("{{{0}}} {1,5:D2}|{2,-4}|{0}", 1, 7, "é"), "{1}    07|é   |1");
    EXPECT_EQ(Format("{0} {1} {2} {3} {4}", true, Foot::Right, Foot(9), Named(), 'x'), "True Right 9 named x");
    EXPECT_EQ(Format("[{0}{1}{2}]", std::optional<int>(), nullptr, Ptr<Named>()), "[]");
    EXPECT_EQ(Format("{0:D}", Foot::Right), "4");
    EXPECT_EQ(Format("{0:HH:mm} {1}", DateTime(2016, 5, 14, 9, 5, 0), TimeSpan(1, 2, 3)), "09:05 01:02:03");
    EXPECT_EQ(Format("no parts %s %n"), "no parts %s %n");
    for (const char* broken : {"{", "}", "{0", "{0}}", "{}", "{x}", "{1}", "{0,}", "{-1}", "{0,9999999}", "{0:{1}}", "{99999999999}"})
        EXPECT_THROW(Format(broken, 1), FormatException) << broken;
}

TEST(Parse, TakesWholeTextsOnly) {
    EXPECT_EQ(Parse<int>(" -12 "), -12);
    EXPECT_EQ(Parse<int>("+12"), 12);
    EXPECT_EQ(Parse<double>("1,234.5e1"), 12345);
    EXPECT_EQ(Parse<bool>("true "), true);
    for (const char* text : {"", " ", "1.5", "12a", "+-1", "1,000", "0x10", "٣"})
        EXPECT_THROW(Parse<int>(text), FormatException) << text;
    EXPECT_THROW(Parse<int>("2147483648"), OverflowException);
    EXPECT_EQ(TryParse<std::uint8_t>("256"), std::nullopt);
    EXPECT_EQ(TryParse<float>("."), std::nullopt);
}

TEST(Guid, IsRandomInTheUsualForm) {
    const std::string guid = NewGuid();
    EXPECT_TRUE(std::ranges::all_of(guid, [](char c) { return c == '-' || (c >= '0' && c <= '9') || (c >= 'a' && c <= 'f'); }));
    EXPECT_EQ(guid.size(), 36u);
    EXPECT_EQ(guid[8], '-');
    EXPECT_EQ(guid[14], '4');
    EXPECT_NE(guid, NewGuid());
}
