/*
 * Checks how Arabic and Hebrew text is turned into the order in which it is drawn from left to
 * right. Letter joining is compared with ICU first, and the later tests build their expected lines
 * from words joined by the same function. After that come word order, digits and line breaks. The
 * helpers change between UTF-8 and whole code points, since joining works on characters and not on
 * bytes.
 */
#include "core/text/StringExtensions.h"
#include "engine/extensions/TextStyleExtensions.h"
#include "settings/localization/ArabicLetters.h"
#include "settings/localization/RTL.h"

#include <gtest/gtest.h>
#include <unicode/locid.h>
#include <unicode/ushape.h>

namespace {

using RTLService::RTL;

std::u32string ToCharacters(const std::string& text) {
    // UnicodeString holds UTF-16, where an emoji takes two units. Counting and moving by code
    // points keeps such a pair together as one character.
    const icu::UnicodeString units = icu::UnicodeString::fromUTF8(text);
    std::u32string result;
    for (int i = 0; i < units.countChar32(); ++i)
        result += char32_t(units.char32At(units.moveIndex32(0, i)));
    return result;
}

std::string ToText(std::u32string_view characters) {
    std::string text;
    for (const char32_t character : characters)
        text += ToUtf8(character);
    return text;
}

std::string Convert(const std::string& text, bool isLTRContext = false) {
    return RTL::Convert(text, RTL::NumberFormat::Context, isLTRContext);
}

// Of a word without anything but letters.
std::string Drawn(const std::string& word) {
    // Joining has to come before the reversal, because a letter's form depends on its neighbours
    // in reading order.
    const std::u32string joined = RTLService::JoinArabicLetters(ToCharacters(word));
    return ToText(std::u32string(joined.rbegin(), joined.rend()));
}

// What the Unicode library makes of it, without its filler behind the letters that became one.
std::u32string JoinedByLibrary(const std::string& text) {
    const icu::UnicodeString source = icu::UnicodeString::fromUTF8(text);
    std::u16string result(source.length() + 1, 0);
    // ICU functions return at once if the code they are given already holds a failure, so it must
    // start at zero.
    UErrorCode error = U_ZERO_ERROR;
    const int length = u_shapeArabic(source.getBuffer(), source.length(), result.data(), int(result.size()),
                                     U_SHAPE_LETTERS_SHAPE | U_SHAPE_LENGTH_GROW_SHRINK | U_SHAPE_TEXT_DIRECTION_LOGICAL, &error);
    EXPECT_TRUE(U_SUCCESS(error)) << text;
    // Lam and alef become one character, so the result can be shorter than the source. The
    // returned length cuts off the unused rest of the buffer.
    return ToCharacters(ToUtf8(result.substr(0, length)));
}

// Without the marks, for which the library has characters of its own.
std::string LettersOf(const std::u32string& characters) {
    // Drops U+064B to U+0655 and the block U+FE70 to U+FE7F. A plain hamza becomes its isolated
    // form U+FE80, so it makes no difference which of the two a side has used.
    std::string letters;
    for (const char32_t character : characters)
        if ((character < 0x064B || character > 0x0655) && (character < 0xFE70 || character > 0xFE7F))
            letters += ToUtf8(character == U'ء' ? U'\uFE80' : character);
    return letters;
}

TEST(ArabicLetters, JoinAsInTheUnicodeLibrary) {
    // Picked for marks between letters, lam followed by alef, a full stop after a letter and the
    // stretching character. Country names are added below.
    std::vector<std::string> texts = {"شكرًا", "جدًا", "فورًا", "أهلًا", "مُحَمَّد", "م.", "لا", "سلام", "بلا", "الأهداف", "مـــرحبا"};
    int countries = 0;
    // The list of codes ends with a null pointer. emplace_back returns the new empty string, and
    // toUTF8String appends to it.
    for (const char* const* code = icu::Locale::getISOCountries(); *code; ++code, ++countries) {
        icu::UnicodeString name;
        icu::Locale("", *code).getDisplayCountry(icu::Locale("ar"), name);
        name.toUTF8String(texts.emplace_back());
    }
    // Without this, an empty list from ICU would pass unnoticed with just the words above tested.
    EXPECT_GT(countries, 200);
    for (const std::string& text : texts)
        EXPECT_EQ(LettersOf(RTLService::JoinArabicLetters(ToCharacters(text))), LettersOf(JoinedByLibrary(text))) << text;
}

TEST(RightToLeft, WordsStandWhereTheyAreRead) {
    // The expected lines are written as drawn, so the word read first stands last. Within "10 abc"
    // the order stays as typed, and the spaces keep their number: two before لك in the text are
    // two behind it in the drawn line.
    const std::string hello = Drawn("مرحبا"), you = Drawn("لك"), player = Drawn("لاعب");
    const std::pair<std::string, std::string> lines[] = {
        {"one two", "one two"},
        {"مرحبا abc def لك", you + " abc def " + hello},
        {"مرحبا لك", you + " " + hello},
        {"مرحبا\r\nلك\n", hello + "\n" + you + "\n"},
        {"مرحبا  لك ", " " + you + "  " + hello},
        {"مرحبا 10 abc  لك", you + "  10 abc " + hello},
        {"שלום עולם", "םלוע םולש"},
        // Numbers, formulas and names are read from left to right, whatever stands around them.
        {"مرحبا 1,250 -5% 50+20", "1,250 -5% 50+20 " + hello},
        {"لاعب ٢٠٢٤", "٢٠٢٤ " + player},
        {"لاعب٢٠", "٢٠" + player},
        {"لاعب don't a.b_c", "don't a.b_c " + player},
        {"لاعب-abc", "abc-" + player},
        {"לcat2", "cat2ל"},
        {"مرحبا 😀 (😀)", "😀 (😀) " + hello},
        // Brackets open towards what they hold.
        {"(مرحبا) لك", you + " (" + hello + ")"},
        {"لك (مرحبا abc)", "(abc " + hello + ") " + you},
        {"مرحبا Ana(2)! (2)Ana (a)(b) لك(2)", "(2)" + you + " !Ana(2) (2)Ana (a)(b) " + hello},
        // The end of a sentence.
        {"مرحبا!", "!" + hello},
        {"مرحبا Ana!", "Ana! " + hello},
        {"Ana! مرحبا", hello + " !Ana"},
        {"الله لله", Drawn("لله") + " \uFDF2"},
    };
    // A mark at the very end of a line stays behind a Latin word, as in "Ana! " before the drawn
    // hello. With Arabic following it, the same mark moves to the left of the word and gives "
    // !Ana".
    for (const auto& [text, drawn] : lines)
        EXPECT_EQ(Convert(text), drawn) << text;
    // In a left-to-right context the words keep their typed order, and just the letters inside the
    // Arabic ones are turned round.
    EXPECT_EQ(Convert("مرحبا abc def لك", true), hello + " abc def " + you);
    EXPECT_EQ(Convert("مرحبا!", true), hello + "!");
}

TEST(RightToLeft, DigitsFollowTheNumberFormat) {
    // The last column comes from an input that mixes two digit sets, U+0664 and U+06F5. English
    // turns both into 45, while the other formats leave them as they are.
    const std::tuple<RTL::NumberFormat, const char*, const char*> formats[] = {
        {RTL::NumberFormat::Context, "123456", "٤۵"},
        {RTL::NumberFormat::Arabic, "١٢٣٤٥٦", "٤۵"},
        {RTL::NumberFormat::Farsi, "١٢٣۴۵۶", "٤۵"},
        {RTL::NumberFormat::English, "123456", "45"},
    };
    for (const auto& [format, european, arabic] : formats) {
        EXPECT_EQ(RTL::Convert("123456", format, false), european);
        EXPECT_EQ(RTL::Convert("٤۵", format, false), arabic);
    }
}

TEST(RightToLeft, LongLinesEndBetweenWords) {
    Font font("Test", {{{.file = "assets/fonts/arabic.ttf"}}});
    const TextStyle style{&font, 30};
    const std::string hello = Drawn("مرحبا"), you = Drawn("لك"), player = Drawn("لاعب");
    // Exactly as wide as the first two words, so the third has to go to the next line.
    const int width = Kavrin::Util::EngineLib::TextStyleExtensions::WidthOf(style, you + " " + hello);
    // Lines are filled in reading order and turned round one by one. Turning the whole text first
    // would put its last word on the first line.
    EXPECT_EQ(RTL::ConvertWordWrap("مرحبا لك لاعب\nلك", width, style), you + " " + hello + "\n" + player + "\n" + you);
    // No word fits into a width of 1, yet words aren't split: each gets a line of its own.
    EXPECT_EQ(RTL::ConvertWordWrap("مرحبا لك", 1, style), hello + "\n" + you);
    EXPECT_EQ(RTL::ConvertWordWrap("", width, style), "");
}

} // namespace
