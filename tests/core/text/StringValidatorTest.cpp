/*
 * Checks the two levels of input validation: single characters as they are typed, under each of
 * four filters, and whole names afterwards. Both tests are tables whose flags stand in the order
 * in which the loop asks for them.
 */
#include "core/text/StringValidator.h"

#include <gtest/gtest.h>

using namespace Kavrin::Util::BaseLib::StringValidator;

TEST(StringValidator, FiltersTypedCharacters) {
    const struct {
        // Not every accented letter passes: é does and â does not. 0xF704 gets through wherever
        // letters do, while 0xF700 is refused by all four filters.
        char16_t character;
        bool all, onlyDigits, onlyLetters, lettersAndDigits;
    } cases[] = {{u'é', true, false, true, true},   {u'â', true, false, false, false},    {u'5', true, true, false, true},
                 {u'\t', false, false, false, false}, {0xF700, false, false, false, false}, {0xF704, true, false, true, true},
                 {u'-', true, false, true, true},   {u'\'', true, false, true, true},     {u'\\', true, false, false, false}};
    for (const auto& expected : cases) {
        // Prints the code as a number, since some of these characters cannot be shown.
        SCOPED_TRACE(int(expected.character));
        EXPECT_EQ(ValidateCharacter(expected.character, InputFilter::All), expected.all);
        EXPECT_EQ(ValidateCharacter(expected.character, InputFilter::OnlyDigits), expected.onlyDigits);
        EXPECT_EQ(ValidateCharacter(expected.character, InputFilter::OnlyLetters), expected.onlyLetters);
        EXPECT_EQ(ValidateCharacter(expected.character, InputFilter::LettersAndDigits), expected.lettersAndDigits);
    }
    // Pins the size of the set, so adding or removing an entry must be matched here.
    EXPECT_EQ(ForbiddenForTyping.size(), 79u);
}

TEST(StringValidator, ChecksWholeNames) {
    const struct {
        const char* text;
        // Single spaces may separate words, but a double or closing space fails, and so does a
        // leading apostrophe. Digits pass only under the second flag and not in front: R2D2 is
        // accepted, 2Pac is not.
        bool letters, lettersAndDigits;
    } cases[] = {{"Anna Maria", true, true}, {"Anna  Maria", false, false}, {"Anna-", false, false},  {"R2D2", false, true},
                 {"2Pac", false, false},     {"Jean-Luc", false, true},     {"Jean-·Luc", true, true}, {"Anna\n", true, true},
                 {"O'Neil", true, true},     {"'Neil", false, false},       {"", false, false},        {"Anna ", false, false}};
    for (const auto& expected : cases) {
        EXPECT_EQ(OnlyCharacterValidation(expected.text), expected.letters) << expected.text;
        EXPECT_EQ(OnlyCharacterAndNumberValidation(expected.text), expected.lettersAndDigits) << expected.text;
    }
}
