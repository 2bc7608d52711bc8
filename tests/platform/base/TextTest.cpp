#include "platform/base/Exception.h"
#include "platform/base/Text.h"

#include <gtest/gtest.h>

TEST(Text, CountsAndCutsInUtf16UnitsWithoutSplittingPairs) {
    const std::string text = "aé😀b"; // 1, 1, 2 and 1 units
    EXPECT_EQ(Utf16Length(text), 5);
    EXPECT_EQ(ToUtf16(text), u"aé😀b");
    EXPECT_EQ(ToUtf8(u"aé😀b"), text);

    EXPECT_EQ(Substring(text, 0, 2), "aé");
    EXPECT_EQ(Substring(text, 0, 3), "aé") << "the cut goes through the pair";
    EXPECT_EQ(Substring(text, 3), "😀b") << "together the two halves are the whole text";
    EXPECT_EQ(Substring(text, 5), "");
    EXPECT_EQ(Utf16IndexOf(text, text.find('b')), 4);
    EXPECT_THROW(Substring(text, 6), ArgumentOutOfRangeException);
    EXPECT_THROW(Substring(text, -1, 2), ArgumentOutOfRangeException);
    EXPECT_THROW(Substring(text, 3, 3), ArgumentOutOfRangeException);
}

TEST(Text, BrokenTextsBecomeReplacementCharacters) {
    EXPECT_EQ(ToUtf16("a\xFF\xE2\x82z"), u"a\uFFFD\uFFFDz");
    const char16_t half[] = {u'a', 0xD83D, u'z'};
    EXPECT_EQ(ToUtf8(std::u16string_view(half, 3)), "a\uFFFDz");
}

TEST(Text, TrimsAndComparesByUnicode) {
    EXPECT_EQ(Trim(" \t\u00A0\u2003é x\u3000\n"), "é x");
    EXPECT_TRUE(IsWhiteSpace("\u2028 "));
    EXPECT_FALSE(IsWhiteSpace("\u200B")) << "has no width, but is no white space";
    EXPECT_TRUE(EqualsIgnoreCase("ÄRGER Σ", "ärger σ"));
    EXPECT_FALSE(EqualsIgnoreCase("abc", "abcd"));
    EXPECT_EQ(ReplaceAll("aaa", "aa", "b"), "ba");
}
