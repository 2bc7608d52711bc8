/*
 * Checks player input, both character by character and as a finished text. ValidateCharacter first
 * turns away keystroke codes, then asks the character set that belongs to the filter. The two text
 * checks share IsMadeOfWords, which eats the text from the front and fails at the first thing that
 * doesn't fit.
 */
#include "core/text/StringValidator.h"

#include "platform/base/Text.h"

namespace Kavrin::Util::BaseLib {

namespace {

// What function and arrow keys send on some keyboards.
bool IsKeystroke(char16_t character) {
    return (character >= 0xF700 && character <= 0xF710 && character != 0xF704) || (character >= 0xF728 && character <= 0xF72D) ||
           character == 0xF746;
}

bool Holds(std::u16string_view characters, char16_t character) {
    return characters.find(character) != std::u16string_view::npos;
}

// Words of allowed characters, with one separator between each two: a blank or a hyphen, or both.
bool IsMadeOfWords(std::string_view text, std::u16string_view notInWords, bool hyphenNeedsDot) {
    const std::u16string characters = ToUtf16(text);
    std::u16string_view rest = characters;
    const auto take = [&rest](char16_t character) {
        if (!rest.starts_with(character))
            return false;
        rest.remove_prefix(1);
        return true;
    };
    const auto takeWord = [&] {
        // find_first_of gives npos when only allowed characters are left, and min turns that into
        // the rest's length. Blank and hyphen are in both sets passed in, so a word ends at them.
        const std::size_t length = std::min(rest.find_first_of(notInWords), rest.size());
        rest.remove_prefix(length);
        return length > 0;
    };

    // One closing line break is let through.
    if (rest.ends_with(u'\n'))
        rest.remove_suffix(1);
    // Digits can't come first even where words may hold them: "R2D2" passes, "2R" doesn't.
    if (rest.empty() || Holds(StringValidator::ForbiddenFirstCharacters, rest[0]) || Holds(StringValidator::Digits, rest[0]) || !takeWord())
        return false;
    while (!rest.empty()) {
        const bool blank = take(u' ');
        const bool hyphen = take(u'-');
        if (!blank && !hyphen)
            return false;
        if (hyphen) {
            if (hyphenNeedsDot && !take(u'\u00B7'))
                return false;
            take(u' ');
        }
        // A separator needs a word after it, so "Anna " fails, and so does a second blank in a
        // row.
        if (!takeWord())
            return false;
    }
    return true;
}

} // namespace

bool StringValidator::ValidateCharacter(char16_t inputCharacter, InputFilter scheme) {
    // Must come first: apart from OnlyDigits, the filters only name what is forbidden and would
    // let these codes in.
    if (IsKeystroke(inputCharacter))
        return false;
    switch (scheme) {
    case InputFilter::OnlyDigits: return Holds(Digits, inputCharacter);
    case InputFilter::OnlyLetters: return !Holds(ForbiddenForTypingAndDigits, inputCharacter);
    case InputFilter::LettersAndDigits: return !Holds(ForbiddenForTyping, inputCharacter);
    default: return !Holds(AlwaysForbidden, inputCharacter);
    }
}

bool StringValidator::OnlyCharacterValidation(std::string_view inputString) {
    return IsMadeOfWords(inputString, SpecialCharactersAndDigits, true);
}

bool StringValidator::OnlyCharacterAndNumberValidation(std::string_view inputString) {
    return IsMadeOfWords(inputString, SpecialCharacters, false);
}

} // namespace Kavrin::Util::BaseLib
