#pragma once

#include "platform/base/Reflect.h"

#include <string_view>

// What a player may type into a text field.
namespace Kavrin::Util::BaseLib::StringValidator {

enum class InputFilter { All, OnlyDigits, OnlyLetters, LettersAndDigits };
REFLECT_ENUM(InputFilter, All, OnlyDigits, OnlyLetters, LettersAndDigits);

#define DIGITS u"0123456789"
#define CONDITIONAL u" -"
#define FORBIDDEN \
    u"\b\t\n\v\f\r!\"#$%&()*+,/:;<=>?@[\\]^_`{|}~" \
    u"\u00A1\u00A2\u00A3\u00A4\u00A5\u00A6\u00A7\u00A8\u00A9\u00AA\u00AB\u00AC\u00AE\u00B0\u00B1\u00B2\u00B3\u00B4\u00B5\u00B6" \
    u"\u00B8\u00B9\u00BA\u00BB\u00BE\u00BF\u00C2\u00C3\u00CB\u00E0\u00E2" \
    u"\u02C6\u02DC\u2018\u2019\u201A\u201C\u201E\u2020\u2021\u203A\u20AC\u2122\uFFFD"

inline constexpr std::u16string_view AlwaysForbidden = u"\r\n\t\b\v\f";
inline constexpr std::u16string_view Digits = DIGITS;
inline constexpr std::u16string_view ForbiddenForTyping = FORBIDDEN;
inline constexpr std::u16string_view ForbiddenForTypingAndDigits = DIGITS FORBIDDEN;
inline constexpr std::u16string_view ConditionalCharacters = CONDITIONAL;
inline constexpr std::u16string_view SpecialCharacters = CONDITIONAL FORBIDDEN;
inline constexpr std::u16string_view SpecialCharactersAndDigits = DIGITS CONDITIONAL FORBIDDEN;
inline constexpr std::u16string_view ForbiddenFirstCharacters = u"'.-";

#undef DIGITS
#undef CONDITIONAL
#undef FORBIDDEN

// Whether a typed character may enter the field.
bool ValidateCharacter(char16_t inputCharacter, InputFilter scheme);
// Whether the text is made of words of letters, as names are: "Anna Maria".
bool OnlyCharacterValidation(std::string_view inputString);
// The same with digits inside: "R2D2".
bool OnlyCharacterAndNumberValidation(std::string_view inputString);

} // namespace Kavrin::Util::BaseLib::StringValidator
