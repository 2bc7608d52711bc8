/*
 * Exercises the text helpers on UTF-8 input, where a character may take several bytes while
 * positions are counted differently. Most checks are independent calls. The right-to-left test is
 * the exception, as it sets a converter that later calls use, so its order matters.
 */
#include "core/text/StringBuilderExtensions.h"
#include "core/text/StringExtensions.h"
#include "platform/base/Exception.h"

#include <gtest/gtest.h>

using namespace Kavrin::Util::BaseLib;
using namespace Kavrin::Util::BaseLib::StringExtensions;

TEST(StringExtensions, Lines) {
    const struct {
        int count;
        // A count of 0 leaves the text whole, as does a count above the number of lines.
        const char* text;
    } cases[] = {{2, "one\ntwo"}, {3, "one\ntwo\nthree"}, {4, "one\ntwo\nthree"}, {0, "one\ntwo\nthree"}, {1, "one"}};
    for (const auto& expected : cases)
        EXPECT_EQ(TrimLines("one\ntwo\nthree", expected.count), expected.text) << expected.count;
    EXPECT_EQ(TrimLines("\n\n", 1), "");
    EXPECT_EQ(NumberOfLines("one\n"), 2);
    EXPECT_FALSE(IsMultiline("one\rtwo"));
}

TEST(StringExtensions, PasswordsKeepTheirLength) {
    EXPECT_EQ(ToPasswordString("abc", false), "***");
    EXPECT_EQ(ToPasswordString("abc", true), "**c");
    // The last character is shown whole, even when it takes four bytes.
    EXPECT_EQ(ToPasswordString("a😀", true), "*😀");
    EXPECT_EQ(ToPasswordString("  ", true), "");
}

TEST(StringExtensions, Searches) {
    // Positions count UTF-16 units: the emoji takes 2, the space 1 and "Mod" 3, which gives 6.
    // Bytes would give 8.
    EXPECT_EQ(IndexOfIgnoreCaseAndDiacritics("😀 Modrić", "RIC"), 6);
    EXPECT_EQ(IndexOfIgnoreCaseAndDiacritics("Modrić", "x"), -1);
    // Matches do not overlap; otherwise there would be three.
    EXPECT_EQ(CountStringOccurrences("aaaa", "aa"), 2);
    EXPECT_EQ(CountStringOccurrences("é{0} {0}", "{0}"), 2);
    EXPECT_TRUE(Contains("Äpfel", "äp", StringComparison::OrdinalIgnoreCase));
    EXPECT_FALSE(Contains("Äpfel", "äp", StringComparison::CurrentCulture));

    std::string builder = "é {x} {x}";
    EXPECT_EQ(StringBuilderExtensions::IndexOf(builder, U'{'), 2);
    // The text is changed in place and the same object is returned, which the compared addresses
    // show.
    EXPECT_EQ(&StringBuilderExtensions::ReplaceFirstOccurence(builder, "{x}", "{0}"), &builder);
    EXPECT_EQ(builder, "é {0} {x}");
}

TEST(StringExtensions, ReadsNumbersInsideTexts) {
    const struct {
        const char* text;
        int start;
        // Point and comma both serve as decimal sign, and a second one ends the number. The start
        // counts characters: in "é5." index 1 is the 5, though é takes two bytes.
        float number;
    } cases[] = {{"12.5kg", 0, 12.5f}, {"3,75", 0, 3.75f}, {"1.2.3", 0, 1.2f}, {"7.1.2", 2, 1.2f}, {"é5.", 1, 5}, {".5", 0, 0.5f}};
    for (const auto& expected : cases)
        EXPECT_EQ(ParseFloat(expected.text, expected.start), expected.number) << expected.text;

    float result = 7;
    EXPECT_FALSE(TryParseFloat("abc", result));
    // A failed attempt overwrites the earlier 7 with 0.
    EXPECT_EQ(result, 0);
    // The comparison yields 1 for "9", so reading starts behind its only digit.
    for (const char* text : {"", "-4", ".", "9"})
        EXPECT_FALSE(TryParseFloat(text, result, *text == '9')) << text;
    try {
        ParseFloat("-4");
        FAIL();
    } catch (const Exception& exception) {
        EXPECT_EQ(exception.Message(), "No digits found in input string '-4' at starting index 0");
    }
}

TEST(StringExtensions, RightToLeftTexts) {
    EXPECT_TRUE(IsRightToLeftCharacter(0x05D0));
    EXPECT_TRUE(IsRightToLeftCharacter(0xFB50));
    EXPECT_FALSE(IsRightToLeftCharacter(0xFB4F));
    EXPECT_FALSE(HasRightToLeftCharacters("Aé😀"));

    // Words are reversed within each line while the lines keep their order. The double space
    // survives, "\r\n" becomes "\n", and the purely Latin second line is turned as well.
    EXPECT_EQ(FixRightToLeftWordOrderPerLine("שלום two\r\nthree  four"), "two שלום\nfour  three");
    // Without a right-to-left character the text comes back untouched, line ending included.
    EXPECT_EQ(FixRightToLeftWordOrderPerLine("one two\r\n"), "one two\r\n");

    // This has to come before the converter is set, since it checks the result without one.
    EXPECT_EQ(FixRightToLeftCharactersOrder("שלום"), "שלום") << "nothing reorders yet";
    SetRightToLeftConverter([](std::string_view text, bool) { return "<" + std::string(text) + ">"; });
    EXPECT_EQ(FixRightToLeftCharactersOrder("שלום"), "<שלום>");
    // Text without right-to-left characters does not get the converter's brackets.
    EXPECT_EQ(FixRightToLeftCharactersOrder("plain"), "plain");
}

TEST(StringExtensions, SmallOnes) {
    // A lone ">" is dropped, and an unclosed tag swallows the rest of the text.
    EXPECT_EQ(RemoveHTMLTags("a<b>c</b>d>e<open"), "acde");
    EXPECT_EQ(ToMD5("abc"), "900150983cd24fb0d6963f7d28e17f72");
    EXPECT_EQ(ToStringWithSign(0), "+0");
    EXPECT_EQ(ToStringWithSign(-3), "-3");
    EXPECT_TRUE(IsLowerCase("abc 1é"));
    // Digits and spaces do no harm above, but a letter without case does.
    EXPECT_FALSE(IsLowerCase("a日"));
    EXPECT_EQ(TrimIfNotNull(std::optional<std::string>(), "none"), "none");
    EXPECT_EQ(TrimIfNotNull(" a "), "a");
    const std::vector<FormatArgument> arguments{7, "x"};
    EXPECT_EQ(SwapPlaceholders("{1}{0:D2}", arguments), "x07");
}
